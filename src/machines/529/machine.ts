import { freeSpins } from '../../machine/kit/free-spins.ts';
import { captions } from '../../machine/kit/marks.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { sprinkled } from '../../machine/kit/strips.ts';
import { wheel } from '../../machine/kit/wheel.ts';
import { machine } from '../../machine/machine.ts';
import { scenario } from '../../machine/scenario.ts';
import { bonusJackpotPopup, cashIn, lockPanelForCash, payCashIcons, plates, popupOf, withConfiguredJackpots } from './cash-icons.ts';
import { anyCash, anyPrize, cashIcons, jackpotIcons, jackpotTiers } from './icons.ts';
import { nudgeReels, nudgingIcons, withKnownIcons } from './nudging-icons.ts';
import { passing } from './strips.ts';

const scatter = 1;

/** Coins and jackpots lie along the road, and in free spins some of them roll in late. */
export const m529 = machine(
  529,
  scenario('scenes', {
    anims: {
      NudgingFeatureAnim: nudgeReels,
      LockBPBAnim: lockPanelForCash,
      FastCashFeatureAnim: payCashIcons,
      BonusJackpotAnim: bonusJackpotPopup,
    },
    triggers: [
      { trigger: 'GetFeatureAnimationAfterReelsStop', animId: 'NudgingFeatureAnim' },
      { trigger: 'GetFeatureAnimationAfterReelsStop', animId: 'LockBPBAnim' },
      { trigger: 'GetFeatureAnimationAfterGeneralWinLines', animId: 'FastCashFeatureAnim' },
      { trigger: 'event_BonusGameJackpotWin', animId: 'BonusJackpotAnim', isWait: false },
    ],
  }),
  {
    fields: [{ reels: 5, rows: 3, lines: 25 }],
    popups: Object.fromEntries(jackpotTiers.map((tier) => [popupOf(tier), { ignoreEsc: true, fadeCoefficient: 0.7 }])),
    icons: { wild: 2, scatter, paying: [3, 4, 5, 6, 7, 8, 9, 10, 11, 12] },
    panel: {
      welcome: 'machine_lines_and_feature',
      // The win box waits for the coins and jackpots.
      total: (spin) => (cashIn(spin).hasAny ? undefined : spin.total),
    },
    converters: [withKnownIcons, withConfiguredJackpots],
    specialIconsWithSound: { 2: 'wild_lands' },
    sounds: { wild_lands: 'scatter-2', icon_56: 'coins', icon_57: 'scatter-3' },
    screenScale: {
      RATIO_3X_2: { wide: 0.77, topPadding: 0.9 },
      RATIO_4X_3: { wide: 0.77, topPadding: 0.9, leftPadding: 0.97 },
      RATIO_5X_3: { wide: 0.77, topPadding: 0.9 },
      RATIO_16X_10: { wide: 0.9 },
    },
    pictures: {
      ...Object.fromEntries(cashIcons.map((icon) => [icon, 'coin'])),
      ...Object.fromEntries(Object.entries(jackpotIcons).map(([icon, tier]) => [icon, `529-jackpot-${tier}`])),
    },
    marks: { cash: captions({ icons: cashIcons }) },
    strips: [sprinkled(anyCash, 8), sprinkled(anyPrize, 13), passing],
    anticipation: [
      {
        icons: [scatter],
        needs: 3,
        from: 2,
        possibleIconsAmountPerReels: [1, 1, 1, 1, 1],
        accelerateMs: 20,
        additionalMs: 1500,
        anticipatorId: 0,
      },
    ],
    anticipators: { 0: { highlights: [scatter] } },
    features: {
      cashIcons: { takes: [anyCash, anyPrize, ...cashIcons, ...Object.keys(jackpotIcons).map(Number)] },
      nudgingIcons,
      plates,
      wheel: wheel({ sectors: [5, 2, { jackpot: 'mini' }, 10, 3, { freeSpins: 5 }, { jackpot: 'minor' }, 2, 8, { jackpot: 'major' }] }),
      freeSpins: freeSpins({ count: 8, start: 'slot/popups/freespins/start.object', lose: 'LoseEndPopupNoButton', passing: ['lose'] }),
      megaWin: megaWin(),
    },
  },
);
