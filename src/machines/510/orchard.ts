import { areaOf, cells, keyOf, type Spin } from '../../machine/answer.ts';
import { fullStacks } from '../../machine/kit/detectors.ts';
import { feature } from '../../machine/machine.ts';
import { add, hold, play, removeAll, set } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { cheer } from '../../machine/steps/win-lines.ts';
import { par, type Step } from '../../runtime/steps.ts';

/** A basket of apples, which is wild. */
export const wildIconReplacement = 12;
export const wildCoversPath = 'slot/popups/wildCover/scene.object';

/** Reels with nothing but baskets. */
const covered = (spin: Spin) => fullStacks(spin, wildIconReplacement);

const cover =
  (spin: Spin, state: 'show' | 'static'): Step<Slot> =>
  (m) =>
    par(
      ...covered(spin).map((column) => {
        const as = `wildCover_${keyOf(column[0]!)}`;
        return (
          !m.screen.added.includes(as) && [
            add(wildCoversPath, { as, on: areaOf(column) }),
            state === 'show' ? play(as, state) : set(as, state),
          ]
        );
      }),
    );

/** A tree stands on each reel that is full of baskets, together with the win lines. While respins go on, it stays with its reel. */
export const wildCovers = feature({
  play: {
    init: (spin) => spin.next === 'respin' && cover(spin, 'static'),
    duringWinLines: (spin) => cover(spin, 'show'),
    respinsBegin: (spin) => cheer(cells(spin, wildIconReplacement).map(keyOf)),
    beforeReelsStart: (spin) => (spin.next === 'respin' ? hold(covered(spin).flat(), spin.playing[0]) : removeAll('wildCover_')),
  },
  takes: [wildIconReplacement],
  brings: { wildIcons: [wildIconReplacement], pictures: { [wildIconReplacement]: '510-basket' } },
});
