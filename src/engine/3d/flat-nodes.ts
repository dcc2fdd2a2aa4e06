/** Pictures and texts that stand in the world. They reach from their origin to the right and down. */
import { byHand } from '../nodes/node.ts';
import { assetName, getPropertyMap, registerProperties, type Rows } from '../nodes/properties.ts';
import type { Color, Rectangle, Size, Vector2D } from '../nodes/values.ts';
import { type Picture, pictureOf } from '../render/texture.ts';
import { TextNode } from '../text/text-node.ts';
import type { QuadBatch3D } from './batch.ts';
import { Node3D } from './nodes.ts';

export class Sprite3DNode extends Node3D {
  shown: Picture | undefined;

  override draw(batch: QuadBatch3D, color: Color): void {
    if (this.shown) batch.plane(this.world, color).picture(this.shown, 0, 0);
  }
}

export class Texture3DNode extends Node3D {
  texture: Picture | undefined;
  /** Whole pixels. The whole texture while all four are 0. */
  sourceFrame: Rectangle = { x: 0, y: 0, width: 0, height: 0 };

  get sourceOffset(): Vector2D {
    return { x: this.sourceFrame.x, y: this.sourceFrame.y };
  }
  set sourceOffset({ x, y }: Vector2D) {
    this.sourceFrame = { ...this.sourceFrame, x: Math.trunc(x), y: Math.trunc(y) };
  }
  get sourceDimension(): Size {
    return { width: this.sourceFrame.width, height: this.sourceFrame.height };
  }
  set sourceDimension({ width, height }: Size) {
    this.sourceFrame = { ...this.sourceFrame, width, height };
  }

  override draw(batch: QuadBatch3D, color: Color): void {
    if (!this.texture) return;
    const { texture, at } = this.texture;
    const { x, y, width, height } = this.sourceFrame;
    const part = x || y || width || height ? pictureOf(texture, [at[0] + x, at[1] + y, width, height]) : this.texture;
    batch.plane(this.world, color).picture(part, 0, 0);
  }
}

export class Text3DNode extends Node3D {
  readonly #text = this.life.own(new TextNode(this.game));

  /** Sets the letters. It is in no scene. */
  get textRenderer(): TextNode {
    this.#text.assets = this.assets;
    return this.#text;
  }

  override draw(batch: QuadBatch3D, color: Color): void {
    const text = this.#text;
    const brush = batch.plane(this.world, color);
    if (!text.clip || text.layout !== byHand) return text.paint(brush);
    // Letters that begin outside the box are left out whole.
    const isInside = (x: number, y: number) => x >= 0 && y >= 0 && x < text.width && y <= text.height;
    text.paint({ ...brush, picture: (shown, x, y, ...rest) => isInside(x, y) && brush.picture(shown, x, y, ...rest) });
  }
}

export class BitmapText3DNode extends Text3DNode {}

/** They mean what they do on a flat text. */
function ofText(...names: readonly string[]): Rows<Text3DNode> {
  const row = (name: string) => {
    const { get, set, ...holder } = getPropertyMap(TextNode).get(name)!;
    return [
      name,
      {
        ...holder,
        get: (node: Text3DNode) => get(node.textRenderer),
        set: (node: Text3DNode, value: never) => set(node.textRenderer, value),
      },
    ];
  };
  return Object.fromEntries(names.map(row));
}

registerProperties(Sprite3DNode, { SpriteName: assetName((node, name) => (node.shown = node.assets.picture(name))) });
registerProperties(Texture3DNode, { TextureName: assetName((node, name) => (node.texture = node.assets.picture(name))) });
// prettier-ignore
registerProperties(Text3DNode, ofText(
  'Spacing', 'SpacingF', 'Clip', 'UseKerning', 'UseAdvance', 'StretchMode', 'StretchDirection', 'HAlignment', 'VAlignment', 'Size',
  'Text', 'Num', 'Format', 'Watermark', 'Style', 'FontSize',
));
registerProperties(BitmapText3DNode, ofText('FontName'));
