/*
 * After the animations, takes the corners of the shown children through their transforms and puts
 * the node's origin at a chosen share of the box around them, so turned or scaled children count
 * as they lie.
 */
import type { Game } from '../game/game.ts';
import { SceneNode } from '../nodes/node.ts';
import { alignments, choice, registerProperties } from '../nodes/properties.ts';

/** Lays the left, middle or right of all that it holds on its own position, however large that is. Likewise from top to bottom. */
export class AlignmentNode extends SceneNode {
  hAlignment = 0;
  vAlignment = 0;

  constructor(game: Game) {
    super(game);
    this.afterAnimations(() => this.#align());
  }

  #align(): void {
    const corners = this.children.flatMap(({ slot, width, height, visible, hidden }) => {
      const { a, b, c, d, x, y } = this.game.stage.transformOf(slot);
      const corner = (i: number) => ({
        x: x + (i & 1 ? a * width : 0) + (i & 2 ? c * height : 0),
        y: y + (i & 1 ? b * width : 0) + (i & 2 ? d * height : 0),
      });
      return visible && !hidden ? [0, 1, 2, 3].map(corner) : [];
    });
    // `Math.min` and `Math.max` of nothing are infinite and would make the origin NaN.
    if (corners.length === 0) return;
    const along = (axis: 'x' | 'y', share: number) => {
      const places = corners.map((corner) => corner[axis]);
      // Corners from 10 to 50 with a share of 0.5 give 10 * 0.5 + 50 * 0.5 = 30.
      return Math.min(...places) * (1 - share) + Math.max(...places) * share;
    };
    const [x, y] = [along('x', this.hAlignment), along('y', this.vAlignment)];
    if (Math.hypot(x - this.origin.x, y - this.origin.y) > 1e-6) this.origin = { x, y };
  }
}

registerProperties(AlignmentNode, { HAlignment: choice('hAlignment', alignments), VAlignment: choice('vAlignment', alignments) });
