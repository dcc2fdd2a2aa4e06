import { areaOf, cells, inFreeSpin, keyOf, type Spin } from '../../machine/answer.ts';
import { type Column, iconIn } from '../../machine/kit/detectors.ts';
import { cover } from '../../machine/kit/stops.ts';
import { feature } from '../../machine/machine.ts';
import { add, play, playSound, removeAll, set } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { reels } from '../../machine/steps/reels.ts';
import { par, type Step } from '../../runtime/steps.ts';

/** Two rows high. The lower half of a scatter is nothing by itself, so that each counts once. */
export const [tallScatter, tallWild, goldenPin, lowerHalf] = [26, 27, 31, 30];
export const scene = 'slot/popups/StickyWild/scene.object';
const goesOn = ({ next, freeSpins }: Spin) => next === 'freeSpin' && !freeSpins.first;

/** The wilds of the large field, each with its two cells. */
function pinsIn(spin: Spin): Column[] {
  const found = cells({ fields: spin.fields, playing: [1] }, tallWild, goldenPin);
  const pins: Required<(typeof found)[number]>[][] = [];
  for (const cell of found) {
    const last = pins.at(-1);
    const [top] = last ?? [];
    const isLower =
      last?.length === 1 && top!.reel === cell.reel && top!.line + 1 === cell.line && iconIn(spin, top!) === iconIn(spin, cell);
    if (isLower) last!.push(cell);
    else pins.push([cell]);
  }
  return pins;
}
const heldIn = (spin: Spin) => spin.changes.flatMap(({ by, position }) => (by === 'previousStickyIcons' ? position : []));

const stick =
  (pins: readonly Column[], state: 'show' | 'static'): Step<Slot> =>
  ({ spin, screen }) => {
    const fresh = pins.filter(([top]) => !screen.added.includes(`pin_${keyOf(top!)}`));
    const put = (pin: Column) => {
      const as = `pin_${keyOf(pin[0]!)}`;
      return [
        add(scene, { as, on: areaOf(pin) }),
        set(`${as}.kind`, `pin_${iconIn(spin, pin[0]!)}`),
        state === 'show' ? play(as, state) : set(as, state),
      ];
    };
    return fresh.length > 0 && [state === 'show' && playSound('wild_transform'), par(...fresh.map(put))];
  };

/** A pin that lands in a free spin stays until the last one. */
export const stickyPins = feature({
  play: {
    init: (spin) => spin.next === 'freeSpin' && goesOn(spin) && stick(pinsIn(spin), 'static'),
    beforeReelsStart: (spin) => !goesOn(spin) && removeAll('pin_'),
    afterReelsStop: (spin) => inFreeSpin(spin) && [heldIn(spin).length > 0 && reels.show, stick(pinsIn(spin), 'show')],
    freeSpinsEnd: () => removeAll('pin_'),
    idleEntering: () => removeAll('pin_'),
  },
  brings: {
    // Beneath a pin that stays, the reel brings something else: it would seem to land a second time.
    stops: [cover({ over: [tallWild, goldenPin], by: [3, 4, 5, 6], when: inFreeSpin, cells: heldIn })],
    sounds: { wild_transform: 'reel-stop-5' },
  },
});
