/**
 * What lies on the asset server. The art tools write it, the game reads it, and both do it by these types.
 *
 *   assets/<set>W/tiny.assets.json                                    which packages there are: `PackageList`
 *   assets/<set>W/<type>/<id>/<version>/<language>/package-html5.json what is in one of them: `Manifest`
 *                                                 /package.wbip       its small files in one (a zip)
 *                                                 /<file>             textures, sounds, videos and fonts, as the manifest names them
 *
 * In `package.wbip` lie the package's scenes (`scenePiggyArena@.object`) and, where it has any,
 * `sprites.object` (see `atlas.ts`) and `styles.json` (`TextStyles`).
 */

import type { TextStyle } from '../text/style.ts';

/** The sets of textures: each is drawn for a screen that many pixels high. */
export const textureSets = [480, 640, 720, 1440] as const;
export type TextureSet = (typeof textureSets)[number];

/** Every picture is drawn for a design space that many units high, or wide on an upright screen. */
export const designUnits = 720;

/** `tiny.assets.json` */
export type PackageList = { readonly [type in PackageType]?: readonly PackageEntry[] };
/** `static` comes with the game, `remote` when a feature needs it, `games` belong to one machine each. */
export type PackageType = 'static' | 'remote' | 'games';

export interface PackageEntry {
  /** The package's path, such as `Piggy/Arena`. That of "localization" isn't part of its folder. */
  readonly id: string;
  /** Three numbers with dots between them. It changes with the content, so every file may be cached for ever. */
  readonly version: string;
  readonly locale: string;
  /** Loaded when somebody asks for it, and not with its folder. */
  readonly lazy: boolean;
  /** Whether it has a `package.wbip`. Where the list doesn't say so, one is looked for. */
  readonly hasBip?: boolean;
}

/** `package-html5.json` */
export interface Manifest {
  readonly packName?: string;
  readonly assets?: readonly AssetEntry[];
  readonly subPacks?: readonly Manifest[];
  /** Bytes of `package.wbip`. */
  readonly sizeInfo?: { readonly sizeWBip?: number };
  readonly lazy?: boolean;
}

export type AssetEntry = ImageEntry | PvrEntry | SoundEntry | VideoEntry | FontEntry;

interface Entry {
  /** The name by which scenes and code ask for it. */
  readonly name: string;
}

/** A texture as PNG, and the same picture as WebP, which is smaller. */
export interface ImageEntry extends Entry {
  readonly type: 'image';
  readonly url: string;
  /** Bytes. */
  readonly size?: number;
  readonly webp?: string;
  readonly size_webp?: number;
  readonly compressed?: Variants<string>;
  readonly sizes?: Variants<number>;
}

/** By a key such as "image/astc": the same picture in forms that graphics cards read as they are. */
type Variants<T> = Readonly<Record<string, T | undefined>>;

/** A texture in a ".pvr" file. */
export interface PvrEntry extends Entry {
  readonly type: 'pvr';
  readonly url: string;
  readonly compressed?: Variants<string>;
}

/**
 * A sound, as Ogg and as MP3 for the browsers that know no Ogg.
 * The file's name carries the length in microseconds: `coin.d350000.ogg`.
 */
export interface SoundEntry extends Entry {
  readonly type: 'sound';
  readonly urls: { readonly 'audio/ogg'?: string; readonly 'audio/mpeg'?: string };
}

export interface VideoEntry extends Entry {
  readonly type: 'video';
  /** Video format to file. */
  readonly urls: { readonly [format in VideoFormat]?: string };
  readonly frameRate: number;
  readonly frameWidth: number;
  readonly frameHeight: number;
  /** A JPEG of the first frame, shown until the video runs or where it can't. */
  readonly firstFrame?: string;
  /** The same for each format, as image type to file. */
  readonly firstFrames?: { readonly [format in VideoFormat]?: Readonly<Record<string, string>> };
  /** The page's own decoder may play it, where there is one. */
  readonly useWasmDecoder?: boolean;
}

/** WebM and HEVC may be transparent. The merged ones are too, on every device: the right half of each frame is the alpha of the left. */
export type VideoFormat = 'video/webm' | 'video/hevc' | 'video/merged-webm' | 'video/merged-hevc' | 'video/mp4';

/** A TrueType font, of which the game reads "woff" or "ttf"; `name` is what text styles call them. */
export interface FontEntry extends Entry {
  readonly type: 'font';
  readonly urls: { readonly [format in 'ttf' | 'svg' | 'woff' | 'eot']?: string };
}

/** What `sprites.object` is written from: the pictures in the package's textures, by the names that scenes use (`ui/panel`). */
export interface FrameSheet {
  /** Pixels of these textures for one design unit. */
  readonly scale: number;
  readonly frames: Readonly<Record<string, Frame>>;
}

/** A picture in a texture. */
export interface Frame {
  /** The name of the texture in the manifest. */
  readonly texture: string;
  /** Where it lies there: x, y, width and height in pixels. Leave a gap of two pixels between pictures. */
  readonly at: readonly [x: number, y: number, width: number, height: number];
  /** The whole picture's width and height in design units, with the transparent edge that was cut off. */
  readonly size: readonly [width: number, height: number];
  /**
   * Design units cut off at the left and at the top; none when left out. Below 0 the picture stands over its box, as
   * shadows and glow do.
   */
  readonly offset?: readonly [x: number, y: number];
  /** Pixels for one design unit, where they are fewer than in the rest of the sheet. */
  readonly scale?: number;
  /** Corners that keep their size when the picture is stretched, in design units; 0 means that this direction doesn't stretch. */
  readonly slice?: readonly [left: number, top: number, right: number, bottom: number];
}

/** `styles.json`: how texts look, by the names that scenes use. */
export type TextStyles = Readonly<Record<string, TextStyle>>;
