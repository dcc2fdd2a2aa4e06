/** What a browser can put into a texture. */
export type TextureSource = TexImageSource | { readonly width: number; readonly height: number; readonly data: Uint8Array };

/** Textures that a draw call can read. */
export const UNITS = 16;
/** How many textures there are on each unit. */
const users = new Uint32Array(UNITS);

/** A picture on the graphics card. It comes back by itself when the card has lost it. */
export class Texture {
  readonly width: number;
  readonly height: number;
  /** Where draw calls read it. Two on the same unit can't be in one call. */
  readonly unit = users.indexOf(Math.min(...users));
  /** Parts of 65535 for a pixel. */
  readonly perX: number;
  readonly perY: number;

  /** With `smaller`, it is also kept at half, quarter … of its size, and looks calm when drawn much smaller. */
  constructor(
    public source: TextureSource,
    readonly options: { readonly smaller?: boolean } = {},
  ) {
    this.width = 'displayWidth' in source ? source.displayWidth : source.width;
    this.height = 'displayHeight' in source ? source.displayHeight : source.height;
    this.perX = 65535 / this.width;
    this.perY = 65535 / this.height;
    users[this.unit]!++;
  }

  /** The source has changed there: this is sent again before the next frame. */
  changed(x = 0, y = 0, width = this.width, height = this.height): void {
    void [x, y, width, height];
  }

  dispose(): void {
    users[this.unit]!--;
  }
}

/** A part of a texture, as scenes use it. Lengths without a unit are design units. */
export interface Picture {
  readonly texture: Texture;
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
