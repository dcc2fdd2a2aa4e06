/** What a browser can put into a texture. */
export type TextureSource = TexImageSource | { readonly width: number; readonly height: number; readonly data: Uint8Array };

/** A picture on the graphics card. It comes back by itself when the card has lost it. */
export class Texture {
  readonly width: number;
  readonly height: number;

  /** With `smaller`, it is also kept at half, quarter … of its size, and looks calm when drawn much smaller. */
  constructor(
    public source: TextureSource,
    readonly options: { readonly smaller?: boolean } = {},
  ) {
    this.width = 'displayWidth' in source ? source.displayWidth : source.width;
    this.height = 'displayHeight' in source ? source.displayHeight : source.height;
  }

  /** The source has changed: it is sent again before the next frame. */
  changed(): void {}

  dispose(): void {}
}

/** A part of a texture, as scenes use it. Lengths without a unit are design units. */
export interface Picture {
  readonly texture: Texture;
  /** Where it lies in the texture, in pixels. */
  readonly at: readonly [x: number, y: number, width: number, height: number];
  /** The whole picture with the transparent edge that was cut off. */
  readonly size: readonly [width: number, height: number];
  /** What was cut off at the left and at the top. */
  readonly offset?: readonly [x: number, y: number];
  /** Pixels of the texture for one unit. */
  readonly scale: number;
  /** Corners that keep their size when the picture is stretched; 0 means that this direction doesn't stretch. */
  readonly slice?: readonly [left: number, top: number, right: number, bottom: number];
}
