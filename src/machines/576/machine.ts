import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { playRandomSound } from '../../machine/kit/sounds.ts';
import { waysCounter } from '../../machine/kit/ways-counter.ts';
import { feature, machine } from '../../machine/machine.ts';
import type { Slot } from '../../machine/slot.ts';
import { when } from '../../runtime/steps.ts';
import { collapsing, multiplier } from './collapsing.ts';

const { beforeWinLines: greatWin, ...greatWins } = megaWin(undefined, ({ was, win, total }) => (was === 'respin' ? total : win));

/** Somebody is glad when all has been won. */
const emotion = feature({
  when: ({ next, total }) => next === 'spin' && total > 0,
  play: { afterWinLines: () => playRandomSound('emotion_{0}', 3) },
  brings: { sounds: { emotion_0: 'line-2', emotion_1: 'line-3', emotion_2: 'line-4' } },
});

/** What wins crumbles into the crater. As long as others win in its place, the lava rises, and with it the multiplier. */
export const m576 = machine(576, {
  fields: [{ reels: 5, rows: 4 }],
  lines: 'ways',
  panel: { welcome: 'machine_ways_to_win' },
  features: {
    countedWays: waysCounter(),
    collapsing,
    multiplier,
    freeSpins: freeSpins(),
    // A great win is told when nothing crumbles any more.
    megaWin: { ...greatWins, beforeWinLines: when(({ spin }: Slot) => spin.next !== 'respin', greatWin) },
    emotion,
  },
});
