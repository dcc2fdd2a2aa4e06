import { type Cell, cells, keyOf } from '../../machine/answer.ts';
import { iconIn } from '../../machine/kit/detectors.ts';
import { add, play, remove, removeAll, set } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { type Step, when } from '../../runtime/steps.ts';
import { wildIcons } from './icons.ts';

export const scene = 'slot/popups/wildBlink/scene.object';
export const holder = 'holder_respin_bonus';

const nodeAt = ({ reel, line }: Cell) => `wild_blink_reel_${reel}_line_${line}`;
/** A game in between doesn't make it another spin. */
const wasFreeSpin = ({ spin: { was, freeSpins } }: Slot) =>
  was === 'freeSpin' || (was === 'bonus' && freeSpins.total > 0 && !freeSpins.first);

/** One after the other steps out of its reel and takes a bow. */
export const blinkWilds: Step<Slot> = when(wasFreeSpin, ({ spin }) =>
  cells(spin, ...wildIcons).map((cell) => {
    const icon = `${nodeAt(cell)}.icon_${iconIn(spin, cell)}`;
    return [
      add(scene, { as: nodeAt(cell), on: keyOf(cell), holder }),
      play(icon, 'static'),
      set(keyOf(cell), 'hidden'),
      play(icon, 'show'),
      set(keyOf(cell), 'visible'),
      play(icon, 'default'),
      remove(nodeAt(cell)),
    ];
  }),
);

/** The reels must not start with symbols missing. */
export const clearWilds: Step<Slot> = when(wasFreeSpin, ({ spin }) => [
  cells(spin, ...wildIcons).map((cell) => set(keyOf(cell), 'visible')),
  removeAll('wild_blink_'),
]);
