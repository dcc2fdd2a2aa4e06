import { curves } from '../../engine/actions/easing.ts';
import { SceneNode } from '../../engine/nodes/node.ts';
import { type Color, colorOf, type Rectangle, type Vector2D } from '../../engine/nodes/values.ts';
import type { Picture } from '../../engine/render/texture.ts';
import { TextNode } from '../../engine/text/text-node.ts';
import { clamp } from '../../runtime/numbers.ts';
import { move, type Step, tween, wait } from '../../runtime/steps.ts';
import { commas } from '../../runtime/words.ts';
import type { WinLine } from '../answer.ts';
import { nodeIn, spriteIn } from './icon-view.ts';

const colours = ['#ffe46a', '#6ae4ff', '#ff7ac8', '#8dff6a', '#ffa03c', '#c08aff', '#ff6a5a', '#6affc8'].map(colorOf);
export const colourOf = (line: number): Color => colours[line % colours.length]!;

/** Light with a white core, from one point to another. It grows from the first with its `scaleX`. */
export function beam(into: SceneNode, picture: Picture | undefined, from: Vector2D, to: Vector2D, color: Color, height: number): SceneNode {
  const node = nodeIn(into);
  const length = Math.hypot(to.x - from.x, to.y - from.y);
  const light = { x: length / 2, y: 0, width: length + 16 };
  spriteIn(node, picture, { ...light, height, color });
  spriteIn(node, picture, { ...light, height: height * 0.45 });
  return Object.assign(node, { x: from.x, y: from.y, angle: (Math.atan2(to.y - from.y, to.x - from.x) * 180) / Math.PI });
}

/** Beams of light from each symbol of a win to those on the next reel, with what they pay. Without a picture, only that. */
export class LineView extends SceneNode {
  readonly #beams: readonly (readonly SceneNode[])[]; // by the reel on which they begin
  readonly #plate = new SceneNode(this.game);

  constructor(
    into: SceneNode,
    { lineId, winAmount }: WinLine,
    cells: readonly (Rectangle & { readonly reel: number })[],
    picture: Picture | undefined,
  ) {
    super(into.game);
    into.add(this);
    const reels = [...new Set(picture && cells.map(({ reel }) => reel))]
      .sort((a, b) => a - b)
      .map((reel) => cells.filter((cell) => cell.reel === reel));
    this.#beams = reels
      .slice(1)
      .map((next, i) => reels[i]!.flatMap((from) => next.map((to) => beam(this, picture, from, to, colourOf(lineId), 44))));

    const amount = new TextNode(this.game, { style: this.game.content.style('amount'), fontSize: 36 });
    amount.text = commas(winAmount);
    spriteIn(this.#plate, this.game.content.picture('ui/inset'), { width: amount.measure(Infinity).width + 32, height: 46 });
    this.#plate.add(amount);
    const { x, y, height } = cells[cells.length >> 1]!;
    this.add(Object.assign(this.#plate, { x, y: y + height * 0.33, scale: 0, hidden: !winAmount }));
  }

  /** Among several lines their amounts would hide each other. */
  hideAmount(): void {
    this.#plate.hidden = true;
  }

  /** Draws itself from the first reel on. */
  get shine(): Step {
    const draw = (part: number) =>
      this.#beams.forEach((beams, reel) => {
        for (const each of beams) each.scaleX = clamp(part * this.#beams.length - reel, 0, 1);
      });
    return [tween(250, draw, curves.out), move(this.#plate, { scale: 1 }, 200, curves.spring), wait(750)];
  }
}
