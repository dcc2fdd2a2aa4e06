import type { Spin } from '../../machine/answer.ts';
import { feature } from '../../machine/machine.ts';
import { isRecord } from '../../machine/wire/forms.ts';
import { lenient, num } from '../../runtime/record.ts';

/** The jackpots that the machine service pays here, and the word by which the machine knows them. */
export const paidJackpots = 'bigWhitePawsMaasJackpot';
const types: Readonly<Record<string, string>> = { [paidJackpots]: 'bw' };

const typeOf = (name: string) => types[name.split('_')[0]!];
const amount = lenient(num);
/** The part of the answer that tells them may have any name. */
const amountsIn = ({ part }: Pick<Spin, 'part'>) =>
  Object.values(part)
    .filter(isRecord)
    .find((each) => Object.keys(each).some(typeOf)) ?? {};

/** Each amount is told under a name such as "bigWhitePawsMaasJackpot_grand". Other families belong to other machines. */
export function jackpotsTold(spin: Spin): Pick<Spin, 'jackpots'> {
  const won = Object.entries(amountsIn(spin)).flatMap(([name, told]) => {
    const [type, win] = [typeOf(name), amount(told)];
    return type && win !== undefined ? { id: `${type}_${name.split('_').at(-1)!.toLowerCase()}`, win } : [];
  });
  return { jackpots: won.length ? won : spin.jackpots };
}

export const jackpotWins = feature({ play: {}, brings: { converters: [jackpotsTold] } });
