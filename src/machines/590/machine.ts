import { buy } from '../../machine/kit/buy.ts';
import { freeSpins } from '../../machine/kit/free-spins.ts';
import { jackpots } from '../../machine/kit/jackpots.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { mirroredReels } from '../../machine/kit/mirrored-reels.ts';
import { machine } from '../../machine/machine.ts';
import { awardMark, awardPictures, coinAwards, jackpotIcons, linesWin, withoutJackpotPays } from './coin-awards.ts';

/** A pond that mirrors its reels. Coins float on it and pay what is written on them. */
export const m590 = machine(
  590,
  {
    lines: 'ways',
    panel: { welcome: 'machine_ways_to_win', linesWin },
    converters: [withoutJackpotPays],
    marks: { coinAwards: awardMark },
    pictures: awardPictures,
    features: {
      mirroredReels: mirroredReels({ counts: { 1: 12, 2: 3, 3: 1 } }), // more twins would win all the time
      coinAwards,
      jackpotIcons: jackpots({ mini: 10, minor: 25, major: 100 }, { fallsByLuck: false, tierIcons: jackpotIcons }),
      freeSpins: freeSpins({ count: 10 }),
      megaWin: megaWin(),
    },
  },
  buy({ name: 'buyFreeSpins', bets: 11, deal: 'freeSpins' }),
);
