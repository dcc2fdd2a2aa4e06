import type { Grid, Spin } from '../../machine/answer.ts';
import { wild, wildIconBgExpandedIndex, wildIconFsExpandedIndex } from './icons.ts';

const expanded = new Set<number>([wildIconBgExpandedIndex, wildIconFsExpandedIndex]);
const plain = (icon: number) => (expanded.has(icon) ? wild : icon);
const plainGrid = (grid: Grid): Grid => grid.map((icons) => icons.map(plain));

/** A wild that has grown has an icon of its own, which counts and looks like any other wild. */
export const expandedAreWild = ({ fields: told, playing, changes }: Spin): Partial<Spin> => {
  const fields = told.map(plainGrid);
  return { fields, reels: fields[playing[0]!]!, changes: changes.map((change) => ({ ...change, toIcon: plain(change.toIcon) })) };
};
