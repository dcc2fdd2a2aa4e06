import { freeSpins } from '../../machine/kit/free-spins.ts';
import { medals } from '../../machine/kit/medals.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { machine } from '../../machine/machine.ts';
import { medalIn, relay, runner } from './relay.ts';

const lane = { reels: 5, rows: 3 } as const;
const inFreeSpins = { ...lane, during: 'freeSpin' } as const;

/** One field in regular spins, and five side by side in free spins, whose coins run for medals. */
export const m425 = machine(425, {
  fields: [{ ...lane, during: 'always' }, inFreeSpins, inFreeSpins, inFreeSpins, inFreeSpins],
  icons: { wild: 2, scatter: 1 },
  pictures: { [runner]: 'runner' },
  features: { relay, medals: medals({ earned: medalIn, beforeWins: true }), freeSpins: freeSpins({ count: 6 }), megaWin: megaWin() },
});
