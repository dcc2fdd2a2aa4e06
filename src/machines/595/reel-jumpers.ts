import { stopsOf } from '../../machine/anticipation.ts';
import { feature } from '../../machine/machine.ts';
import { type FieldEvent, onReels, play } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import type { Step } from '../../runtime/steps.ts';

export const jumperOn = (reel: number): string => `reelJumper_${reel}`;

/** Only those that have made the player wait. */
const jump =
  ({ field, reel }: FieldEvent, state: 'bounce' | 'stop'): Step<Slot> =>
  ({ machine, spin }) =>
    field === 0 && stopsOf(machine, spin, field).slow.includes(reel) && play(jumperOn(reel), state);

/** Each of these reels has somebody who jumps onto it as it turns back, and off as it stands. */
export const reelJumpers = feature({
  play: {
    init: () => [onReels('ReelBouncingEntered', (event) => jump(event, 'bounce')), onReels('ReelStopped', (event) => jump(event, 'stop'))],
  },
});
