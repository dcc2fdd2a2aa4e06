import { externalBonus } from '../../machine/kit/external-bonus.ts';
import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { machine } from '../../machine/machine.ts';
import { gallop, wildMultipliers } from './gallop.ts';

const carousel = 19;

/** A unicorn gallops over the reels and leaves wilds behind, some of which multiply. */
export const m589 = machine(589, {
  pictures: { [carousel]: 'carousel' },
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
  features: {
    gallop,
    carousel: externalBonus({ type: 'PoniesFreeSpinsWheel', icon: carousel }),
    freeSpins: freeSpins({ count: 10 }),
    megaWin: megaWin(),
  },
});
