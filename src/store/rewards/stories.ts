import { stories } from '../../stand-in/story.ts';
import { showWinningPopup } from '../winning/api.ts';
import { SkuId, skuOf } from './api.ts';

const prizes = [
  skuOf(SkuId.COINS, 12_500_000),
  skuOf(SkuId.GEMS, 40),
  skuOf(SkuId.GLIM_BUCKS, 3),
  skuOf(SkuId.SHINY_CARD, { topCard: { count: 2 } }),
  skuOf(SkuId.CLAN_POINTS, 200),
  skuOf(SkuId.MEGA_BONANZA, { durationSec: 7200 }),
  skuOf(SkuId.GLIM_CLUB_POINTS, 50),
  skuOf(SkuId.CARD_PACK),
  skuOf(SkuId.MGAP_FREE),
  skuOf(SkuId.GIFR_CARDMGAP),
  skuOf(SkuId.PACHINKO),
];

export default stories(
  { sees: 'okBtn' },
  { manyKinds: { opens: (host) => showWinningPopup(host, { skuLayout: prizes, skuShortDescription: false, hideMainSku: true }) } },
);
