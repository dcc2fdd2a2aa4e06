import { type Change, cellOf, keyOf, type Spin } from '../answer.ts';
import { changes, undo } from './wilds.ts';

export interface Growth {
  readonly wild: number;
  /** Icons of their own for wilds that have grown. If left out, a wild becomes whatever the server says, and that may mean something else elsewhere. */
  readonly into?: readonly number[];
  /** Outside free spins they grow only where that wins. */
  readonly needsWin?: true;
}

/**
 * A converter for servers that give a wild another icon when it grows, and that may tell only the wild itself: the whole
 * reel is wild, which counts and looks like any other.
 */
export const grownWilds = ({ wild, into }: Growth) => {
  const plain = (icon: number) => (into?.includes(icon) ? wild : icon);
  const hasGrown = ({ by, fromIcon, toIcon }: Change) => by === 'iconReplacer' && fromIcon === wild && (into?.includes(toIcon) ?? true);
  return ({ fields, playing, changes }: Spin): Partial<Spin> => {
    const told = new Set(changes.map(({ position }) => keyOf(position)));
    const grown = changes.filter(hasGrown);
    const covered = grown.flatMap(({ by, position: { field, reel }, toIcon }) =>
      fields[field]![reel]!.map((icon, line): Change => ({
        by,
        position: { field, reel, line },
        fromIcon: icon === toIcon ? wild : plain(icon),
        toIcon: wild,
      })),
    );
    const wilds = new Set(covered.map(({ position }) => keyOf(position)));
    const shown = fields.map((grid, field) =>
      grid.map((icons, reel) => icons.map((icon, line) => (wilds.has(keyOf({ field, reel, line })) ? wild : plain(icon)))),
    );
    return {
      fields: shown,
      reels: shown[playing[0]!]!,
      changes: [
        ...changes.map((change) => ({ ...change, toIcon: hasGrown(change) ? wild : plain(change.toIcon) })),
        ...covered.filter(({ position }) => !told.has(keyOf(position))),
      ],
    };
  };
};

/** A converter for wilds that need a win: the other reels keep what lay there before. */
export const onlyWinning =
  ({ wild }: Growth) =>
  (spin: Spin): Partial<Spin> => {
    const winning = new Set(spin.lines.flatMap(({ positions }) => positions.map((cell) => keyOf({ ...cellOf(cell), line: 0 }))));
    const idle = changes(spin).filter(({ position, toIcon }) => toIcon === wild && !winning.has(keyOf({ ...position, line: 0 })));
    if (spin.freeSpins.total > 0 || idle.length === 0) return {};
    const fields = spin.fields.map((icons, field) => undo(icons, idle, field));
    return { fields, reels: fields[spin.playing[0]!]!, changes: spin.changes.filter((change) => !idle.includes(change)) };
  };
