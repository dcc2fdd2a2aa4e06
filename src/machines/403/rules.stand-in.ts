import { tellOffered } from '../../machine/kit/offered.stand-in.ts';
import { iconsOf } from '../../machine/machine.ts';
import { keptForBet } from '../../machine/stand-in/kept.ts';
import { weekendPromotion } from '../../machine/stand-in/promotion.ts';
import type { Deal, ServerRules } from '../../machine/stand-in/rules.ts';
import type { ServerSpin } from '../../machine/stand-in/server-spin.ts';
import type { CookOff } from './cook-off.ts';
import { dishes, surpriseCounts, surpriseModes } from './feast.ts';
import { ingredients, progressiveByIcon } from './merits.ts';

const [needed, spins] = [3, 10];
type Task = { -readonly [K in keyof CookOff]: CookOff[K] };
const none: CookOff = { isRunning: false, type: 0, found: 0, needed, spinsLeft: 0, isFinished: false, isSuccessful: false };
/** Each bet has a kitchen of its own, or what small ones have gathered would pay at large ones. */
const task = keptForBet('cook-off', (): Task => ({ ...none }));
const shelf = keptForBet('shelf', () => ({ counts: ingredients.map(() => 0) }));
const completeSets = (spin: ServerSpin) => Math.min(...shelf(spin).counts);

function cook(spin: ServerSpin): void {
  const mine = task(spin);
  if (mine.isFinished) Object.assign(mine, none);
  if (!mine.isRunning) return;
  mine.found = Math.min(mine.found + spin.find(ingredients[mine.type]!).length, needed);
  mine.spinsLeft--;
  mine.isSuccessful = mine.found === needed;
  mine.isFinished = mine.isSuccessful || mine.spinsLeft === 0;
  if (!mine.isSuccessful) return;
  spin.give({ bonus: 'feast' });
  spin.atMostTwo(iconsOf(spin.rulebook.machine).scatter); // they would win the same feast
}

const choose: Deal = (spin) => {
  const { count, mode } = dishes[spin.choice] ?? { count: spin.random.pick(surpriseCounts)!, mode: spin.random.pick(surpriseModes)! };
  spin.winFreeSpins(count, mode);
};

/** The next spin that brings the last ingredient completes a set. */
const almost: Deal = (spin) => {
  const sets = completeSets(spin);
  shelf(spin).counts = ingredients.map((_, i) => (i ? sets + 1 : sets));
  spin.grid[4]![0] = ingredients[0]!;
};
/** All that is wanted at once; without a task, one begins. */
const wanted: Deal = (spin) => {
  const mine = task(spin);
  if (!mine.isRunning || mine.isFinished) return almost(spin);
  for (const reel of [2, 3, 4]) spin.grid[reel]![0] = ingredients[mine.type]!;
};

export const serverRules: ServerRules = {
  features: {
    merits: {
      icons: Object.fromEntries(ingredients.map((icon) => [icon, 0.014])),
      always: (spin) => {
        if (!spin.turnsReels) return;
        const before = completeSets(spin);
        if (spin.kind === 'spin') cook(spin);
        ingredients.forEach((icon, i) => (shelf(spin).counts[i]! += spin.find(icon).length));
        const mine = task(spin);
        if (spin.kind === 'spin' && !mine.isRunning && completeSets(spin) > before)
          Object.assign(mine, none, { isRunning: true, type: completeSets(spin) % ingredients.length, spinsLeft: spins });
      },
      tell: (spin) => {
        ingredients.forEach((icon, i) =>
          spin.progressive(progressiveByIcon[icon]!, { PROGRESS: shelf(spin).counts[i]!, PROGRESS_SIZE: 0 }),
        );
        spin.own['shelves'] = shelf.told(spin);
      },
      deals: { completeSet: almost },
    },
    cookOff: {
      tell: (spin) => void Object.assign(spin.own, { cookOff: { ...task(spin) }, cookOffs: task.told(spin) }),
      deals: { wanted },
    },
    feast: {
      tell: tellOffered(
        'feast',
        dishes.map(({ count, mode }) => ({ freeSpins: count, multiplier: mode })),
      ),
      routes: { 'miniGame/feast': choose },
    },
    weekend: weekendPromotion(),
  },
};
