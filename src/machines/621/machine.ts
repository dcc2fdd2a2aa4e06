import { own } from '../../machine/answer.ts';
import { coinGrab } from '../../machine/kit/coin-grab.ts';
import { freeSpins } from '../../machine/kit/free-spins.ts';
import { twinkle } from '../../machine/kit/icons.ts';
import { jackpots, usualTiers } from '../../machine/kit/jackpots.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { precog } from '../../machine/kit/precog.ts';
import { stickyWilds } from '../../machine/kit/sticky-wilds.ts';
import { jackpotIcons } from '../../machine/kit/stops.ts';
import { machine } from '../../machine/machine.ts';
import { picturesByKind } from '../../machine/symbols.ts';
import { int } from '../../runtime/record.ts';
import { collectibleCoins } from './collectible-coins.ts';
import { counting, fsCounterPopupPath, scattersNeeded } from './counting.ts';

const [scatter, coin] = [1, 12];
export const [regularFreeSpins, albumFreeSpins] = [0, 1];
export const stickyWildPopupPath = 'slot/popups/freespins/stickyWild.object';
const jackpotCoins = { mini: 21, minor: 22, major: 23, grand: 24 } as const;
const withJackpots = jackpotIcons(jackpotCoins);
const rows = 4;

/** So many wilds stand on the reels when free spins from the album begin. */
const stickyWildsAtStart = own('stickyWildsAtStart', int);

/** Fairies keep a scrapbook. What is in it, the player buys with golden acorns from the reels. */
export const m621 = machine(621, {
  fields: [
    { reels: 5, rows },
    { reels: 5, rows, paysNothing: true },
  ],
  pictures: picturesByKind(jackpotCoins),
  stops: [withJackpots],
  opening: [withJackpots],
  anticipation: [
    {
      icons: [scatter],
      needs: scattersNeeded,
      from: scattersNeeded - 1,
      field: 0,
      possibleIconsAmountPerReels: [rows, rows, rows, rows, rows],
      disabledIn: ['respin'],
    },
  ],
  anticipators: { 0: { dims: true, highlights: [scatter] } },
  panel: { featureBet: ({ freeSpins: { mode } }) => mode === albumFreeSpins },
  popups: { [stickyWildPopupPath]: { fadeCoefficient: 0.6 } },
  features: {
    jackpots: jackpots(usualTiers, { fallsByLuck: false }),
    coinGrab: coinGrab({ icon: coin, field: 1, jackpots: usualTiers }),
    twink: { ...twinkle({ icons: [scatter] }), takes: Object.values(jackpotCoins) },
    counting,
    freeSpins: freeSpins({
      count: 0,
      needs: scattersNeeded,
      modes: [regularFreeSpins, albumFreeSpins],
      start: (mode, spin) => ((spin ? stickyWildsAtStart(spin) > 0 : mode === albumFreeSpins) ? stickyWildPopupPath : fsCounterPopupPath),
      startTexts: (spin) => (stickyWildsAtStart(spin) > 0 ? { txt_wilds: stickyWildsAtStart(spin) } : {}),
    }),
    stickyWilds: stickyWilds(),
    collectibleCoins,
    precog: precog({ bigWinTypes: ['BIG', 'MEGA', 'EPIC'] }),
    megaWin: megaWin(),
  },
});
