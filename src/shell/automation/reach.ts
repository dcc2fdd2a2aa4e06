import type { SceneNode } from '../../engine/nodes/node.ts';
import { holds, middleOf } from '../../framework/views/nodes.ts';

const around = (node: SceneNode): SceneNode[] => (node.parent ? [node.parent, ...around(node.parent)] : []);

/** A node by its id and those of what it lies in, such as "scenePiggy/footer/buyBtn". */
export function pathOf(node: SceneNode): string {
  const ids = [node, ...around(node)].map(({ id }) => id).filter(Boolean);
  return ids.slice(0, 3).reverse().join('/');
}

/** Its path, and what it is where it has no id of its own. */
const nameOf = (node: SceneNode) => (node.id ? pathOf(node) : `a ${node.constructor.name} in ${pathOf(node) || 'the screen'}`);

/** Whether a finger in its middle would reach it, or something in it. */
export function isTouchable(node: SceneNode): boolean {
  const { touches, screen } = node.game;
  const middle = middleOf(node);
  if (node.width <= 0 || node.height <= 0 || !touches.enabled || !holds(screen, middle)) return false;
  const reached = touches.nodeAt(middle);
  return reached !== undefined && [reached, ...around(reached)].includes(node);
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
  const reached = touches.nodeAt(middle);
  return !reached || all.includes(reached) ? 'it listens to no touches' : `${nameOf(reached)} covers it`;
}
