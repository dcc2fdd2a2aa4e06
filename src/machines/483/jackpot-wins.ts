import type { Spin } from '../../machine/answer.ts';
import { feature } from '../../machine/machine.ts';
import { isRecord } from '../../machine/wire/forms.ts';
import { sum } from '../../runtime/numbers.ts';
import { lenient, num } from '../../runtime/record.ts';

/** The jackpots that the machine service pays here, and below the word by which the machine knows them. */
export const paidJackpots = 'bigWhitePawsMaasJackpot';
const shortName = 'bw';
/** Another server may have another title for the machine. Where there is no family of ours, the only one of its kind is meant. */
const familyOf = (name: string): string | undefined => /^\w*?MaasJackpot(?=_|$)/.exec(name)?.[0];

const amount = lenient(num);
/** The part of the answer that tells them may have any name. */
function amountsIn({ part }: Pick<Spin, 'part'>): readonly (readonly [name: string, told: unknown])[] {
  const all = Object.values(part).filter(isRecord).flatMap(Object.entries);
  const families = [...new Set(all.flatMap(([name]) => familyOf(name) ?? []))];
  const family = families.includes(paidJackpots) ? paidJackpots : families.length === 1 ? families[0] : undefined;
  return family === undefined ? [] : all.filter(([name]) => familyOf(name) === family);
}

/** Each amount is told under a name such as "bigWhitePawsMaasJackpot_grand". They may be all that the spin has won. */
export function jackpotsTold(spin: Spin): Partial<Spin> {
  const won = amountsIn(spin).flatMap(([name, told]) => {
    const win = amount(told);
    return win === undefined ? [] : { id: `${shortName}_${name.split('_').at(-1)!.toLowerCase()}`, win };
  });
  if (!won.length) return {};
  const win = sum(won.map((each) => each.win));
  const before = spin.was === 'spin' ? 0 : (spin.before?.total ?? 0);
  return { jackpots: won, ...(!spin.win && spin.was !== 'start' && { win, total: Math.max(spin.total, before + win) }) };
}

export const jackpotWins = feature({ play: {}, brings: { converters: [jackpotsTold] } });
