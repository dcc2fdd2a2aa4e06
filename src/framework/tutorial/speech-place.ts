import type { Rectangle } from '../../engine/nodes/values.ts';
import { clamp, sum } from '../../runtime/numbers.ts';

type Size = Pick<Rectangle, 'width' | 'height'>;

/** Where speech can stand. */
export const sides = { Top: -1, Middle: 0, Bottom: 1 } as const;
export type Side = keyof typeof sides;

export interface SpeechPlace {
  /** From the middle of the screen. */
  readonly x: number;
  readonly y: number;
  readonly scale: number;
  /** Units of a bubble that stands in one column with its speaker, and not beside them. */
  readonly column?: number;
}

interface Candidate extends SpeechPlace {
  readonly size: Size;
}

/** Units that speech keeps from the edges of the screen: usually, and if it would otherwise cover what it speaks of. */
const [usualEdge, leastEdge] = [90, 10];
/** Units of a bubble in a column. */
const [narrowest, widest] = [280, 510];
/** Units to the left and right of a column. */
const besideColumn = 22;
const smallScale = 0.8;

/** How far from the middle speech of this height may stand. */
export const farthest = (screen: Size, height: number, edge = usualEdge): number => Math.max(0, (screen.height - height) / 2 - edge);

const overlap = (from: number, length: number, other: number, otherLength: number): number =>
  Math.max(0, Math.min(from + length, other + otherLength) - Math.max(from, other));

/**
 * Where speech covers nothing that it speaks of: above or below it, else in a column beside it, else smaller at the edge. If all
 * of these are taken, where it covers least. `measure` tells how large speech is, also with a bubble that wide in a column.
 */
export function placeForSpeech(screen: Size, targets: readonly Rectangle[], measure: (column?: number) => Size): SpeechPlace {
  const [first] = targets;
  if (!first) return { x: 0, y: 0, scale: 1 };
  const row = measure();
  const middle = first.y + first.height / 2;
  const order: readonly Side[] = middle > screen.height / 2 ? ['Top', 'Middle', 'Bottom'] : ['Bottom', 'Middle', 'Top'];
  const inRow = (edge: number, scale = 1): Candidate[] =>
    order.map((side) => ({ x: 0, y: sides[side] * farthest(screen, row.height * scale, edge), scale, size: row }));

  const [left, right] = [Math.min(...targets.map(({ x }) => x)), Math.max(...targets.map(({ x, width }) => x + width))];
  const gaps = [
    { from: 0, to: left },
    { from: right, to: screen.width },
  ]
    .filter(({ from, to }) => to - from >= narrowest + 2 * besideColumn)
    .sort((a, b) => b.to - b.from - (a.to - a.from));
  const inColumn = gaps.map(({ from, to }): Candidate => {
    const column = Math.min(widest, to - from - 2 * besideColumn);
    const size = measure(column);
    const room = farthest(screen, size.height, leastEdge);
    return { x: (from + to - screen.width) / 2, y: clamp(middle - screen.height / 2, -room, room), scale: 1, column, size };
  });

  const covered = ({ x, y, scale, size }: Candidate) => {
    const [width, height] = [size.width * scale, size.height * scale];
    const [fromX, fromY] = [(screen.width - width) / 2 + x, (screen.height - height) / 2 + y];
    return sum(targets.map((one) => overlap(fromX, width, one.x, one.width) * overlap(fromY, height, one.y, one.height)));
  };
  const places = [...inRow(usualEdge), ...inRow(leastEdge), ...inColumn, ...inRow(leastEdge, smallScale)];
  return places.reduce((best, place) => (covered(place) < covered(best) ? place : best));
}
