import type { PackageType, TextStyles } from '../src/engine/content/package.ts';
import type { SceneSource } from '../src/engine/scenes/source.ts';
import type { Colour } from './draw/colours.ts';
import { noto } from './draw/noto.ts';
import { at, type Svg } from './draw/svg.ts';
import { inHouseKey, type Song } from './sounds/music.ts';
import type { Sounds } from './sounds/track.ts';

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
  /** Pixels a unit that are enough even on dense screens, for large and soft pictures. */
  readonly maxScale?: number;
}
export type Drawings = Readonly<Record<string, Drawing>>;

export const drawing = (width: number, height: number, draw: () => Svg, more: Partial<Drawing> = {}): Drawing => ({
  size: [width, height],
  draw,
  ...more,
});
/** A square picture of what is drawn on a field of 256, as all symbols are. */
export const symbolDrawing = (size: number, draw: () => Svg): Drawing =>
  drawing(size, size, () => at(0, 0, size / 256, draw()), { over: Math.ceil(size / 16) });
/** One of the Noto icons, outlined and lit like our own drawings: `icon('teapot', 128)`. */
export const icon = (name: string, size = 128): Drawing => symbolDrawing(size, () => noto(name));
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
  readonly sounds?: Sounds;
  /** Scenes that are made only when the package is. */
  readonly scenes?: () => Promise<readonly SceneSource[]>;
  /** Files that it is made from without importing them. Its version follows from these, too. */
  readonly sources?: readonly string[];
}

interface Art extends Pick<Package, 'pictures' | 'sounds'> {
  /** Its music. The package's own sounds are moved into its scale. */
  readonly songs?: Readonly<Record<string, Song>>;
}
/**
 * A feature's own package, the default export of its `art.ts` (or several in a list). All names begin with the package's:
 * in `art('Piggy', { pictures: { hammer } })` the picture is `Piggy/hammer`, and scenes below `Piggy/` come with it.
 */
export function art(id: string, { pictures = {}, songs = {}, sounds = {} }: Art): Package {
  const named = <T>(things: Readonly<Record<string, T>>) =>
    Object.fromEntries(Object.entries(things).map(([name, thing]) => [`${id}/${name}`, thing]));
  return { id, type: 'remote', lazy: true, pictures: named(pictures), sounds: named(inHouseKey(songs, sounds)) };
}
