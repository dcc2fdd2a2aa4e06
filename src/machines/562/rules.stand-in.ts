import { winJackpot } from '../../machine/kit/jackpots.stand-in.ts';
import { kept, keptForBet } from '../../machine/stand-in/kept.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import type { ServerSpin } from '../../machine/stand-in/server-spin.ts';
import { wildMode } from './machine.ts';
import { chestLevels, type Enhancement, enhancements, extraSpins, scatter } from './piglets.ts';

const hatChance = 0.4;
const coinsALevel = 9;
const prizes: readonly (readonly [tier: string, weight: number])[] = [
  ['mini', 20],
  ['minor', 6],
  ['major', 1],
  ['grand', 0.05],
];

const sty = kept('sty', () => ({ worn: {} as Record<string, Enhancement>, running: [] as Enhancement[], isSure: false }));
const chest = keptForBet('chest', () => ({ coins: 0, isGrown: false, isOpened: false }));
const levelOf = (coins: number) => Math.floor(coins / coinsALevel);

const enhance: Readonly<Record<Enhancement, (spin: ServerSpin) => void>> = {
  multiplier: ({ state }) => void (state.freeSpins.multiplier = 2),
  spins: (spin) => spin.winFreeSpins(extraSpins),
  wilds: ({ state }) => void (state.freeSpins.mode = wildMode),
};

function dress(spin: ServerSpin): void {
  const mine = sty(spin);
  const piglets = spin.turnsReels ? spin.find(scatter) : [];
  mine.worn = {};
  piglets.forEach((cell, i) => {
    if (mine.isSure) mine.worn[cell] = enhancements[i % enhancements.length]!;
    else if (spin.random.chance(hatChance)) mine.worn[cell] = spin.random.pick(enhancements);
  });
  mine.isSure = false;
  if (spin.kind !== 'spin') return;
  mine.running = spin.state.freeSpins.left > 0 ? [...new Set(Object.values(mine.worn))] : [];
  for (const each of mine.running) enhance[each](spin);
}

function fill(spin: ServerSpin): void {
  const mine = chest(spin);
  const before = levelOf(mine.coins);
  if (spin.turnsReels) mine.coins += spin.find(scatter).length;
  mine.isOpened = levelOf(mine.coins) > chestLevels;
  mine.isGrown = !mine.isOpened && levelOf(mine.coins) > before;
  if (!mine.isOpened) return;
  winJackpot(spin, spin.random.weighted(prizes));
  mine.coins = 0;
}

export const serverRules: ServerRules = {
  features: {
    piglets: {
      always: (spin) => {
        dress(spin);
        fill(spin);
      },
      tell: (spin) => {
        const { worn, running } = sty(spin);
        spin.own['featureEnhancements'] = { ...worn };
        spin.own['runningEnhancements'] = spin.state.freeSpins.left > 0 ? Object.fromEntries(running.map((each) => [each, true])) : {};
        spin.own['scatterChest'] = chest.told(spin, ({ coins, ...each }) => ({ ...each, level: levelOf(coins) }));
      },
      deals: {
        piglet: (spin) => spin.put(scatter, 1),
        allHats: (spin) => {
          sty(spin).isSure = true;
          spin.put(scatter, 3);
        },
        chest: (spin) => {
          chest(spin).coins = (chestLevels + 1) * coinsALevel - 1;
          spin.put(scatter, 1);
        },
      },
    },
  },
};
