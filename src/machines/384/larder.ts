import { writeOffered } from '../../machine/kit/offered.ts';
import { pickFrom } from '../../machine/kit/pick-bonus.ts';
import { feature } from '../../machine/machine.ts';
import { openPicked, playSound, set } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import type { Step } from '../../runtime/steps.ts';

export const scene = 'slot/popups/freespinsGame/scene.object';
/** By mode: the better the symbol that comes in heaps, the fewer free spins. */
export const spinsByMode = [5, 7, 10, 14] as const;
const buttons = spinsByMode.map((_, mode) => `${scene}.btn_${mode}`);

const reveal = (picked: number): Step<Slot> => [playSound('larder_click'), set(`${scene}.shadow`, 'show'), openPicked(buttons, picked)];

/** Three scatters let the player choose which symbol comes in heaps in their free spins. */
export const larder = feature({
  when: ({ next }) => next === 'bonus',
  play: { bonus: () => pickFrom(scene, buttons, { meanwhile: writeOffered(buttons), reveal }) },
  brings: { miniGame: 'larder', sounds: { larder_click: 'win-2' } },
});
