import { type Grid, inFreeSpin } from '../../machine/answer.ts';
import { freeSpins } from '../../machine/kit/free-spins.ts';
import { machineGame } from '../../machine/kit/machine-game.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { superStacks } from '../../machine/kit/super-stacks.ts';
import { machine } from '../../machine/machine.ts';
import type { Slot } from '../../machine/slot.ts';
import { when } from '../../runtime/steps.ts';

const [bonus, scatter, wild] = [0, 1, 2];
const plain = [3, 4, 5, 6, 7, 8, 9, 10, 11, 12];

/** Two bonus icons never run past one right after the other. What counts is the strip as it came. */
export const noDoubleBonus = (strips: Grid): Grid =>
  strips.map((icons) => icons.map((icon, i) => (i > 0 && icon === bonus && icons[i - 1] === bonus ? plain[i % plain.length]! : icon)));

// The server says when and where a tower stands. One that wins free spins is shown on the way to them.
const { beforeWinLines: show, ...towers } = superStacks({ icons: plain, multipliers: [2, 3], during: [] });
const leadsToFreeSpins = ({ spin: { was, freeSpins } }: Slot) => was === 'spin' && freeSpins.first;

/** Free spins begin with a tower of pancakes, and its symbol comes in towers until they end. */
export const m355 = machine(355, {
  icons: { wild, scatter, paying: plain },
  strips: [noDoubleBonus],
  features: {
    towers: { ...towers, beforeWinLines: when(({ spin }: Slot) => inFreeSpin(spin), show), freeSpinsBegin: when(leadsToFreeSpins, show) },
    freeSpins: freeSpins(),
    breakfast: machineGame({ name: 'breakfast', type: 'BreakfastCourses', icon: bonus }),
    megaWin: megaWin(),
  },
});
