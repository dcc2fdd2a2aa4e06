import { type Brush, PaintedNode } from '../render/painted.ts';
import type { Picture } from '../render/texture.ts';

/** A picture, stretched to the node's box. */
export class SpriteNode extends PaintedNode {
  #picture: Picture | undefined;

  get shown(): Picture | undefined {
    return this.#picture;
  }
  set shown(picture: Picture | undefined) {
    this.#picture = picture;
    if (picture) this.fits(...picture.size);
    this.repaint();
  }

  protected paint(brush: Brush): void {
    if (this.#picture) brush.stretched(this.#picture, 0, 0, this.width, this.height);
  }
}
