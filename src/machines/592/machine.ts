import { freeSpins } from '../../machine/kit/free-spins.ts';
import { jackpots } from '../../machine/kit/jackpots.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { machine } from '../../machine/machine.ts';
import { fewestLines, lines, wall, withoutUpperFloors } from './floors.ts';
import { heist } from './heist.ts';

/** A vault whose floors open from below, the more is stolen. */
export const m592 = machine(592, {
  fields: [{ reels: 5, rows: lines, minRows: fewestLines }],
  lines: 'ways',
  converters: [withoutUpperFloors],
  panel: { messages: [0, 1, 2].map((i) => `machine_heist_message_${i}`), messageMs: 12_000 },
  features: {
    floors: { takes: [wall] },
    heist,
    jackpots: jackpots(),
    freeSpins: freeSpins({ count: 8 }),
    megaWin: megaWin(),
  },
});
