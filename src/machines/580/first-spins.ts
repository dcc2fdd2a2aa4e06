import { own, type Spin } from '../../machine/answer.ts';
import { feature } from '../../machine/machine.ts';
import type { Slot } from '../../machine/slot.ts';
import { flag } from '../../runtime/record.ts';
import type { Step } from '../../runtime/steps.ts';

const ftue = own('ftue', { trigger: flag });
const owner = Symbol('first spins');
const lock: Step<Slot> = ({ controls }) => controls.lock(owner);
const unlock: Step<Slot> = ({ controls }) => controls.unlock(owner);

/** Newcomers see their first spins to the end: nothing can stop the reels, not even a press before the answer is there. */
export const firstSpins = feature({
  model: (spin: Spin) => ftue(spin).trigger,
  play: {
    beforeReelsStart: (isNew) => isNew && lock,
    beforeReelsStop: (isNew) => (isNew ? lock : unlock),
    afterReelsStop: () => unlock,
  },
});
