/** Pictures and texts that stand in the world. They reach from their origin to the right and down. */

import { byHand } from '../nodes/node.ts';
import { assetName, getPropertyMap, registerProperties, type Rows } from '../nodes/properties.ts';
import type { Color, Rectangle, Size, Vector2D } from '../nodes/values.ts';
import type { Brush } from '../render/quads.ts';
import { partOf, type Picture } from '../render/texture.ts';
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
  /** In the picture's units. All of it while all four are 0. */
  sourceFrame: Rectangle = { x: 0, y: 0, width: 0, height: 0 };

  get sourceOffset(): Vector2D {
    return { x: this.sourceFrame.x, y: this.sourceFrame.y };
  }
  /**
   * Only the offset is cut to whole units, toward 0: 3.7 becomes 3. The size stays as given.
   */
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
    const { x, y, width, height } = this.sourceFrame;
    const isWhole = !(x || y || width || height);
    // An offset without a size is not the whole: x = 10 with a width of 0 draws nothing, while
    // four zeros draw everything.
    if (!this.texture || !(isWhole || width * height > 0)) return;
    batch.plane(this.world, color).picture(isWhole ? this.texture : partOf(this.texture, this.sourceFrame), 0, 0);
  }
}

export class Text3DNode extends Node3D {
  readonly #text = this.life.own(new TextNode(this.game));

  /** Sets the letters. It is in no scene. */
  get textRenderer(): TextNode {
    // The text is in no scene that could give it assets, so it gets this node's on every read,
    // before a property such as `FontName` is set on it.
    this.#text.assets = this.assets;
    return this.#text;
  }

  override draw(batch: QuadBatch3D, color: Color): void {
    const text = this.#text;
    const brush = batch.plane(this.world, color);
    // Letters are cut off only if the text clips and its layout is `byHand`. Otherwise they go to
    // the plane's brush as they are.
    if (!text.clip || text.layout !== byHand) return text.paint(brush);
    text.paint(clipped(brush, text));
  }
}

/** A brush whose pictures are cut off at the edges of a box. */
export function clipped(brush: Brush, box: Size): Brush {
  const stretched: Brush['stretched'] = ({ texture, at, size, scale, offset = [0, 0] }, x, y, width, height, color) => {
    /** Along one axis: both ends of what is left, in units and in pixels. */
    const ends = (axis: 0 | 1, start: number, length: number, room: number) => {
      // A letter 20 pixels wide, drawn 10 wide at 15 in a box of 20: `stretch` is 0.5, the ends
      // are 15 and 20, and the second lies (20 - 15) / 0.5 = 10 pixels into the letter.
      const stretch = length / size[axis];
      const from = start + offset[axis] * stretch;
      const places = [Math.max(0, from), Math.min(room, from + (at[axis + 2]! / scale) * stretch)] as const;
      // An axis with nothing left gives no ends, so there are no corners below and nothing is
      // drawn. That includes a letter that starts exactly at the edge.
      return places[0] < places[1] ? places.map((place) => [place, at[axis] + ((place - from) / stretch) * scale] as const) : [];
    };
    const corners = ends(1, y, height, box.height).flatMap(([y, v]) => ends(0, x, width, box.width).map(([x, u]) => ({ x, y, u, v })));
    if (corners.length > 0) brush.bent(texture, corners, color);
  };
  // Has to be made anew: the `picture` of the given brush would call that brush's own `stretched`,
  // and nothing would be cut off.
  const picture: Brush['picture'] = (shown, x, y, scale = 1, color) =>
    stretched(shown, x, y, shown.size[0] * scale, shown.size[1] * scale, color);
  return { ...brush, stretched, picture };
}

/**
 * A class of its own so that `FontName`, registered at the end, belongs to it and not to every
 * `Text3DNode`.
 */
export class BitmapText3DNode extends Text3DNode {}

/** They mean what they do on a flat text. */
function ofText(...names: readonly string[]): Rows<Text3DNode> {
  // Takes over the row of `TextNode` and only sends `get` and `set` on to the inner text. A name
  // that `TextNode` doesn't have throws here, while the module loads.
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
registerProperties(
  Text3DNode,
  ofText(
    'Spacing',
    'SpacingF',
    'Clip',
    'UseKerning',
    'UseAdvance',
    'StretchMode',
    'StretchDirection',
    'HAlignment',
    'VAlignment',
    'Size',
    'Text',
    'Num',
    'Format',
    'Watermark',
    'Style',
    'FontSize',
  ),
);
registerProperties(BitmapText3DNode, ofText('FontName'));
