import { areaOf, keyOf } from '../../machine/answer.ts';
import { type Column, fullStacks } from '../../machine/kit/detectors.ts';
import { feature, iconsOf } from '../../machine/machine.ts';
import { add, hold, play, removeAll, set } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { locked } from '../../machine/steps/panel.ts';
import { par, type Step } from '../../runtime/steps.ts';

/** Counts as a wild, and comes in stacks as high as a reel. */
export const wildSubstitute = 12;
export const scene = 'slot/popups/stickyReel/scene.object';

const full = ({ spin, machine }: Slot) => fullStacks(spin, iconsOf(machine).wild, wildSubstitute);
const nameOf = ([top]: Column) => `stickyReel_${keyOf(top!)}`;

const stick =
  (state: 'show' | 'static'): Step<Slot> =>
  (m) => {
    const fresh = full(m).filter((column) => !m.screen.added.includes(nameOf(column)));
    const cover = (column: Column) => [
      add(scene, { as: nameOf(column), on: areaOf(column) }),
      state === 'show' ? play(nameOf(column), state) : set(nameOf(column), state),
    ];
    return fresh.length > 0 && locked(par(...fresh.map(cover)));
  };

/** Reels full of wilds start respins. They stay where they are, and any further one stays too. */
export const stickyReels = feature({
  play: {
    respinsBegin: () => stick('show'),
    respinsRestore: () => stick('static'),
    beforeReelsStart: ({ next }, m) => next === 'respin' && hold(full(m).flat()),
    afterReelsStop: ({ was }) => was === 'respin' && stick('show'),
    endOfRespinsEntered: () => removeAll('stickyReel_'),
  },
});
