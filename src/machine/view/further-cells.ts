import { changePlace, whole } from '../../engine/layout/layout.ts';
import { SceneNode } from '../../engine/nodes/node.ts';
import { fieldsOf, type Machine } from '../machine.ts';

/**
 * What stands on each reel or cell is drawn in the scene, for the fields of the recipe. Where the server plays larger ones,
 * the last reel or line is copied for those that follow.
 */
type Side = 'reels' | 'rows';
/** Marks a node that holds one part for each reel of a field, or for each line. */
export const partsTag = (side: Side, field: number): string => `${side}_${field}`;

interface Parts {
  readonly node: SceneNode;
  readonly side: Side;
  readonly field: number;
}
function partsOf(node: SceneNode): Parts | undefined {
  const [, side, field] = /(?:^|,)(reels|rows)_(\d+)/.exec(node.tags?.join() ?? '') ?? [];
  return side ? { node, side: side as Side, field: Number(field) } : undefined;
}
/** The outermost ones, in an order that is the same in each copy of a scene. */
const allParts = (root: SceneNode): Parts[] => root.children.flatMap((node) => partsOf(node) ?? allParts(node));

/** `make` gives the same scene anew. */
export function fitToFields(root: SceneNode, machine: Machine, make: () => SceneNode): void {
  allParts(root).forEach((parts, index) => fit(parts, machine, () => takenOut(make(), (copy) => allParts(copy)[index]!.node)));
}

/** Of a copy nothing else is needed. */
function takenOut(copy: SceneNode, find: (copy: SceneNode) => SceneNode): SceneNode {
  const found = find(copy);
  found.remove();
  copy.dispose();
  return found;
}

function fit({ node, side, field }: Parts, machine: Machine, copy: () => SceneNode): void {
  const count = fieldsOf(machine)[field]![side];
  /** The part as the scene has it; behind the last one, that under another number. */
  const partAt = (index: number) =>
    takenOut(copy(), ({ children }) => {
      const last = Math.min(index, children.length - 1);
      if (last < index) renumber(children[last]!, side, last, index);
      return children[last]!;
    });
  while (node.children.length < count) node.add(partAt(node.children.length));
  const share = { share: 1 / count, units: 0 };
  node.children.forEach((part, index) => {
    const place = { size: side === 'reels' ? ([share, whole] as const) : ([whole, share] as const), ...(index >= count && { gone: true }) };
    changePlace(part, 'all', place);
    const inner = partsOf(part);
    if (inner) fit(inner, machine, () => partAt(index));
  });
}

/** Steps find it by its cell ("P_3_1", or "reel3_line1"), or by the number of its reel or line at the end of an id. */
function renumber(part: SceneNode, side: Side, from: number, to: number): void {
  const inCell = new RegExp(side === 'reels' ? `(P_|reel)${from}(?=_)` : `(P_\\d+_|line)${from}(?!\\d)`);
  const named = [part, ...part.all(SceneNode)].filter(({ id }) => id);
  const ofCells = named.filter(({ id }) => inCell.test(id));
  for (const node of ofCells) node.id = node.id.replace(inCell, (_, before: string) => before + to);
  if (named[0] && !ofCells.length) named[0].id = named[0].id.replace(new RegExp(`_${from}$`), `_${to}`);
}
