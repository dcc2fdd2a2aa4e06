import { par, type Step, wait } from '../../runtime/steps.ts';
import { cells, keyOf } from '../../machine/answer.ts';
import { feature } from '../../machine/machine.ts';
import { flight, play } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';

/** One jackpot for each field, in their order. */
export const tiers = { mini: 15, minor: 50, major: 150, grand: 1000 } as const;
export const coinScene = 'slot/flyicon/scene.object';

/** Each wild throws a coin into the jackpot of its field. Where the plates don't count, they show at once what came in. */
export const flyingCoins = (wild: number, updateText: Step<Slot>) =>
  feature({
    model: (spin) => cells(spin, wild),
    play: {
      afterReelsStop: (found, { spin }) => {
        const flights = found.map((cell, i) => {
          const to = `jackpot_${Object.keys(tiers)[cell.field]}`;
          return [wait(110 * i), flight(coinScene, { from: keyOf(cell), to, ms: 620, bow: 0.25, during: 'turn' }), play(to, 'fed')];
        });
        const counts = spin.was === 'spin' && !spin.lines.length;
        return found.length > 0 && [par(...flights), !counts && !spin.jackpots.length && updateText];
      },
    },
  });
