import { isPlain } from '../../machine/kit/wilds.stand-in.ts';
import { keptForBet } from '../../machine/stand-in/kept.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import { cashIcons, closedAtFirst, windowsNeeded } from './windows.ts';

/** `asleep`: behind the windows that were closed before free spins of another kind have opened them all. */
const house = keptForBet('chalet', () => ({ closed: closedAtFirst, asleep: [] as readonly string[] }));
const freeSpinsOfHouse = 8;
const [scatter, scattersNeeded] = [1, 3];

export const serverRules: ServerRules = {
  features: {
    // Nobody sees a bell ring in vain: behind closed windows there are none.
    chalet: {
      always: (spin) => {
        const mine = house(spin);
        if (spin.kind === 'freeSpin') {
          if (mine.closed.length > 0 && mine.closed.length < windowsNeeded) mine.asleep = mine.closed;
          mine.closed = [];
        }
        const inner = new Set([...cashIcons, scatter]);
        for (const cell of mine.closed) if (inner.has(spin.iconAt(cell))) spin.setAny(cell);
      },
    },
    freeSpins: {
      deals: {
        freeSpins: (spin) => {
          const open = spin.cells.filter((cell) => !house(spin).closed.includes(cell));
          for (const cell of spin.random.sample(open, scattersNeeded)) spin.set(cell, scatter);
        },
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
      afterWins: (spin) => {
        const mine = house(spin);
        if (spin.kind === 'freeSpin' && !spin.state.freeSpins.left) Object.assign(mine, { closed: mine.asleep, asleep: [] });
      },
      tell: (spin) => void (spin.own['persistentState'] = house.told(spin, ({ closed }) => ({ inactivePositions: closed }))),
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
