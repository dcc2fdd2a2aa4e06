import type { Brush } from '../render/quads.ts';
import type { Picture } from '../render/texture.ts';
import { SceneNode } from './node.ts';
import { assetName, registerProperties } from './properties.ts';
import type { Size } from './values.ts';

/** A picture, stretched to the node's box. */
export class SpriteNode extends SceneNode {
  #shown: Picture | undefined;

  get shown(): Picture | undefined {
    return this.#shown;
  }
  set shown(picture: Picture | undefined) {
    if (picture === this.#shown) return;
    this.#shown = picture;
    this.fits();
  }

  override measure(): Size {
    const size = this.#shown?.size;
    return { width: size ? size[0] : 0, height: size ? size[1] : 0 };
  }

  override paint(brush: Brush): void {
    if (this.#shown) brush.stretched(this.#shown, 0, 0, this.width, this.height);
  }
}

const spriteName = assetName<SpriteNode>((node, name) => (node.shown = node.assets.picture(name)));
registerProperties(SpriteNode, {
  SpriteName: spriteName,
  TextureName: spriteName,
  Frame: {
    type: 'INT',
    turn: 1,
    get: ({ shown }) => Math.max(0, shown?.frames?.indexOf(shown) ?? 0),
    set: (node, frame) => void (node.shown = node.shown?.frames?.[frame] ?? node.shown),
  },
});
