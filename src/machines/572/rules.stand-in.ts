import type { ServerRules } from '../../machine/stand-in/rules.ts';
import { stickyLocations } from './sticky-presets.ts';

export const serverRules: ServerRules = {
  features: {
    presets: {
      always: (spin) => {
        if (spin.kind !== 'freeSpin') return;
        for (const cell of stickyLocations(spin.state.freeSpins.mode)) spin.change(cell, spin.rulebook.wild, 'previousStickyIcons');
      },
    },
  },
};
