import type { SceneryName } from '../draw/background.ts';
import type { FrameStyle } from '../draw/frames.ts';
import type { Svg } from '../draw/svg.ts';
import type { SymbolName } from '../draw/symbols.ts';
import type { Palette } from '../draw/theme.ts';
import type { Drawings } from '../package.ts';
import type { Song } from '../sounds/music.ts';
import type { Sounds } from '../sounds/track.ts';
import type { LightName } from './lights.ts';

/** One of our symbols as `own:seven`, the name of a Noto icon, or a drawing on a field of 256 × 256. */
export type Figure = `own:${SymbolName}` | (string & {}) | (() => Svg);

/** All by which players tell a machine from the others. Its `face.ts` exports a list of these: its own, and those of its variants. */
export interface Face {
  readonly machine: number;
  readonly name: string;
  /** From which players may open it. */
  readonly level: number;
  readonly scenery: SceneryName;
  readonly light: LightName;
  /** Where light and scenery don't give the right ones. */
  readonly colours?: Partial<Palette>;
  readonly frame: FrameStyle;
  /** The five that pay most. The first is the hero: wild, scatter, logo and tile are made from it. */
  readonly symbols: readonly [Figure, Figure, Figure, Figure, Figure];
  /** The tunes of its free spins and respins follow from this one. */
  readonly tune: Song;
  /** Its tile stands over both rows of the lobby. */
  readonly isLarge?: boolean;
  /** By the names that the machine's `pictures` give to icons. Under a name that all machines have, as `coin`, it replaces that one. */
  readonly moreSymbols?: Readonly<Record<string, Figure>>;
  /** The same for icons that cover so many rows, drawn on a field as much higher. */
  readonly tallSymbols?: Readonly<Record<number, Readonly<Record<string, () => Svg>>>>;
  /** The same for icons that cover two reels, drawn on a field of 540 × 256. */
  readonly wideSymbols?: Readonly<Record<string, () => Svg>>;
  /** And for those that cover two reels and three rows, on a field of 540 × 808. */
  readonly largeSymbols?: Readonly<Record<string, () => Svg>>;
  /** Its scenes name them `${theme}/<name>`, and the same goes for sounds. */
  readonly pictures?: Drawings;
  readonly sounds?: Sounds;
}
