import { type Grid, type Spin } from '../../machine/answer.ts';
import { changes, undoChanges } from '../../machine/kit/wilds.ts';
import type { Feature } from '../../machine/machine.ts';
import type { Slot } from '../../machine/slot.ts';
import { locked } from '../../machine/steps/panel.ts';
import { type Step, when } from '../../runtime/steps.ts';
import { isReplaced, knownIcon } from './icons.ts';

/** Coins and jackpots have higher numbers than this. They may still be above their reel when it stops. */
const nudgingIconThreshold = 15;
const lowest = 12;

/** Puts the icons that the screen knows in place of their copies. One on the top line of a free spin has still to roll in, also where no changes are told. */
export function withKnownIcons(spin: Spin): Partial<Spin> {
  const [field] = spin.playing as [number];
  const rollIn = spin.was === 'freeSpin' && spin.changes.length === 0;
  const rolled = spin.fields[field]!.flatMap((icons, reel) =>
    rollIn && isReplaced(icons[0]!)
      ? icons.map((icon, line) => {
          const fromIcon = knownIcon(icons[line + 1] ?? lowest);
          return { by: 'iconReplacer' as const, position: { field, reel, line }, fromIcon, toIcon: knownIcon(icon) };
        })
      : [],
  );
  const fields = spin.fields.map((reels) => reels.map((icons) => icons.map(knownIcon)));
  return { fields, reels: fields[field]!, changes: [...spin.changes, ...rolled] };
}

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
