import { coinGrab } from '../../machine/kit/coin-grab.ts';
import { jackpots, usualTiers } from '../../machine/kit/jackpots.ts';
import { captions } from '../../machine/kit/marks.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { machine } from '../../machine/machine.ts';
import { bears, fakeStrips, shelves, twinklingBears } from './levels.ts';

/** Fifteen compartments turn one by one. Bears that stay climb from shelf to shelf. */
export const m13626 = machine(13626, {
  fields: [{ reels: 5, rows: 3, independent: true, pace: { spinStopDelay: 60 } }],
  icons: { paying: [2, 6, 9, 10, 11, 12, 13, 14, 15, 16] },
  pictures: { ...Object.fromEntries(bears.map((icon, i) => [icon, `bear-${i + 1}`])), 7: 'teddy-2', 8: 'teddy-3' },
  marks: { worth: captions({ icons: bears }) },
  strips: [fakeStrips],
  features: {
    jackpots: jackpots(usualTiers, { fallsByLuck: false }),
    twinklingBears,
    coinGrab: coinGrab({ icon: bears, jackpots: usualTiers, blank: -1 }),
    shelves,
    megaWin: megaWin(),
  },
});
