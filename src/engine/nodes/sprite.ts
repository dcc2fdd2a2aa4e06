import type { Brush } from '../render/quads.ts';
import type { Picture } from '../render/texture.ts';
import { SceneNode } from './node.ts';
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
