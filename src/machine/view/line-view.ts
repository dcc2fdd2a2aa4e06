import { SceneNode } from '../../engine/nodes/node.ts';
import { colorOf, type Vector2D } from '../../engine/nodes/values.ts';
import { move, type Step, wait } from '../../runtime/steps.ts';
import { spriteIn } from './cell-view.ts';

const colours = ['#ffe46a', '#6ae4ff', '#ff7ac8', '#8dff6a', '#ffa03c', '#c08aff', '#ff6a5a', '#6affc8'].map(colorOf);

/** A beam of light through the symbols of a win. */
export class LineView extends SceneNode {
  constructor(into: SceneNode, id: number, points: readonly Vector2D[]) {
    super(into.game);
    into.add(this);
    const beam = this.game.content.picture('fx/beam');
    points.slice(1).forEach((to, i) => {
      const from = points[i]!;
      spriteIn(this, beam, {
        x: (from.x + to.x) / 2,
        y: (from.y + to.y) / 2,
        width: Math.hypot(to.x - from.x, to.y - from.y) + 16,
        angle: (Math.atan2(to.y - from.y, to.x - from.x) * 180) / Math.PI,
        color: colours[id % colours.length]!,
      });
    });
  }

  get shine(): Step {
    this.alpha = 0;
    return [move<SceneNode>(this, { alpha: 1 }, 250), wait(950)];
  }
}
