import { flyIconScene } from '../../machine/kit/flying-icons.ts';
import { meter } from '../../machine/kit/meter.ts';
import { feature } from '../../machine/machine.ts';
import { progressive } from '../../machine/progressive.ts';
import { add, flight, play, remove } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { par, type Step, wait } from '../../runtime/steps.ts';

export const cherry = 12;
export const glowScene = 'slot/flyicon/glow.object';
const channel = 'fly';
export const cakeId = 0;

/** Each icon glows, and a copy of it flies off and grows on its way. */
const glowAndFly = (cells: readonly string[], to: string): Step<Slot> =>
  par(
    ...cells.map((from, i) => {
      const as = `glow_${from}`;
      return [
        wait(120 * i),
        add(glowScene, { as, on: from }),
        play(as, 'glow'),
        par([play(as, 'fade'), remove(as)], flight(flyIconScene, { from, to, ms: 620, bow: 0.25, during: 'scale' })),
      ];
    }),
  );

/** Cherries fill the cake. It moves beside the flow. */
export const cake = meter({
  name: 'cake',
  perBet: true,
  source: cakeId,
  icons: [cherry],
  during: ['spin', 'freeSpin'],
  prizes: { 15: { bets: 4 }, 30: { freeSpins: 6 } },
  reach: glowAndFly,
  needsTelling: true,
  moveMs: 400,
  channel,
});

/** Regular spins wait for it. A series goes on meanwhile, unless the cake is finished. */
export const waitForCake = feature({
  play: {
    beforeWinLines: (spin, { channels }) =>
      (spin.next !== 'freeSpin' || progressive(spin, cakeId).isJustFinished) && channels.finished(channel),
  },
});
