import { pickFrom } from '../../machine/kit/pick-bonus.ts';
import { feature } from '../../machine/machine.ts';
import { openPicked, playSound, setText } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import type { Step } from '../../runtime/steps.ts';

/** The kinds of free spins by their mode. Their number lies between these two. */
export const series = [
  { rows: 4, spins: [9, 13] },
  { rows: 5, spins: [6, 9] },
  { rows: 6, spins: [3, 6] },
] as const;
export const scene = 'slot/popups/freespinsGame/scene.object';
const items = series.map((_, mode) => `${scene}.item_${mode}`);

/** How many spins there are, the chosen shelf tells only now. */
const reveal =
  (mode: number): Step<Slot> =>
  ({ spin }) => [playSound('pantry_opens'), setText(`${scene}.spins_numb_${mode}`, spin.freeSpins.won), openPicked(items, mode)];

/** Three scatters let the player choose how high the reels of their free spins are. */
export const pantry = feature({
  when: ({ next }) => next === 'bonus',
  play: { bonus: () => pickFrom(scene, items, { reveal }) },
  brings: { miniGame: 'pantry', sounds: { pantry_opens: 'win-2' } },
});
