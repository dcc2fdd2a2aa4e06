import { both, cells, inRegularSpin, type Test } from '../../machine/answer.ts';
import { freeSpins } from '../../machine/kit/free-spins.ts';
import { usualTiers } from '../../machine/kit/jackpots.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { precog } from '../../machine/kit/precog.ts';
import { reelsJackpots } from '../../machine/kit/reels-jackpots.ts';
import { machine } from '../../machine/machine.ts';
import { bestWin } from './best-win.ts';
import { repeatWin, repeatWinRecord, scatterIcon, valuesOf } from './repeat-win.ts';

const [wild, scatter, jackpotTriggerIcon] = [0, 1, 13];
const start = 'slot/popups/freespins/start@.object';

const pendingFreeSpin: Test = ({ next }) => next === 'freeSpin';
const many =
  (icon: number): Test =>
  (spin) =>
    cells(spin, icon).length > 2;

/** Every medal that lands in free spins pays the repeat win of the series. Series that are won meanwhile wait with one of their own. */
export const m615 = machine(615, {
  stubs: () => import('./stubs.ts'),
  pictures: { [scatterIcon]: 'medal', [jackpotTriggerIcon]: 'trophy' },
  entries: [repeatWinRecord],
  anticipation: [
    { icons: [scatter], needs: 3 },
    { icons: [jackpotTriggerIcon], needs: 5, from: 4, possibleIconsAmountPerReels: [3, 3, 3, 3, 3], anticipatorId: 1 },
  ],
  anticipators: {
    0: { dims: true, highlights: [scatter] },
    1: { dims: true, highlights: [jackpotTriggerIcon] },
  },
  features: {
    reelsJackpots: reelsJackpots(usualTiers, { icon: jackpotTriggerIcon }),
    freeSpins: freeSpins({
      startAmount: { node: 'repeat_win', caption: 'machine_repeat_win', of: (spin) => valuesOf(spin).at(-1) ?? 0 },
      retrigger: start,
    }),
    medalWin: repeatWin,
    bestWin,
    precog: precog({
      bigWinTypes: ['BIG', 'MEGA', 'EPIC'],
      detectors: [pendingFreeSpin, many(scatter), many(wild)].map((detects) => both(inRegularSpin, detects)),
    }),
    megaWin: megaWin(),
  },
  panel: { messages: ['machine_rink_message_0', 'machine_rink_message_1', 'machine_rink_message_2'] },
});
