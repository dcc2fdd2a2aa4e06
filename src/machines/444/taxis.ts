import { meter } from '../../machine/kit/meter.ts';
import { fullOpensMap } from '../../machine/kit/progress-bar.ts';
import { flight } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { par, type Step, wait } from '../../runtime/steps.ts';

/** The icon is somebody who waves for a taxi. */
export const passenger = 3;
export const taxiScene = 'slot/flyicon/taxi.object';
/** Where taxis take their passengers, and for how long they drive. */
export const drive = { flyIconPinCenterId: 'pin_flyIcon_center', flyIconDuration: 900 } as const;

/** A taxi stops at each passenger, turns off and drives them to the rank. */
const driveAll = (cells: readonly string[]): Step<Slot> =>
  par(
    ...cells.map((from, i) => [
      wait(160 * i),
      flight(taxiScene, {
        from,
        to: drive.flyIconPinCenterId,
        ms: drive.flyIconDuration,
        bow: 0.3,
        before: 'stop',
        during: 'drive',
        after: 'arrive',
      }),
    ]),
  );

/** Passengers from all spins fill the rank, which pays its drivers twice. A full one opens the map of the city. */
export const rank = meter({
  name: 'rank',
  perBet: true,
  icons: [passenger],
  during: ['spin', 'freeSpin'],
  prizes: { 20: { bets: 5 }, 40: { bets: 3 } },
  ...fullOpensMap(),
  reach: driveAll,
});
