import { isPlain } from '../../machine/kit/wilds.stand-in.ts';
import { kept, keptForBet } from '../../machine/stand-in/kept.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import type { ServerSpin } from '../../machine/stand-in/server-spin.ts';
import { herbs, herbsNeeded, type Pot, potNames } from './pot-jackpots.ts';
import { isMaxThresholdReached, ladle, maxThreshold } from './pots-meter.ts';

const freeSpins = 8;
/** In each free spin. */
const herbChances: Readonly<Record<Pot, number>> = { mini: 0.24, minor: 0.13, major: 0.045, grand: 0.008 };

const cauldron = keptForBet('cauldron', () => ({ current: 0 }));
const soup = kept('soup', () => ({ herbs: {} as Partial<Record<Pot, number>>, promised: undefined as Pot | undefined }));

function stir(spin: ServerSpin): void {
  const mine = cauldron(spin);
  if (spin.kind !== 'spin') return;
  if (isMaxThresholdReached(mine.current)) mine.current = 0; // it has boiled over in the last spin
  const found = spin.find(ladle).length;
  mine.current = Math.min(maxThreshold, mine.current + found);
  if (found && isMaxThresholdReached(mine.current)) spin.winFreeSpins(freeSpins);
}

function pick(spin: ServerSpin): void {
  const mine = soup(spin);
  if (spin.kind === 'spin') mine.herbs = {};
  if (spin.kind !== 'freeSpin') return;
  for (const pot of potNames) {
    const isPromised = mine.promised === pot && (mine.herbs[pot] ?? 0) < herbsNeeded;
    const cell = spin.random.pick(spin.cells.filter((each) => isPlain(spin, each)));
    if (!cell || !(isPromised || spin.random.chance(herbChances[pot]))) continue;
    spin.set(cell, herbs[pot]);
    mine.herbs[pot] = (mine.herbs[pot] ?? 0) + 1;
    if (mine.herbs[pot] < herbsNeeded) continue;
    mine.herbs[pot] = 0;
    mine.promised = undefined;
    spin.give({ jackpot: pot });
  }
}

const boil = (spin: ServerSpin) => {
  cauldron(spin).current = maxThreshold - 1;
  spin.put(ladle, 1);
};

export const serverRules: ServerRules = {
  icons: { [ladle]: 0.006 },
  features: {
    potsMeter: {
      always: stir,
      tell: (spin) => void (spin.own['persistentState'] = cauldron.told(spin)),
      deals: { ladle: (spin) => spin.put(ladle, 1), boilingOver: boil },
    },
    potJackpots: {
      always: pick,
      tell: (spin) => void (spin.own['potHerbs'] = soup(spin).herbs),
      deals: Object.fromEntries(
        potNames.map((pot) => [
          `pot_${pot}`,
          (spin: ServerSpin) => {
            soup(spin).promised = pot;
            boil(spin);
          },
        ]),
      ),
    },
  },
};
