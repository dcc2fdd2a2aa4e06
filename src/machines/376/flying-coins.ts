import { cells } from '../../machine/answer.ts';
import { throwCoins } from '../../machine/kit/flying-icons.ts';
import { feature } from '../../machine/machine.ts';
import type { Slot } from '../../machine/slot.ts';
import type { Step } from '../../runtime/steps.ts';

/** One jackpot for each field, in their order. */
export const tiers = { mini: 15, minor: 50, major: 150, grand: 1000 } as const;

/** Each wild throws a coin into the jackpot of its field. Where the plates don't count, they show at once what came in. */
export const flyingCoins = (wild: number, updateText: Step<Slot>) =>
  feature({
    model: (spin) => cells(spin, wild),
    play: {
      afterReelsStop: (found, { spin }) => {
        const counts = spin.was === 'spin' && !spin.lines.length;
        return (
          found.length > 0 && [
            throwCoins(found, ({ field = 0 }) => `jackpot_${Object.keys(tiers)[field]}`),
            !counts && !spin.jackpots.length && updateText,
          ]
        );
      },
    },
  });
