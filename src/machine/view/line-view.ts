import { SceneNode } from '../../engine/nodes/node.ts';
import { colorOf, type Rectangle } from '../../engine/nodes/values.ts';
import { TextNode } from '../../engine/text/text-node.ts';
import { move, type Step, wait } from '../../runtime/steps.ts';
import { commas } from '../../runtime/words.ts';
import type { WinLine } from '../answer.ts';
import { spriteIn } from './cell-view.ts';

const colours = ['#ffe46a', '#6ae4ff', '#ff7ac8', '#8dff6a', '#ffa03c', '#c08aff', '#ff6a5a', '#6affc8'].map(colorOf);

/** Beams of light from each symbol of a win to those on the next reel, with what they pay. */
export class LineView extends SceneNode {
  constructor(into: SceneNode, { lineId, winAmount }: WinLine, cells: readonly Rectangle[]) {
    super(into.game);
    into.add(this);
    this.order = 1;
    const beam = this.game.content.picture('fx/beam');
    const columns = [...new Set(cells.map(({ x }) => x))].sort((a, b) => a - b);
    const pairs = cells.flatMap((from) => cells.map((to) => ({ from, to })));
    for (const { from, to } of pairs) {
      if (columns.indexOf(to.x) !== columns.indexOf(from.x) + 1) continue;
      const way = {
        x: (from.x + to.x) / 2,
        y: (from.y + to.y) / 2,
        width: Math.hypot(to.x - from.x, to.y - from.y) + 16,
        angle: (Math.atan2(to.y - from.y, to.x - from.x) * 180) / Math.PI,
      };
      spriteIn(this, beam, { ...way, height: 44, color: colours[lineId % colours.length]! });
      spriteIn(this, beam, { ...way, height: 20 });
    }
    const amount = new TextNode(this.game, { style: this.game.content.style('amount'), fontSize: 36 });
    const { x, y, height } = cells[cells.length >> 1]!;
    const place = { x, y: y + height * 0.33 };
    Object.assign(amount, { ...place, text: commas(winAmount) });
    spriteIn(this, this.game.content.picture('ui/inset'), { ...place, width: amount.contentSize(Infinity).width + 32, height: 46 });
    this.add(amount);
  }

  get shine(): Step {
    this.alpha = 0;
    return [move<SceneNode>(this, { alpha: 1 }, 250), wait(950)];
  }
}
