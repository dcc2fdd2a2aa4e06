import type { PackageType, TextStyles } from '../src/engine/content/package.ts';
import type { Colour } from './draw/colours.ts';
import type { Svg } from './draw/svg.ts';

/** One picture of the game, drawn from 0, 0 to its size. Shadows and glow may stand over that box. */
export interface Drawing {
  readonly size: readonly [width: number, height: number];
  readonly draw: () => Svg;
  /** Corners that keep their size when it is stretched; 0 for a direction that doesn't stretch. */
  readonly slice?: readonly [left: number, top: number, right: number, bottom: number];
  /** How far shadows and glow reach beyond the box at most. */
  readonly over?: number;
  /** Drawn with fewer pixels than its neighbours, since nobody sees the difference: a part of 1. */
  readonly detail?: number;
}
export type Drawings = Readonly<Record<string, Drawing>>;

export const drawing = (width: number, height: number, draw: () => Svg, more: Partial<Drawing> = {}): Drawing => ({
  size: [width, height],
  draw,
  ...more,
});
/** A drawing for each value: `drawEach(marks, 'ui/icon-', (draw) => …)`. */
export const drawEach = <T>(values: Readonly<Record<string, T>>, name: string, draw: (value: T) => Drawing): Drawings =>
  Object.fromEntries(Object.entries(values).map(([key, value]) => [name + key, draw(value)]));
export const colours = (...names: Colour[]) => Object.fromEntries(names.map((name) => [name, name]));

/** What players download together. Scenes join the package that their path names. */
export interface Package {
  readonly id: string;
  readonly type: PackageType;
  /** Loaded when somebody asks for it. */
  readonly lazy?: boolean;
  readonly pictures?: Drawings;
  readonly styles?: TextStyles;
  /** Names for text styles, and the font packages' files. */
  readonly fonts?: Readonly<Record<string, string>>;
  /** Names in `sounds/`. */
  readonly sounds?: readonly string[];
}
