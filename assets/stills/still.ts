import type { Svg } from '../draw/svg.ts';

/** A picture file of its own, for pages and for whatever runs before the game. */
export interface Still {
  /** Of the file, in pixels. */
  readonly pixels: readonly [width: number, height: number];
  /** Pixels for one unit of the drawing. */
  readonly zoom: number;
  readonly draw: () => Svg;
}
/** By the file's name below `/assets/images/`, which ends with its format. */
export type Stills = Readonly<Record<string, Still>>;

export const still = (width: number, height: number, zoom: number, draw: () => Svg): Still => ({ pixels: [width, height], zoom, draw });
