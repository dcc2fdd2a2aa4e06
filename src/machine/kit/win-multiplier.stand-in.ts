import type { Rules } from '../stand-in/rules.ts';
import type { ServerSpin } from '../stand-in/server-spin.ts';
import { orFreeSpins, isOn } from './wilds.stand-in.ts';
import type { Settings } from './win-multiplier.ts';

const promised = new WeakSet<ServerSpin>();

const byLuck = (settings: Settings): Rules => ({
  afterWins: (spin) => {
    const { random } = spin;
    if (!isOn(settings, spin) || !spin.lines.length || !(promised.has(spin) || random.chance(settings.chance))) return;
    spin.multiply(random.weighted(settings.multipliers.map((by) => [by, 1 / by ** 2])));
  },
  deals: {
    winMultiplier: orFreeSpins(settings, (spin) => {
      spin.rulebook.deals['win']!(spin);
      promised.add(spin);
    }),
  },
});

export const winMultiplier = (settings: Settings): Rules => (settings.byLuck ? byLuck(settings) : {});
