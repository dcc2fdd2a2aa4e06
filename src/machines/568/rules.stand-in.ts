import { winJackpot } from '../../machine/kit/jackpots.stand-in.ts';
import { kept } from '../../machine/stand-in/kept.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import type { ServerSpin } from '../../machine/stand-in/server-spin.ts';
import { lowTiers, names, tiers, typeNow } from './low-jackpots.ts';

const nest = kept('nest', () => ({ isLow: false }));
const worths = [...Object.values(tiers), ...lowTiers];

/** After a major or grand jackpot the next one is low. */
function win(spin: ServerSpin, type: number): void {
  const mine = nest(spin);
  const now = typeNow(type, mine.isLow);
  winJackpot(spin, `JP_568_${now}`, worths[now]);
  mine.isLow = !mine.isLow && type >= names.indexOf('major');
}

export const serverRules: ServerRules = {
  features: {
    nest: {
      // The higher, the rarer: all types give back the same.
      luck: { jackpot: (spin) => win(spin, spin.random.weighted(Object.values(tiers).map((bets, type) => [type, 1 / bets]))) },
      tell: (spin) => {
        spin.own['jackpotState'] = { isLowJackpot: nest(spin).isLow };
        spin.own['personalJackpotConfigs'] = worths.map((multiplier, type) => ({ jackpotId: `JP_${type}`, multiplier }));
      },
      deals: {
        majorJackpot: (spin) => win(spin, names.indexOf('major')),
        lowJackpot: (spin) => {
          nest(spin).isLow = true;
          win(spin, names.indexOf('minor'));
        },
      },
    },
  },
};
