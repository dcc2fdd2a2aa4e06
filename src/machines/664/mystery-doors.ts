import { par } from '../../runtime/steps.ts';
import { inFreeSpin, keyOf } from '../../machine/answer.ts';
import { reels } from '../../machine/kit/core.ts';
import { changes } from '../../machine/kit/wilds.ts';
import { feature } from '../../machine/machine.ts';
import { play, set } from '../../machine/screen.ts';

export const door = 14;

/** Doors land in every free spin. They open together, and the same symbol is behind all of them. */
export const mysteryDoors = feature({
  when: inFreeSpin,
  model: (spin) => changes(spin).map(({ position }) => `door_${keyOf(position)}`),
  play: {
    afterReelsStop: (doors) => [doors.map((each) => set(each, 'closed')), reels.show, par(...doors.map((each) => play(each, 'open')))],
  },
});
