import { SceneNode } from '../nodes/node.ts';
import type { Color } from '../nodes/values.ts';
import type { Picture } from './texture.ts';

/** Takes what a node shows, back to front, in the node's own units. */
export interface Brush {
  /** A whole picture at its own size times `scale`, its top left corner at x, y. Glyphs and plain sprites. */
  picture(picture: Picture, x: number, y: number, scale?: number, color?: Color): void;
  /** A picture stretched to a rectangle; its corners keep their size where it has slices. */
  stretched(picture: Picture, x: number, y: number, width: number, height: number, color?: Color): void;
  /** Any four corners (top left, top right, bottom left, bottom right) of a part of a texture. */
  fill(x: number, y: number, width: number, height: number, color: Color): void;
}

/**
 * A node that shows something itself. It paints once, and again only after `repaint()` or when its box has got another
 * size; moving, turning, fading and colouring it, or its parents, costs no painting.
 */
export abstract class PaintedNode extends SceneNode {
  /** Shows what this call draws, instead of what it drew before. Called before the next frame that shows the node. */
  protected abstract paint(brush: Brush): void;

  /** What `paint` draws has changed. */
  protected repaint(): void {}

  /** The size that the content has by itself. A node that no layout has placed takes it. */
  protected fits(width: number, height: number): void {
    if (this.layout) this.layout.contentResized(this);
    else this.place(0, 0, width, height);
  }
  protected override resized(): void {
    this.repaint();
  }
}
