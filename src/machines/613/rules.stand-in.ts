import { keyOf } from '../../machine/answer.ts';
import { columnsIn } from '../../machine/kit/detectors.ts';
import { winJackpot } from '../../machine/kit/jackpots.stand-in.ts';
import { isPlain, orFreeSpins } from '../../machine/kit/wilds.stand-in.ts';
import { keptForBet } from '../../machine/stand-in/kept.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import type { ServerSpin } from '../../machine/stand-in/server-spin.ts';
import { cloversForJackpot, cloversNeeded, goldenMode, goldenScatter, persistentStateKey } from './golden-scatter.ts';

const goldenSpins = 10;
const stackChance = { spin: 0.12, freeSpin: 0.35 } as const;
const goldenInFreeSpins = 0.1;

const kettle = keptForBet('kettle', () => ({ level: 1, inSeries: 0, isStackSure: false }));
const isGolden = ({ state: { freeSpins } }: ServerSpin) => freeSpins.total > 0 && freeSpins.mode === goldenMode;

/** One symbol on a whole reel, or on two neighbours. Nothing that counts by itself is lost under it. */
function cookStack(spin: ServerSpin): void {
  const free = columnsIn(spin).filter((column) => column.every((cell) => isPlain(spin, keyOf(cell))));
  const first = spin.random.pick(free);
  if (!first) return;
  const neighbour = free.find(([cell]) => cell!.reel === first[0]!.reel + 1);
  const icon = spin.random.pick(spin.rulebook.paying)!;
  const cells = [...first, ...(neighbour && spin.random.chance(0.4) ? neighbour : [])].map(keyOf);
  for (const cell of cells) spin.set(cell, icon);
  spin.own['glimStacks'] = cells;
}

export const serverRules: ServerRules = {
  features: {
    cookedStacks: {
      always: (spin) => {
        if (spin.kind !== 'spin' && spin.kind !== 'freeSpin') return;
        const mine = kettle(spin);
        if (mine.isStackSure || (!spin.deal && spin.random.chance(stackChance[spin.kind]))) cookStack(spin);
        mine.isStackSure = false;
      },
      deals: { stack: (spin) => void (kettle(spin).isStackSure = true) },
    },
    goldenKettle: {
      icons: { [goldenScatter]: 0.005 },
      always: (spin) => {
        const mine = kettle(spin);
        if (spin.kind === 'freeSpin' && spin.state.freeSpins.left === 0 && mine.level > cloversNeeded) mine.level = 1;
        if (spin.kind === 'spin') {
          mine.inSeries = 0;
          const found = spin.find(goldenScatter);
          mine.level += found.length;
          if (mine.level <= cloversNeeded) return;
          mine.level = cloversNeeded + 1;
          spin.mark('FreeSpinTrigger', found);
          spin.winFreeSpins(goldenSpins, goldenMode);
        } else if (spin.kind === 'freeSpin' && isGolden(spin)) {
          const plain = spin.cells.filter((cell) => isPlain(spin, cell));
          if (plain.length && spin.random.chance(goldenInFreeSpins)) spin.set(spin.random.pick(plain)!, goldenScatter);
          for (const _ of spin.find(goldenScatter)) {
            mine.inSeries++;
            const tier = Object.keys(cloversForJackpot).find((each) => cloversForJackpot[each] === mine.inSeries);
            if (tier) winJackpot(spin, tier);
          }
        }
      },
      tell: (spin) => void (spin.own['persistentState'] = kettle.told(spin, ({ level }) => ({ [`${persistentStateKey}.Gold`]: level }))),
      deals: {
        goldenClover: (spin) => spin.set('P_2_1', goldenScatter),
        goldenFreeSpins: orFreeSpins({}, (spin) => {
          if (spin.kind !== 'spin') return;
          kettle(spin).level = cloversNeeded;
          spin.set('P_3_0', goldenScatter);
        }),
      },
    },
  },
};
