/** Changes to scenes that others have drawn. */

import { container, flat, type SourceNode, type States, type Step } from '../../engine/scenes/source.ts';
import { type Names, renaming } from '../names.ts';
import type { Around } from './parts.ts';

/** Every node of a scene, from the innermost ones out. */
export const edited = (node: SourceNode, edit: (node: SourceNode) => SourceNode): SourceNode =>
  edit('children' in node ? { ...node, children: node.children.map((child) => edited(child, edit)) } : node);

/** With what the features lay `inside` its nodes. */
export function filled(root: SourceNode, around: readonly Around[]): SourceNode {
  const left = new Set(around.flatMap(({ inside = {} }) => Object.keys(inside)));
  const whole = edited(root, (node) => {
    if (!('children' in node) || !left.delete(node.id ?? '')) return node;
    const more = flat(around.map(({ inside }) => inside?.[node.id!]));
    const order = Math.max(...more.map((child) => child.order ?? 0));
    return { ...node, children: [...node.children, container(order ? { order } : {}, more)] };
  });
  if (left.size) throw new Error(`Something is to lie inside "${[...left].join('", "')}", but the machine has no such container.`);
  return whole;
}

/** With the machine's own names for nodes and states. */
export function named(root: SourceNode, names: Names | undefined): SourceNode {
  if (!names) return root;
  const own = renaming(names);
  const stepOn =
    (id: string) =>
    (step: Step): Step => {
      if (!('do' in step)) return step.map(stepOn(id));
      if (step.do === 'on') return { ...step, id: own.id(step.id), steps: stepOn(step.id)(step.steps) };
      if (step.do === 'play') return { ...step, state: own.state(id, step.state) };
      return 'steps' in step ? ({ ...step, steps: stepOn(id)(step.steps) } as Step) : step;
    };
  return edited(root, (node) => {
    const { id = '', state, states } = node;
    const group = (each: States) => Object.fromEntries(Object.entries(each).map(([name, step]) => [own.state(id, name), stepOn(id)(step)]));
    return {
      ...node,
      ...(id && { id: own.id(id) }),
      ...(state && { state: own.state(id, state) }),
      ...(states && { states: [states].flat().map(group) }),
    };
  });
}

/** With another style for the text of this id. */
export const withStyle = (root: SourceNode, id: string, style: string): SourceNode =>
  edited(root, (node) => (node.kind === 'text' && node.id === id ? { ...node, style } : node));

/** With other pictures in the place of some. */
export const withPictures = (root: SourceNode, others: ReadonlyMap<string, string>): SourceNode =>
  edited(root, (node) => ('picture' in node ? { ...node, picture: others.get(node.picture) ?? node.picture } : node));
