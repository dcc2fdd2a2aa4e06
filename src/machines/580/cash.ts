import { type IconValue, keyOf, own, type Spin } from '../../machine/answer.ts';
import { extraAt } from '../../machine/kit/coins.ts';
import { feature } from '../../machine/machine.ts';
import { cellKey } from '../../machine/wire/forms.ts';
import { list } from '../../runtime/record.ts';

/** Each icon is worth so many bets. One that is not listed is worth one. */
const coinMultipliers: Readonly<Record<number, number>> = { 20: 1, 21: 2, 22: 3, 23: 5, 24: 10 };
export const cashIcons = Object.keys(coinMultipliers).map(Number);
export const cashValues = Object.values(coinMultipliers);
export const iconWorth = (bets: number): number => cashIcons[cashValues.indexOf(bets)] ?? cashIcons[0]!;

/** They land in respins in place of cash. */
export const extras = { booster: { icon: 30 }, multiplier: { icon: 31 } } as const;
export type Extra = keyof typeof extras;

const boosters = own('respinBoosters', { boosters: list(cellKey) });
const multipliers = own('respinMultipliers', { multipliers: list(cellKey) });
export const extrasIn = (spin: Spin): Readonly<Record<Extra, readonly string[]>> => ({
  booster: boosters(spin).boosters,
  multiplier: multipliers(spin).multipliers,
});

/** Cash replaces other icons, in this spin or in earlier ones, and they may still be on the reels. What it is worth follows from its icon. */
export function withCash(spin: Spin): Partial<Spin> {
  const found = Object.entries(extrasIn(spin));
  const fields = spin.fields.map((icons) => icons.map((lines) => [...lines]));
  for (const { position, toIcon } of spin.changes) fields[position.field ?? 0]![position.reel]![position.line] = toIcon;
  return {
    fields,
    reels: fields[spin.playing[0]!]!,
    values: spin.changes.map(({ position, toIcon }): IconValue => {
      const cell = keyOf(position);
      const extra = found.find(([, cells]) => cells.includes(cell))?.[0];
      if (extra) return extraAt(cell, extra);
      const bets = coinMultipliers[toIcon] ?? 1;
      return { position: cell, type: 'coinMultiplier', value: String(bets), coins: Math.round(spin.baseBet * bets), added: 0 };
    }),
  };
}

export const cash = feature({ play: {}, takes: cashIcons });
