import type { Rectangle, Size } from '../nodes/values.ts';
import { type Gl, isWebGl2 } from './gl.ts';

/** Pixels in a form that graphics cards read as it is. */
export interface CompressedSource {
  readonly width: number;
  readonly height: number;
  readonly data: Uint8Array;
  /** WebGL's number for the form, and the extension that knows it. */
  readonly format: number;
  readonly extension: string;
  /** Its colours aren't multiplied with its alpha yet. */
  readonly isStraight?: boolean;
  /** For a form without alpha: a second texture, which has it as grey. */
  readonly alphas?: TextureSource;
}

/**
 * What can be put into a texture: all that browsers take, and plain bytes (red, green, blue, alpha). On phones the host
 * keeps the pictures, and takes the id of one for its pixels. Without data it is empty, to be drawn into.
 */
export type TextureSource =
  | TexImageSource
  | CompressedSource
  | { readonly width: number; readonly height: number; readonly data: Uint8Array | string | null; readonly isStraight?: boolean };

/** Pixels. */
export function sizeOf(source: TextureSource): Size {
  const film = source as Partial<HTMLVideoElement & VideoFrame>;
  const { width, height } = source as ImageBitmap;
  return { width: film.videoWidth ?? film.displayWidth ?? width, height: film.videoHeight ?? film.displayHeight ?? height };
}

/** Textures that one draw call can read. */
export const UNITS = 8;
/** Masks that can lie in each other. They are read from units of their own after those, so no picture is in their way. */
export const MASK_UNITS = 4;

export interface TextureOptions {
  /** Kept at half, quarter … of its size too, so that it stays calm when it is drawn much smaller. */
  readonly smaller?: boolean;
}

/** Bytes of all textures that somebody holds. */
export const memory = { used: 0 };

/** Pictures that the card doesn't have yet, though they may be shown soon. It gets them while the screen stands still. */
export const unsent = new Set<Texture>();

/** Pixels for the graphics card. The source must stay as it is while the texture lives: the card may lose its copy. */
export class Texture {
  readonly width: number;
  readonly height: number;
  /** Where draw calls read it. Two on the same unit can't be in one call, so the stage says which has which. */
  unit = 0;
  readonly alphas: Texture | undefined;
  readonly isStraight: boolean;
  isDisposed = false;
  /** What the card doesn't have yet: left, top, right and bottom in pixels. */
  #changed: [number, number, number, number] | undefined;

  constructor(
    readonly source: TextureSource,
    readonly options: TextureOptions = {},
  ) {
    ({ width: this.width, height: this.height } = sizeOf(source));
    memory.used += this.#bytes;
    const { alphas, isStraight = false } = source as Partial<CompressedSource>;
    this.alphas = alphas && new Texture(alphas);
    this.isStraight = isStraight;
  }

  get #bytes(): number {
    return 'extension' in this.source ? this.source.data.byteLength : this.width * this.height * 4;
  }

  /** The source has changed there: this is sent again before the next frame. */
  changed(x = 0, y = 0, width = this.width, height = this.height): void {
    const [left, top, right, bottom] = this.#changed ?? [x, y, 0, 0];
    this.#changed = [Math.min(left, x), Math.min(top, y), Math.max(right, x + width), Math.max(bottom, y + height)];
  }
  get isChanged(): boolean {
    return this.#changed !== undefined;
  }

  /** Sends the whole picture to the texture that is bound now. */
  create(gl: Gl): void {
    const { source } = this;
    this.#changed = undefined;
    unsent.delete(this);
    if ('extension' in source) {
      gl.getExtension(source.extension);
      gl.compressedTexImage2D(gl.TEXTURE_2D, 0, source.format, source.width, source.height, 0, source.data);
    } else if ('data' in source)
      gl.texImage2D(gl.TEXTURE_2D, 0, gl.RGBA, source.width, source.height, 0, gl.RGBA, gl.UNSIGNED_BYTE, source.data as Uint8Array);
    else gl.texImage2D(gl.TEXTURE_2D, 0, gl.RGBA, gl.RGBA, gl.UNSIGNED_BYTE, source);
  }

  /** Sends what has changed. Only of plain bytes can that be a part: those of a compressed form lie in blocks. */
  update(gl: Gl): void {
    const { source } = this;
    const bytes = 'data' in source && !('extension' in source) && source.data;
    if (bytes instanceof Uint8Array) this.#updatePart(gl, bytes, this.#changed!);
    else if ('data' in source || !isWebGl2(gl)) this.create(gl);
    else gl.texSubImage2D(gl.TEXTURE_2D, 0, 0, 0, this.width, this.height, gl.RGBA, gl.UNSIGNED_BYTE, source); // as phones take it
    this.#changed = undefined;
  }

  /** Copied out first: Firefox sends nothing if it is to skip bytes and to premultiply the others. */
  #updatePart(gl: Gl, bytes: Uint8Array, [left, top, right, bottom]: readonly [number, number, number, number]): void {
    const [width, height] = [right - left, bottom - top];
    const part = new Uint8Array(width * height * 4);
    for (let row = 0; row < height; row++) {
      const start = ((top + row) * this.width + left) * 4;
      part.set(bytes.subarray(start, start + width * 4), row * width * 4);
    }
    gl.texSubImage2D(gl.TEXTURE_2D, 0, left, top, width, height, gl.RGBA, gl.UNSIGNED_BYTE, part);
  }

  /** The card forgets it as soon as nothing on the screen shows it any more. */
  dispose(): void {
    if (this.isDisposed) return;
    this.isDisposed = true;
    memory.used -= this.#bytes;
    unsent.delete(this);
    this.alphas?.dispose();
  }
}

/** Beyond the fast way to draw. */
export const isRare = ({ alphas, isStraight }: Texture): boolean => alphas !== undefined || isStraight;

/** A point of a texture in one number: 16 bits for each direction. */
export const pack = ({ width, height }: Texture, x: number, y: number): number =>
  ((x * 65535) / width + 0.5) | (((y * 65535) / height + 0.5) << 16);

/** A part of a texture, as scenes use it. Lengths without a unit are design units. */
export interface Picture {
  readonly texture: Texture;
  /** Of a sprite with several frames: all of them. */
  readonly frames?: readonly (Picture | undefined)[];
  /** Where it lies in the texture, in pixels. */
  readonly at: readonly [x: number, y: number, width: number, height: number];
  /** The picture's box. What lies in the texture can be smaller, without its transparent edge, or larger: shadows stand over the box. */
  readonly size: readonly [width: number, height: number];
  /** From the corner of the box to what lies in the texture. */
  readonly offset?: readonly [x: number, y: number];
  /** Pixels of the texture for one unit. */
  readonly scale: number;
  /** Corners that keep their size when the picture is stretched; 0 means that this direction doesn't stretch. */
  readonly slice?: readonly [left: number, top: number, right: number, bottom: number];
}

/** A part of a texture, or all of it, with a unit for each pixel. */
export const pictureOf = (texture: Texture, at: Picture['at'] = [0, 0, texture.width, texture.height]): Picture => ({
  texture,
  at,
  size: [at[2], at[3]],
  scale: 1,
});

/** A part of a picture, in its units. Only what lies in the texture counts: beside it are other pictures. */
export function partOf({ texture, at, scale, offset = [0, 0] }: Picture, { x, y, width, height }: Rectangle) {
  const along = (axis: 0 | 1, from: number, length: number) => {
    const within = (place: number) => Math.min(Math.max(place, offset[axis]), offset[axis] + at[axis + 2]! / scale);
    const start = within(from);
    return { edge: start - from, pixel: at[axis] + (start - offset[axis]) * scale, pixels: (within(from + length) - start) * scale };
  };
  const [across, down] = [along(0, x, width), along(1, y, height)];
  return {
    texture,
    scale,
    at: [across.pixel, down.pixel, across.pixels, down.pixels],
    size: [width, height],
    offset: [across.edge, down.edge],
  } as const;
}
