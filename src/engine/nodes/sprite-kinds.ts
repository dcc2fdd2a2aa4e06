import type { Brush } from '../render/quads.ts';
import { partOf, type Picture, pictureOf } from '../render/texture.ts';
import { assetName, choice, copied, pair, registerProperties } from './properties.ts';
import { SpriteNode } from './sprite.ts';
import { calculateScale, type StretchDirection, stretchDirections, type StretchMode, stretchModes } from './stretch.ts';
import type { Rectangle, Size, Vector2D } from './values.ts';

/** A picture that keeps its shape in a box of another one. */
export class StretchSpriteNode extends SpriteNode {
  stretch: StretchMode = 'none';
  stretchDirection: StretchDirection = 'both';
  override alignX = 0.5;
  override alignY = 0.5;

  override paint(brush: Brush): void {
    if (this.shown) this.paintStretched(brush, this.shown);
  }

  protected paintStretched(brush: Brush, picture: Picture): void {
    const [width, height] = picture.size;
    const scale = calculateScale(this.stretch, this.stretchDirection, this, { width, height });
    const [x, y] = [this.alignX * (this.width - width * scale.x), this.alignY * (this.height - height * scale.y)];
    if (this.stretch === 'fill') brush.stretched(picture, x, y, width * scale.x, height * scale.y);
    else if (this.stretch === 'pan') paintWithin(this, brush, picture, x, y, scale.x);
    else brush.picture(picture, x, y, scale.x);
  }
}

/** Shows a whole texture or a part of it: an image of a package, or what a `RenderTargetNode` has drawn. */
export class TextureNode extends StretchSpriteNode {
  override stretch: StretchMode = 'fill';
  /** In the picture's units. All of it while this is empty. */
  sourceFrame: Rectangle = { x: 0, y: 0, width: 0, height: 0 };

  get #part(): Picture | undefined {
    const { width, height } = this.sourceFrame;
    return this.shown && width * height > 0 ? partOf(this.shown, this.sourceFrame) : this.shown;
  }

  override measure(): Size {
    const [width = 0, height = 0] = this.#part?.size ?? [];
    return { width, height };
  }

  override paint(brush: Brush): void {
    if (this.shown) this.paintStretched(brush, this.#part!);
  }
}

/** A picture that lies beside its box. */
export class OffsetSpriteNode extends SpriteNode {
  offset: Vector2D = { x: 0, y: 0 };

  override paint(brush: Brush): void {
    if (this.shown) brush.stretched(this.shown, this.offset.x, this.offset.y, this.width, this.height);
  }
}

/** Tiles are drawn so much larger than their step: a pixel whose middle lies right between two would else belong to neither. */
const overlap = 1.00002;
/** Where the tile begins that covers the box's edge. */
const firstTile = (offset: number, length: number) => {
  const rest = offset % length;
  return rest > 0 ? rest - length : rest;
};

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
    for (let y = firstTile(this.#offsetY, height); y < this.height; y += height)
      for (let x = firstTile(this.#offsetX, width); x < this.width; x += width) paintWithin(this, brush, this.shown!, x, y, overlap);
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
  { StretchMode: choice('stretch', stretchModes), StretchDirection: choice('stretchDirection', stretchDirections) },
  (sprite) => sprite.repaint(),
);
registerProperties(TextureNode, { SourceFrame: copied('RECTANGLE', 'sourceFrame') }, (sprite) => sprite.fits());
registerProperties(OffsetSpriteNode, { Offset: copied('VECTOR_2D', 'offset') }, (sprite) => sprite.repaint());
registerProperties(TileSpriteNode, { Offset: pair('offsetX', 'offsetY'), OffsetX: ['FLOAT', 'offsetX'], OffsetY: ['FLOAT', 'offsetY'] });
registerProperties(FramesNode, {
  TextureSheetName: assetName((node, name) => {
    const sheet = node.assets.picture(name);
    Object.assign(node, { frames: sheet?.frames ?? [sheet], frame: node.frame });
  }),
  Frame: ['FLOAT', 'frame'],
});
