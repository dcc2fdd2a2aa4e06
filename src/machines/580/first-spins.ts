import { own } from '../../machine/answer.ts';
import { feature } from '../../machine/machine.ts';
import { flag } from '../../runtime/record.ts';

const ftue = own('ftue', { trigger: flag });
const owner = Symbol('first spins');

/** Newcomers see their first spins to the end: nothing can stop the reels. */
export const firstSpins = feature({
  when: (spin) => ftue(spin).trigger,
  play: {
    beforeReelsStop:
      () =>
      ({ controls }) =>
        controls.lock(owner),
    afterReelsStop:
      () =>
      ({ controls }) =>
        controls.unlock(owner),
  },
});
