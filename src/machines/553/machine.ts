import { coinGrab } from '../../machine/kit/coin-grab.ts';
import { freeSpins } from '../../machine/kit/free-spins.ts';
import { jackpots } from '../../machine/kit/jackpots.ts';
import { captions } from '../../machine/kit/marks.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { expandingWilds } from '../../machine/kit/wild-reels.ts';
import { machine } from '../../machine/machine.ts';
import { at } from '../../machine/phases.ts';
import { money } from '../../machine/steps/money.ts';
import { sound } from '../../machine/steps/sounds.ts';
import { commas } from '../../runtime/words.ts';
import { cashIcons, tiers, tip } from './icons.ts';
import { allRoofs, respinModeOf, roofsIn, startSceneOf } from './roofs.ts';
import { hiddenGlow, lampsOfRoof, rooftopShow } from './show.ts';

const roof = { reels: 5, rows: 3, shape: [0.66, 0.84], independent: true, paysNothing: true } as const;
const names = Object.keys(tiers).toReversed();
/** Neither the spin that leads to respins nor the last of them shows lines. Their win is counted all the same. */
const winWithoutLines = [at('beforeWinLines'), money.count, at('afterWinLines')];

/** Somebody plays on a roof at night. Coins fly up there, to one roof or to two. */
export const m553 = machine(553, {
  fields: [{ reels: 5, rows: 3 }, roof, roof],
  plays: [({ kind }, spin) => (kind === 'respin' && spin && respinModeOf(spin) ? roofsIn(respinModeOf(spin)) : undefined)],
  anticipation: [],
  sounds: { expandingWild: '553/solo' },
  marks: { tips: captions({ icons: [tip] }) },
  flow: {
    STOP_TO_BEGIN_RESPINS: [sound.stopSpin, winWithoutLines, at('respinsBegin')],
    STOP_TO_END_RESPINS: [sound.stopSpin, at('respinsEnd'), winWithoutLines],
  },
  features: {
    expandingWilds: expandingWilds({ needsWin: true, sound: 'expandingWild' }),
    rooftopShow,
    hiddenGlow,
    coinGrab: coinGrab({
      icon: cashIcons,
      needs: 6,
      field: allRoofs,
      blank: -1,
      jackpots: tiers,
      start: (spin) => startSceneOf(respinModeOf(spin)),
      end: 'slot/popups/freespins/win/MoneyCaseWin.object',
      format: (win) => commas(Math.round(win)),
    }),
    lampsOfRoof,
    roofs: {},
    jackpots: jackpots(tiers, {
      key: 'rooftop',
      scene: (tier) => `slot/popups/jackpotWin/rooftop${names.indexOf(tier)}@.object`,
      winFormat: (coins) => commas(Math.round(coins)),
      fallsByLuck: false,
    }),
    freeSpins: freeSpins({ count: 8 }),
    megaWin: megaWin(),
  },
});
