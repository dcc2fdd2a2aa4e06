import type { Disposable } from '../../runtime/signal.ts';
import type { Game } from '../game/game.ts';
import type { Speaker } from '../media/speaker.ts';
import type { Vector2D } from '../nodes/values.ts';
import type { Picture, TextureSource } from '../render/texture.ts';
import type { WriteWord } from '../text/typeface.ts';
import { PhonePlatform } from './phone.ts';
import { WebPlatform } from './web.ts';

/** Pixels. */
export interface Insets {
  readonly left: number;
  readonly top: number;
  readonly right: number;
  readonly bottom: number;
}

/** What the game needs of the machine on which it runs. Whatever differs from one to the other lies in this folder. */
export interface Platform {
  readonly canvas: HTMLCanvasElement;
  readonly files: Files;
  readonly speaker: Speaker;
  readonly device: Device;
  /** Gives the canvas as many pixels as it has on the screen, and answers what a notch or the home bar covers. */
  fit(): Insets;
  /** Called when `fit` would answer something new. */
  onResize(call: () => void): void;
  /** Called when the player leaves the game, and when they come back. */
  onLeave(call: (hasLeft: boolean) => void): void;
  /** Tells the game what fingers, mouse and keys do. */
  listen(game: Game): void;
  /** The game is a web app that the player has installed. */
  readonly isPWA?: boolean;
  /** Stops listening to the page. */
  dispose?(): void;
}

/** What features may ask of the device. */
export interface Device {
  /** The clipboard. Both fail where the player doesn't allow it. */
  getText(): Promise<string>;
  setText(text: string): Promise<void>;
  fullscreen: boolean;
  /** Whether the screen stays on although nobody touches it. */
  keepScreenOn(isOn: boolean): void;
  /**
   * Tells where down is each time the device is tilted: from -1 to 1 across it and along it, as it is held upright. Measuring
   * costs power until the answer is disposed of. The phones' host offers nothing of the kind.
   */
  onTilt?(call: (down: Vector2D) => void): Disposable;
}

/** Keeps images on the device, by keys such as `version/tag/name`. */
export interface ImageCache {
  get(key: string): Promise<Blob | undefined>;
  /** The images of the tag's other versions go. */
  put(key: string, file: Blob, of: { readonly tag: string; readonly version: string }): void;
  /** All images of the tag go. */
  drop(tag: string): Promise<void>;
  clear(): Promise<void>;
}

/** How a device comes by the game's files. */
export interface Files {
  request(address: string): Promise<Pick<Response, 'ok' | 'status' | 'blob'>>;
  /** A picture, ready for the graphics card. `get` fetches in turn. */
  picture(address: string, get: (address: string) => Promise<Blob>): Promise<TextureSource>;
  /** The database of images with this name. Phones have none: their host keeps all files. */
  imageCache?(name: string): ImageCache;
  /** A file that was downloaded leaves the device, where a host keeps them. */
  forget?(address: string): void;
  /** A word in the device's own fonts, for scripts that ours don't have. */
  readonly writeWord?: WriteWord | undefined;
  /** What lies of a picture in its texture: red, green, blue and alpha for each pixel. Phones can't tell, and nobody can of a compressed one. */
  pixelsOf?(picture: Picture): ArrayLike<number> | undefined;
}

/** Phones have a host, and no browser. */
export const platformFor = (canvas: HTMLCanvasElement): Platform =>
  globalThis.__native ? new PhonePlatform(globalThis.__native) : new WebPlatform(canvas);
