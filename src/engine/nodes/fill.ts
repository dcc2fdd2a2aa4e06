import type { Brush } from '../render/quads.ts';
import { SceneNode } from './node.ts';
import { WHITE } from './values.ts';

/** A box in the node's `color`. */
export class FillNode extends SceneNode {
  override paint(brush: Brush): void {
    brush.fill(0, 0, this.width, this.height, WHITE);
  }
}
