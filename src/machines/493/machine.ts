import { freeSpins } from '../../machine/kit/free-spins.ts';
import { jackpots, usualTiers } from '../../machine/kit/jackpots.ts';
import { captions } from '../../machine/kit/marks.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { progressBar } from '../../machine/kit/progress-bar.ts';
import { repeatWin } from '../../machine/kit/repeat-win.ts';
import { machine } from '../../machine/machine.ts';
import { isSuperCoinGrab } from './answers.ts';
import { cashRespins, respinIndicator, startPopups } from './coin-grab.ts';
import { flyToPin, voiceover } from './fly-coins.ts';
import { campfire, coin, compass, independentReels, jackpotIcons } from './icons.ts';
import { mapBonus, mapKey } from './map-bonus.ts';

const repeatWinProgressive = 1;

/** Compasses lead the player along a trail in the mountains, from signpost to signpost. */
export const m493 = machine(493, {
  progressives: [0, 1],
  fields: [
    { reels: 5, rows: 3 },
    { reels: 5, rows: 3, independent: true, paysNothing: true },
  ],
  plays: [({ kind }) => (kind === 'respin' ? [independentReels] : undefined)],
  restsOn: (spin) => (isSuperCoinGrab(spin) ? [independentReels] : undefined),
  pictures: {
    [coin]: 'coin',
    ...Object.fromEntries(Object.entries(jackpotIcons).map(([icon, tier]) => [icon, `${tier}-coin`])),
    [compass]: 'compass',
    [campfire]: 'campfire',
  },
  marks: { worth: captions({ icons: [coin] }) },
  features: {
    startPopups,
    coinGrab: cashRespins,
    respinIndicator,
    voiceover,
    hike: progressBar({
      name: 'hike',
      icon: compass,
      size: 20,
      prize: { deal: 'signpost' },
      map: mapKey,
      segment: 'PROGRESSIVE_FEATURE_493',
      reach: flyToPin,
    }),
    mapBonus,
    jackpots: jackpots(usualTiers, { fallsByLuck: false, key: 'summit' }),
    freeSpins: freeSpins({ count: 8 }),
    repeatWin: repeatWin({ icon: campfire, source: repeatWinProgressive }),
    megaWin: megaWin(),
  },
});
