import { ScrollViewNode } from '../engine/input/scroll-view.ts';
import type { SceneNode } from '../engine/nodes/node.ts';
import type { Vector2D } from '../engine/nodes/values.ts';
import { clamp } from '../runtime/numbers.ts';
import { holds, isGliding, liesIn, middleOf } from './views/nodes.ts';

/** Scrolls as far as a player would to see it. */
function scrollTo(node: SceneNode): void {
  for (let around = node.parent; around; around = around.parent) {
    const middle = middleOf(node);
    if (!(around instanceof ScrollViewNode) || holds(around, middle)) continue;
    const { x, y } = around.fromScreen(middle);
    const { contentOffset: from, width, height } = around;
    const to = (axis: number, place: number) => clamp(place, 0, around.glideAlong(axis)?.limit ?? 0);
    around.contentOffset = { x: to(0, from.x + x - width / 2), y: to(1, from.y + y - height / 2) };
  }
}

const parts = [0.5, 0.25, 0.75, 0.1, 0.9];
/** All over what is on the screen of it. */
function placesOn(node: SceneNode): Vector2D[] {
  const [box, { width, height }] = [node.bounds(), node.game.screen];
  const [left, top] = [Math.max(0, box.x), Math.max(0, box.y)];
  const [right, bottom] = [Math.min(width, box.x + box.width), Math.min(height, box.y + box.height)];
  return parts.flatMap((x) => parts.map((y) => ({ x: left + x * (right - left), y: top + y * (bottom - top) })));
}

/** Where a finger reaches it: in its middle, or beside what lies there if that belongs to it or it fills the screen behind. */
export function placeToTouch(node: SceneNode): Vector2D | undefined {
  const { touches, screen } = node.game;
  if (isGliding(node)) return undefined;
  scrollTo(node);
  const middle = middleOf(node);
  const reached = holds(screen, middle) ? touches.nodeAt(middle) : undefined;
  if (reached === node) return middle;
  const fillsScreen = node.width >= screen.width && node.height >= screen.height;
  return fillsScreen || liesIn(node, reached) ? placesOn(node).find((place) => touches.nodeAt(place) === node) : undefined;
}

let time = 0;
/** The finger slips a little. Each tap has a second of its own: none is the second one of a player who taps twice. */
export function tapLikeAHand(node: SceneNode): void {
  const { touches } = node.game;
  const { x, y } = placeToTouch(node) ?? middleOf(node);
  time += 1000;
  touches.down(1, { x, y }, time);
  touches.move(1, { x: x + 5, y: y + 8 }, time + 30);
  touches.up(1, { x: x + 8, y: y + 12 }, time + 70);
}
