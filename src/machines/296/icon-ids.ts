import type { Grid, Spin } from '../../machine/answer.ts';

/** The long icon. */
export const meteor = 2;
export const meteorRows = 3;
/** The server numbers each part of a long icon, from above. They all are the same icon. */
const parts: Readonly<Record<number, number>> = { 13: meteor, 14: meteor, 15: meteor };
export const meteorParts = Object.keys(parts).map(Number);

export const toShortIconId = (icon: number): number => parts[icon] ?? icon;
export const replaceWithValidIds = (reels: Grid): Grid => reels.map((icons) => icons.map(toShortIconId));

/** The reels that don't turn in the respin: all their icons are held. */
export const excludedReels = ({ changes, reels }: Pick<Spin, 'changes' | 'reels'>): number[] =>
  reels.flatMap((icons, reel) => {
    const held = changes.filter(({ by, position }) => by === 'previousStickyIcons' && position.reel === reel);
    return held.length >= icons.length ? reel : [];
  });

/** Also what wins are told of. */
export const withValidIds = ({ fields, reels, lines, combinations }: Spin): Partial<Spin> => {
  const named = (wins: Spin['lines']) => wins.map((win) => ({ ...win, iconId: toShortIconId(win.iconId) }));
  return {
    fields: fields.map(replaceWithValidIds),
    reels: replaceWithValidIds(reels),
    lines: named(lines),
    combinations: named(combinations),
  };
};
