import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { machine } from '../../machine/machine.ts';
import { gallop, wildMultipliers } from './gallop.ts';

/** A unicorn gallops over the reels and leaves wilds behind, some of which multiply. */
export const m589 = machine(589, {
  wildIcons: Object.keys(wildMultipliers).map(Number),
  marks: {
    wildMultiplier: (icon) => {
      const multiplier = wildMultipliers[icon];
      return multiplier ? { text: `×${multiplier}`, at: 'top right' } : undefined;
    },
  },
  panel: {
    welcome: 'machine_lines_to_win',
    messages: ['machine_gallop_wilds', 'machine_lines_to_win', 'machine_gallop_spins'],
    messageMs: 12_000,
  },
  features: { gallop, freeSpins: freeSpins({ count: 10 }), megaWin: megaWin() },
});
