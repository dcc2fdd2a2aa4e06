import type { Spin } from '../../machine/answer.ts';
import { grabGoesOn, inGrab } from '../../machine/kit/coin-grab-model.ts';
import { feature } from '../../machine/machine.ts';
import { play, set } from '../../machine/screen.ts';
import { par } from '../../runtime/steps.ts';

export const tries = 3;
export const indicator = 'respin_indicator';

/** One spin or several, or all done. The number itself comes with the tally. */
const update = (count: number, animate = false) =>
  par(set(indicator, count === 1 ? 'spin' : count > 1 ? 'spins' : 'completed'), animate && play('indicator', 'update'));

export const respinIndicator = feature({
  play: {
    respinsBegin: ({ respins }: Spin) => update(respins.left),
    respinsRestore: ({ respins }) => update(respins.left),
    // All are done only when the last one has stopped.
    beforeReelsStart: (spin) => grabGoesOn(spin) && set(indicator, spin.respins.left - 1 === 1 ? 'spin' : 'spins'),
    afterReelsStop: (spin) => inGrab(spin) && update(spin.respins.left, spin.respins.left === tries),
  },
});
