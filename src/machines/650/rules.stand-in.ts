import { kept } from '../../machine/stand-in/kept.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import { islands, selectRoute, series } from './mode-selection.ts';

const trip = kept('trip', () => ({ to: '' }));

export const serverRules: ServerRules = {
  opening: { choices: islands.map(({ spins: freeSpins, multiplier }) => ({ freeSpins, multiplier })) },
  features: {
    modeSelection: {
      // Listed after the free spins, which know only how many the first island has.
      always: (spin) => {
        if (!spin.freeSpinsWon) return;
        const there = islands.findIndex(({ name }) => name === trip(spin).to);
        const mode = spin.kind === 'spin' ? Math.max(0, there) : spin.state.freeSpins.mode;
        spin.winFreeSpins(series[mode]!.spins - islands[0].spins, mode);
      },
      tell: (spin) => void (spin.own['featureMode'] = { name: trip(spin).to }),
      atRest: {
        [selectRoute]: (spin) => {
          const island = islands.find(({ name }) => name === spin.args['featureMode']);
          if (!island)
            throw new Error(`Machine 650 has no island "${spin.args['featureMode']}", only ${islands.map(({ name }) => name).join(', ')}.`);
          trip(spin).to = island.name;
        },
      },
    },
  },
};
