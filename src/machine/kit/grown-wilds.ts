import { type Change, keyOf, type Spin } from '../answer.ts';

export interface Growth {
  readonly wild: number;
  /** Icons of their own for wilds that have grown. If left out, a wild becomes whatever the server says, and that may mean something else elsewhere. */
  readonly into?: readonly number[];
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
      fields[field]![reel]!.map((icon, line): Change => ({ by, position: { field, reel, line }, fromIcon: icon === toIcon ? wild : plain(icon), toIcon: wild })),
    ); // prettier-ignore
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
