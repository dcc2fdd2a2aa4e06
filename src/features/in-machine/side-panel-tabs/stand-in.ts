import { personalOffer, raisedCoins } from '../../../offers/personal-offers/stand-in.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { item } from '../../../stand-in/inventory.ts';
import { operators } from '../../../stand-in/operators.ts';
import type { Player } from '../../../stand-in/player.ts';
import { raised } from '../../../stand-in/sales.ts';
import { days, hours } from '../../../stand-in/time.ts';

/** Made when a player looks at the deals. */
export const deal = { triggers: ['OPEN_MSP_DEALS_TAB'], suits: ({ level }: Player) => level >= 5, offerPriority: 1 };

// Two for one price: coins or gems.
const mirrored = { ...deal, offerTypeId: 'MIRRORED_OFFERS', lastsMs: days(1), againAfterMs: days(2), maxPurchaseCount: 1 };
personalOffer({
  ...mirrored,
  templateId: 'mirroredCoins',
  pageType: 'MIRRORED_COINS_OFFER',
  options: (player) => [{ cost: 4.99, items: [raisedCoins(player, 5, 2.5)] }],
});
personalOffer({
  ...mirrored,
  templateId: 'mirroredGems',
  pageType: 'MIRRORED_GEMS_OFFER',
  options: () => [{ cost: 4.99, items: [raised(item(SkuId.GEMS, 260), 'DISCOUNT', 1.5)] }],
});
personalOffer({
  ...deal,
  offerTypeId: 'SEASONAL_OFFER',
  templateId: 'seasonal',
  pageType: 'SEASONAL_DEAL',
  lastsMs: days(5),
  againAfterMs: days(14),
  options: (player) => [{ cost: 19.99, items: [raisedCoins(player, 20, 2), item(SkuId.GEMS, 150)] }],
});
personalOffer({
  ...deal,
  offerTypeId: 'LIMITED_STOCK_OFFER',
  templateId: 'limitedStock',
  pageType: 'LIMITED_STOCK_DEAL',
  lastsMs: hours(8),
  againAfterMs: days(3),
  maxPurchaseCount: 24,
  isGrouped: true,
  othersBuy: true,
  options: (player) => [{ cost: 1.99, items: [raisedCoins(player, 2, 2), item(SkuId.GEMS, 40), item(SkuId.GLIM_CLUB_POINTS, 60)] }],
});
/** For who goes from machine to machine. */
personalOffer({
  ...deal,
  templateId: 'traveller',
  triggers: ['ENTER_SLOT_FROM_LEFT_PANEL'],
  pageType: 'TRAVELLER_DEAL',
  lastsMs: hours(2),
  againAfterMs: days(2),
  maxPurchaseCount: 1,
  options: (player) => [{ cost: 2.99, items: [raisedCoins(player, 3, 2)] }],
});

operators({
  on: ['gb20PanelOffersTab', 'gb20DealsTabDailyBonus'],
  settings: { MSP_SETTINGS: { mspSettings: { spinToForceOffersTabNotification: 25 } } },
  assets: {
    msp_feature_info: [{ name: 'feature_info_manifest', kind: 'OBJECT', data: {} }],
    msp_daily_bonus: [{ name: 'gift_icon', kind: 'IMAGE', data: 'ui/gift' }],
  },
  messages: [
    {
      id: 'piggy-deal',
      priority: 1,
      url: 'InApps/piggy',
      title: 'sidePanel_piggy',
      data: { type: 'DEALS_TAB', action: 'OPEN_PIGGY_BANK_V2_ARENA', redDotIndication: true },
    },
  ],
});
