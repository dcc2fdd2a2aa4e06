import { own, type Spin } from '../../machine/answer.ts';
import { feature } from '../../machine/machine.ts';
import { byKey, lenient, num } from '../../runtime/record.ts';

/** The jackpots that the machine service pays here, and the word by which the machine knows them. */
export const paidJackpots = 'bigWhitePawsMaasJackpot';
const types: Readonly<Record<string, string>> = { [paidJackpots]: 'bw' };

const amounts = own('jackpotWins', byKey(lenient(num)));

/** Each amount is told under a name such as "bigWhitePawsMaasJackpot_grand". Other families belong to other machines. */
export function jackpotsTold(spin: Spin): Pick<Spin, 'jackpots'> {
  const won = Object.entries(amounts(spin)).flatMap(([name, win]) => {
    const pieces = name.split('_');
    const type = types[pieces[0]!];
    return type && win !== undefined ? { id: `${type}_${pieces.at(-1)!.toLowerCase()}`, win } : [];
  });
  return { jackpots: won.length ? won : spin.jackpots };
}

export const jackpotWins = feature({ play: {}, brings: { converters: [jackpotsTold] } });
