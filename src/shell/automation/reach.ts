import type { SceneNode } from '../../engine/nodes/node.ts';
import type { Vector2D } from '../../engine/nodes/values.ts';
import { holds, isGliding, middleOf } from '../../framework/views/nodes.ts';

const around = (node: SceneNode): SceneNode[] => (node.parent ? [node.parent, ...around(node.parent)] : []);

/** A node by its id and those of what it lies in, such as "scenePiggy/footer/buyBtn". */
export function pathOf(node: SceneNode): string {
  const ids = [node, ...around(node)].map(({ id }) => id).filter(Boolean);
  return ids.slice(0, 3).reverse().join('/');
}

/** Its path, and what it is where it has no id of its own. */
const nameOf = (node: SceneNode) => (node.id ? pathOf(node) : `a ${node.constructor.name} in ${pathOf(node) || 'the screen'}`);

/** Fingers don't hit the very middle: as far beside it, in points of the scene, they must reach a node as well. */
const slip = 12;
const touchedPoints = (node: SceneNode) => {
  const { x, y } = middleOf(node);
  const beside = [-slip, slip].flatMap((by) => [
    { x: x + by, y },
    { x, y: y + by },
  ]);
  return [{ x, y }, ...beside.filter((point) => holds(node, point))];
};

/** Whether a finger there would reach something else, or nothing. */
const misses = (node: SceneNode, point: Vector2D) => {
  const reached = node.game.touches.nodeAt(point);
  return !reached || ![reached, ...around(reached)].includes(node);
};

/** Whether a finger about its middle would reach it, or something in it. In a list that moves it would only stop that. */
export function isTouchable(node: SceneNode): boolean {
  const { touches, screen } = node.game;
  if (node.width <= 0 || node.height <= 0 || !touches.enabled || !holds(screen, middleOf(node)) || isGliding(node)) return false;
  return !touchedPoints(node).some((point) => misses(node, point));
}

/** What keeps a finger from a node that is not touchable. */
export function obstacleTo(node: SceneNode): string {
  const { touches, screen } = node.game;
  const all = [node, ...around(node)];
  const which = (one: SceneNode) => (one === node ? 'it' : nameOf(one));
  const hidden = all.find(({ visible, hidden }) => !visible || hidden);
  if (hidden) return `${which(hidden)} is hidden`;
  const off = all.find(({ enabled }) => !enabled);
  if (off) return `${which(off)} is switched off`;
  if (!touches.enabled) return 'the whole screen takes no touches just now';
  if (node.width <= 0 || node.height <= 0) return 'it has no size';

  const middle = middleOf(node);
  const window = all.find((one) => one.clip && !holds(one, middle));
  if (window) return `it is scrolled out of ${pathOf(window)}`;
  if (!holds(screen, middle)) return 'it lies outside the screen';
  if (isGliding(node)) return 'its list moves';
  const missed = touchedPoints(node).find((point) => misses(node, point));
  const reached = missed && touches.nodeAt(missed);
  return !reached || all.includes(reached) ? 'it listens to no touches' : `${nameOf(reached)} covers it`;
}
