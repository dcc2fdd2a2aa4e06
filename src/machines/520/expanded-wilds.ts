import { type Change, keyOf, type Spin } from '../../machine/answer.ts';
import { wild, wildIconBgExpandedIndex, wildIconFsExpandedIndex } from './icons.ts';

const expanded = new Set<number>([wildIconBgExpandedIndex, wildIconFsExpandedIndex]);
const plain = (icon: number) => (expanded.has(icon) ? wild : icon);

/** The cells over which wilds grow, where the server names only the wilds themselves. */
function untoldCells({ fields, changes }: Spin): Change[] {
  const told = new Set(changes.map(({ position }) => keyOf(position)));
  return changes
    .filter(({ fromIcon, toIcon }) => fromIcon === wild && expanded.has(toIcon))
    .flatMap(({ by, position: { field, reel } }) =>
      fields[field]![reel]!.map((icon, line) => ({ by, position: { field, reel, line }, fromIcon: plain(icon), toIcon: wild })),
    )
    .filter(({ position }) => !told.has(keyOf(position)));
}

/** A wild that has grown has an icon of its own, which counts and looks like any other wild. */
export const expandedAreWild = (spin: Spin): Partial<Spin> => {
  const untold = untoldCells(spin);
  const grownOver = new Set(untold.map(({ position }) => keyOf(position)));
  const fields = spin.fields.map((grid, field) =>
    grid.map((icons, reel) => icons.map((icon, line) => (grownOver.has(keyOf({ field, reel, line })) ? wild : plain(icon)))),
  );
  const changes = [...spin.changes.map((change) => ({ ...change, toIcon: plain(change.toIcon) })), ...untold];
  return { fields, reels: fields[spin.playing[0]!]!, changes };
};
