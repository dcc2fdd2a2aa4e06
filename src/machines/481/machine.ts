import { flyCopies } from '../../machine/kit/flying-icons.ts';
import { freeSpins } from '../../machine/kit/free-spins.ts';
import { jackpots } from '../../machine/kit/jackpots.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { meter } from '../../machine/kit/meter.ts';
import { notAbove } from '../../machine/kit/strips.ts';
import { machine } from '../../machine/machine.ts';
import { isHurrying, scatter, trick, trickSounds, wild } from './anticipation.ts';
import { hat } from './hat.ts';
import { modes } from './modes.ts';

export const carrot = 12;

const inOnePlace = { at: { reel: 0, line: 0 } };

/** The more scatters, the more rows and ways the free spins have. A bonus may come in the middle of them. */
export const m481 = machine(481, {
  fields: [{ reels: 5, rows: 3, during: 'spin', ...inOnePlace }, ...modes.map(({ rows }) => ({ reels: 5, rows, ...inOnePlace }))],
  plays: [
    ({ kind, mode }) => {
      const played = modes.findIndex(({ ways }) => ways === mode);
      return kind === 'freeSpin' ? [1 + Math.max(0, played)] : undefined;
    },
  ],
  lines: 'ways',
  icons: { wild, scatter },
  pictures: { [trick]: 'trick', [carrot]: 'carrot' },
  panel: { welcome: 'machine_ways_to_win', payTableBet: 'dynamicPaytableBet' },
  anticipation: [scatter, trick].map((icon) => ({ icons: [icon], needs: 3, when: (spin) => !isHurrying(spin) })),
  aboveResult: notAbove([scatter, wild], (reel, { random }) => 7 + ((reel + random.next(5)) % 5)),
  features: {
    trickSounds,
    carrots: meter({
      name: 'pantry',
      perBet: true,
      icons: [carrot],
      during: ['spin', 'freeSpin'],
      prizes: { 10: { bets: 2 }, 25: { bonus: 'hat' } },
      reach: flyCopies,
    }),
    hat,
    jackpots: jackpots({ minor: 20, major: 100, grand: 1000 }),
    freeSpins: freeSpins({
      count: 8,
      modes: modes.map(({ ways }) => ways),
      modeByScatters: true,
      startTexts: ({ freeSpins: { mode } }) => ({ txt_ways_win: mode }),
    }),
    megaWin: megaWin(),
  },
});
