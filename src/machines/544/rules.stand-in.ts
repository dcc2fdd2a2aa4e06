import { isPlain } from '../../machine/kit/wilds.stand-in.ts';
import { kept } from '../../machine/stand-in/kept.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import type { ServerSpin } from '../../machine/stand-in/server-spin.ts';
import { clamp } from '../../runtime/numbers.ts';
import { bonusRoute, cat, prey } from './badges.ts';
import { featureModes } from './modes.ts';
import { selectRoute } from './selection-screen.ts';

const scatter = 1;
const needed = 3;
/** Of each cell in a hunt. */
const [chanceOfCat, chanceOfPrey] = [0.3, 0.12];
/** A hunt pays for each cat, and for each mouse once more if there are cats. */
const betsForCat = 1.5;
const betsForPrey = 3;

const mine = kept('feature mode', () => ({ index: -1 }));

function winFreeSpins(spin: ServerSpin, scatters: number): void {
  const { freeSpinsValue, freeSpinsMultiplier } = featureModes[Math.max(0, mine(spin).index)]!;
  const place = clamp(scatters - needed, 0, freeSpinsValue.length - 1);
  spin.winFreeSpins(freeSpinsValue[place]!);
  spin.state.freeSpins.multiplier = Math.max(spin.state.freeSpins.multiplier ?? 1, freeSpinsMultiplier[place]!);
}

export const serverRules: ServerRules = {
  icons: { [prey]: 0 },
  opening: {
    choices: featureModes.map(({ freeSpinsValue: [freeSpins], freeSpinsMultiplier: [multiplier] }) => ({ freeSpins, multiplier })),
  },
  features: {
    selectionScreen: {
      // The kit has seen the same scatters, and given no free spins for them.
      always: (spin) => {
        const found = spin.gathered(scatter, needed).length;
        if (found > 0) winFreeSpins(spin, found);
      },
      tell: (spin) => {
        const mode = featureModes[mine(spin).index];
        if (!mode) return;
        const { key: featureMode, freeSpinsValue, freeSpinsMultiplier } = mode;
        spin.own['featureModeState'] = { featureMode, freeSpinsValue, freeSpinsMultiplier };
      },
      atRest: {
        [selectRoute]: (spin) => {
          const index = featureModes.findIndex(({ key }) => key === spin.args['featureMode']);
          if (index < 0)
            throw new Error(`"${spin.args['featureMode']}" is no mode: there are ${featureModes.map(({ key }) => key).join(', ')}.`);
          mine(spin).index = index;
        },
      },
    },
    freeSpins: { routes: { collectReward: (spin) => winFreeSpins(spin, needed) } },
    hunt: {
      icons: { [cat]: 0.02 },
      always: (spin) => {
        const { random, state, grid } = spin;
        if (spin.gathered(cat, needed).length > 0) {
          spin.mark('MiniGameTrigger', spin.find(cat));
          state.respins = { left: 1, total: 1, route: bonusRoute };
        }
        if (spin.route !== bonusRoute) return;
        for (const cell of spin.cells) {
          const draw = random.nextDouble();
          if (isPlain(spin, cell) || spin.iconAt(cell) === cat)
            spin.set(cell, draw < chanceOfCat ? cat : draw < chanceOfCat + chanceOfPrey ? prey : random.pick(spin.rulebook.paying)!);
        }
        if (spin.find(cat).length === 0) grid[0]![0] = cat;
        spin.pay(betsForCat * spin.find(cat).length + betsForPrey * spin.find(prey).length);
      },
      deals: { hunt: (spin) => spin.put(cat, needed) },
    },
  },
};
