import type { Brush } from '../render/quads.ts';
import { type Picture, pictureOf } from '../render/texture.ts';
import { alignments, assetName, choice, pair, registerProperties } from './properties.ts';
import { SpriteNode } from './sprite.ts';
import type { Size } from './values.ts';

const stretchModes = ['none', 'fill', 'fit', 'pan'] as const;

/** A picture that keeps its shape in a box of another one. */
export class StretchSpriteNode extends SpriteNode {
  /** `fit` shows all of it and leaves room; `pan` fills the box and is cut off; `none` keeps its size, and `fill` not its shape. */
  stretch: (typeof stretchModes)[number] = 'fit';
  /** Where it lies in the box: 0 is left or top, 1 right or bottom. */
  alignX = 0.5;
  alignY = 0.5;

  override paint(brush: Brush): void {
    if (!this.shown || this.stretch === 'fill') return super.paint(brush);
    const [width, height] = this.shown.size;
    const scale = this.stretch === 'none' ? 1 : (this.stretch === 'fit' ? Math.min : Math.max)(this.width / width, this.height / height);
    const [x, y] = [this.alignX * (this.width - width * scale), this.alignY * (this.height - height * scale)];
    if (this.stretch !== 'pan') brush.picture(this.shown, x, y, scale);
    else paintWithin(this, brush, this.shown, x, y, scale);
  }
}

/** Fills its box with a picture, again and again. With a moving offset it is a band without end. */
export class TileSpriteNode extends SpriteNode {
  #offsetX = 0;
  #offsetY = 0;

  get offsetX(): number {
    return this.#offsetX;
  }
  set offsetX(offset: number) {
    this.#offsetX = offset;
    this.repaint();
  }
  get offsetY(): number {
    return this.#offsetY;
  }
  set offsetY(offset: number) {
    this.#offsetY = offset;
    this.repaint();
  }

  override paint(brush: Brush): void {
    const [width = 0, height = 0] = this.shown?.size ?? [];
    if (!(width > 0 && height > 0)) return;
    for (let y = (this.#offsetY % height) - height; y < this.height; y += height)
      for (let x = (this.#offsetX % width) - width; x < this.width; x += width) paintWithin(this, brush, this.shown!, x, y, 1);
  }
}

/** One of several pictures. Animations run through them by counting `frame` up; after the last comes the first. */
export class FramesNode extends SpriteNode {
  frames: readonly (Picture | undefined)[] = [];
  #frame = 0;

  get frame(): number {
    return this.#frame;
  }
  set frame(frame: number) {
    this.#frame = frame;
    this.shown = this.frames.at(Math.floor(frame) % this.frames.length);
  }
}

/** Paints the part of a picture that lies in the box. Its outermost half pixels are left out, or tiles would show seams. */
function paintWithin(box: Size, brush: Brush, picture: Picture, x: number, y: number, scale: number): void {
  const { texture, at, offset = [0, 0] } = picture;
  const part = (axis: 0 | 1, corner: number, room: number) => {
    const [start, length] = [corner + offset[axis] * scale, (at[axis + 2]! / picture.scale) * scale];
    const [from, to] = [Math.max(0, start), Math.min(room, start + length)];
    const pixels = (at[axis + 2]! - 1) / length;
    return { from, length: to - from, pixel: at[axis] + 0.5 + (from - start) * pixels, pixels: (to - from) * pixels };
  };
  const [across, down] = [part(0, x, box.width), part(1, y, box.height)];
  if (across.length <= 0 || down.length <= 0) return;
  const seen = pictureOf(texture, [across.pixel, down.pixel, across.pixels, down.pixels]);
  brush.stretched(seen, across.from, down.from, across.length, down.length);
}

registerProperties(
  StretchSpriteNode,
  { StretchMode: choice('stretch', stretchModes), HAlignment: choice('alignX', alignments), VAlignment: choice('alignY', alignments) },
  (sprite) => sprite.repaint(),
);
registerProperties(TileSpriteNode, { Offset: pair('offsetX', 'offsetY'), OffsetX: ['FLOAT', 'offsetX'], OffsetY: ['FLOAT', 'offsetY'] });
registerProperties(FramesNode, {
  TextureSheetName: assetName((node, name) => {
    const sheet = node.assets.picture(name);
    Object.assign(node, { frames: sheet?.frames ?? [sheet], frame: node.frame });
  }),
  Frame: ['FLOAT', 'frame'],
});
