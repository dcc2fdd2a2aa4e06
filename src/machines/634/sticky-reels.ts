import { areaOf, own, type Spin } from '../../machine/answer.ts';
import { feature } from '../../machine/machine.ts';
import { add, play, removeAll, set } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { int, list } from '../../runtime/record.ts';
import { par, type Step, wait } from '../../runtime/steps.ts';

export const shaft = 'slot/stickyReels/shaft.object';
const prefix = 'stickyReel_';
const nameOf = (reel: number) => prefix + reel;

/** The reels that the running series has dug out so far. */
const stickyReelsOf = own('stickyReels', list(int));
export const areStickyReelsShown = (spin: Spin): boolean => stickyReelsOf(spin).length > 0;

const put = (spin: Spin, reel: number, state: string): Step<Slot> => [
  add(shaft, { as: nameOf(reel), on: areaOf(spin.reels[reel]!.map((_, line) => ({ reel, line }))) }),
  state === 'dig' ? play(nameOf(reel), state) : set(nameOf(reel), state),
];
const each = (spin: Spin | undefined, state: string) => stickyReelsOf(spin).map((reel) => play(nameOf(reel), state));

/** In free spins some reels are dug out and stay so. A slab covers each while it turns, and lifts when the others stand. */
export const stickyReels = feature({
  play: {
    begin: (spin: Spin) => par(...stickyReelsOf(spin).map((reel) => put(spin, reel, 'dig'))),
    restore: (spin) => [removeAll(prefix), stickyReelsOf(spin).map((reel) => put(spin, reel, 'static'))],
    hide: (_, m) => par(...m.screen.added.filter((name) => name.startsWith(prefix)).map((name) => play(name, 'hide'))),
    dispose: () => removeAll(prefix),
    waitForStickyReelsReveal: (spin) => {
      const known = stickyReelsOf(spin.before);
      const fresh = stickyReelsOf(spin).filter((reel) => !known.includes(reel));
      return (
        spin.was === 'freeSpin' && [
          known.map((reel, i) => [i > 0 && wait(60), play(nameOf(reel), 'reveal')]),
          fresh.map((reel) => put(spin, reel, 'dig')),
        ]
      );
    },
    stopStickyReelEngine: (spin) => spin.was === 'freeSpin' && par(...each(spin.before, 'stop')),
    duringReelsStart: (spin) => spin.next === 'freeSpin' && par(...each(spin, 'cover')),
  },
});
