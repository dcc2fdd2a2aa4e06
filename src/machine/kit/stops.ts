/** For `stops` and `opening`: the reels show other icons than the server's, which alone count. Rules apply in their order. */

import { Random } from '../../runtime/random.ts';
import { type Cell, type Grid, keyOf, type Spin, type Test } from '../answer.ts';
import type { IconRule } from '../presentation.ts';

type Icons = Readonly<Record<number, number>>;

interface Where {
  readonly when?: Test;
  readonly fields?: readonly number[]; // all, if left out
  readonly cells?: (spin: Spin) => readonly Cell[]; // all, if left out
}

const random = new Random(); // only for looks

const rule =
  (
    { when, fields, cells }: Where,
    rewrite: (icon: number, cell: Required<Cell>, ...of: Parameters<IconRule>) => number | undefined,
  ): IconRule =>
  (icons, spin, field) => {
    if (when?.(spin) === false || fields?.includes(field) === false) return icons;
    const chosen = cells?.(spin).filter((cell) => (cell.field ?? 0) === field);
    const isChosen = (reel: number, line: number) => chosen?.some((cell) => cell.reel === reel && cell.line === line) ?? true;
    return icons.map((lines, reel) =>
      lines.map((icon, line) => (isChosen(reel, line) ? (rewrite(icon, { field, reel, line }, icons, spin, field) ?? icon) : icon)),
    );
  };

/** Any one of `by` in place of these icons, such as beneath a sticky wild, which would else seem to land a second time. */
export const cover = ({ over, by, ...where }: Where & { readonly over: readonly number[]; readonly by: readonly number[] }): IconRule =>
  rule(where, (icon) => (over.includes(icon) ? random.pick(by) : icon));

/** One icon for another. The answer may tell which. */
export const swap = (icons: Icons | ((spin: Spin) => Icons), where: Where = {}): IconRule =>
  rule(where, (icon, _cell, _icons, spin) => (typeof icons === 'function' ? icons(spin) : icons)[icon]);

/** An icon that carries a jackpot comes down as that jackpot's own, by its name in small letters. */
export const jackpotIcons = (
  icons: Readonly<Record<string, number>>,
  { reels, ...where }: Where & { readonly reels?: readonly number[] } = {},
): IconRule =>
  rule(where, (_icon, cell, _icons, { values }) => {
    const jackpot = values.find(({ type, position }) => type === 'jackpot' && position === keyOf(cell));
    return jackpot && reels?.includes(cell.reel) !== false ? icons[jackpot.value] : undefined;
  });

/** A coin comes down as the icon that shows its value, by what it is worth in bets. */
export const valueIcons = (icons: Icons, where: Where = {}): IconRule =>
  rule(where, (_icon, cell, _icons, { values, baseBet }) => {
    const coin = values.find(({ coins, position }) => coins > 0 && position === keyOf(cell));
    return coin && icons[coin.coins / baseBet];
  });

/** Icons of a group become the one that stands for it, and what is 0 any of these. */
export const replaceIconGroups = (icons: Grid, { targets, groups }: IconGroups, chance: Pick<Random, 'pick'> = random): Grid =>
  icons.map((lines) =>
    lines.map((icon) => {
      const group = icon === 0 ? -1 : groups.findIndex((each) => each.includes(icon));
      return icon === 0 ? chance.pick(targets)! : (targets[group] ?? icon);
    }),
  );
/** The group in each place becomes the target in the same place. */
export interface IconGroups {
  readonly targets: readonly number[];
  readonly groups: readonly (readonly number[])[];
}
