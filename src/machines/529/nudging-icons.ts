import { type Grid, type Spin } from '../../machine/answer.ts';
import { changes, undoChanges } from '../../machine/kit/wilds.ts';
import type { Feature } from '../../machine/machine.ts';
import type { Slot } from '../../machine/slot.ts';
import { locked } from '../../machine/steps/panel.ts';
import { type Step, when } from '../../runtime/steps.ts';

/** Icons above this one may be about to roll in when their reel stops. */
const nudgingIconThreshold = 15;

/** The reels that stop one line too early, with such an icon just above them. */
export const nudgedReels = (spin: Spin): number[] =>
  changes(spin).flatMap(({ position: { reel, line }, toIcon }) => (line === 0 && toIcon > nudgingIconThreshold ? reel : []));

/** In free spins these reels move on by one line. */
export const nudgeReels: Step<Slot> = when(
  ({ spin }: Slot) => spin.was === 'freeSpin' && nudgedReels(spin).length > 0,
  locked(({ spin, screen }) => {
    const [field] = spin.playing as [number];
    const last = spin.reels[0]!.length - 1;
    return screen.collapse(
      field,
      nudgedReels(spin).map((reel) => ({ field, reel, line: last })),
      spin.reels,
    );
  }),
);

export const nudgingIcons: Feature = {
  brings: { stops: [(icons: Grid, spin, field) => (spin.was === 'freeSpin' ? undoChanges(icons, spin, field) : icons)] },
};
