import { isPlain } from '../../machine/kit/wilds.stand-in.ts';
import { kept } from '../../machine/stand-in/kept.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import { cashIcons, closedAtFirst, windowsNeeded } from './windows.ts';

const house = kept('chalet', () => ({ closed: closedAtFirst }));
const freeSpinsOfHouse = 8;

export const serverRules: ServerRules = {
  features: {
    // Nobody sees a bell ring in vain: behind closed windows there are none.
    chalet: {
      always: (spin) => {
        const mine = house(spin);
        if (spin.kind === 'freeSpin') mine.closed = [];
        const inner = new Set([...cashIcons, 1]);
        for (const cell of mine.closed) if (inner.has(spin.iconAt(cell))) spin.setAny(cell);
      },
    },
    shutters: {
      always: (spin) => {
        const mine = house(spin);
        const bells = spin.kind === 'spin' ? spin.find(...cashIcons) : [];
        if (!bells.length) return;
        mine.closed = [...mine.closed, ...bells];
        if (mine.closed.length < windowsNeeded) return;
        spin.mark('FreeSpinTrigger', bells);
        spin.winFreeSpins(freeSpinsOfHouse);
      },
      tell: (spin) => void (spin.own['persistentState'] = { inactivePositions: house(spin).closed }),
      deals: {
        fullHouse: (spin) => {
          if (spin.kind !== 'spin') return;
          const free = spin.cells.filter((cell) => isPlain(spin, cell));
          house(spin).closed = free.slice(0, windowsNeeded - 1);
          spin.set(free.at(-1)!, cashIcons[0]);
        },
      },
    },
  },
};
