import { winJackpot } from '../../machine/kit/jackpots.stand-in.ts';
import type { Deal, ServerRules } from '../../machine/stand-in/rules.ts';
import type { ServerSpin } from '../../machine/stand-in/server-spin.ts';
import { iconIndexes, type JackpotType, jackpotTypes, tiers } from './random-feature.ts';

const [bottle] = iconIndexes;
const coinPrizes = [1, 2, 3, 5, 10];
const keyOfType = (type: JackpotType) => Object.keys(jackpotTypes).find((key) => jackpotTypes[key] === type)!;

function open(spin: ServerSpin, type?: JackpotType): void {
  const before = spin.won;
  if (type) winJackpot(spin, type);
  else spin.pay(spin.random.pick(coinPrizes)!);
  spin.own['randomFeature'] = [{ key: type ? keyOfType(type) : 'COINS', value: spin.won - before }];
}

/** One bottle at a time: a second one would seem to hold something, too. */
function washAshore(spin: ServerSpin): void {
  const [first, ...others] = spin.find(bottle);
  for (const cell of others) spin.setLowest(cell);
  if (!first || spin.own['randomFeature']) return;
  const isJackpot = spin.random.chance(0.04);
  // The higher, the rarer: all of them give back the same.
  const types = (Object.keys(tiers) as JackpotType[]).map((type) => [type, 1 / tiers[type]] as const);
  open(spin, isJackpot ? spin.random.weighted(types) : undefined);
}

const deal =
  (type?: JackpotType): Deal =>
  (spin) => {
    spin.grid[2]![1] = bottle;
    open(spin, type);
  };

export const serverRules: ServerRules = {
  icons: { [bottle]: 0.002 },
  features: {
    randomFeature: {
      always: washAshore,
      deals: {
        bottle: deal(),
        ...Object.fromEntries((Object.keys(tiers) as JackpotType[]).map((type) => [`jackpot_${type}`, deal(type)])),
      },
    },
  },
};
