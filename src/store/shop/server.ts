import { byKey, flag, int, lenient, list, maybe, moment, nameIn, num, type Of, oneOf, text } from '../../runtime/record.ts';
import { get, post, server } from '../../runtime/server.ts';
import { bonusTypes } from '../../runtime/server/kinds.ts';
import { Sku } from '../rewards/sku.ts';
import { TileArt, tileSizes, UserMessage } from '../tiles/tile.ts';

const ContentConfiguration = {
  type: oneOf('UNKNOWN', 'PP_COINS', 'PP_GEMS', 'PP_BOOSTER', 'OFFER', 'IN_APP', 'STORE_BONUS', 'GEMS_STORE_BONUS'),
  /** Which option of the page, or which of the player's offers, from 0. */
  index: int,
  buyButtonMgap: flag,
  message: maybe(UserMessage),
  art: maybe(TileArt),
};
export type ContentConfiguration = Of<typeof ContentConfiguration>;

const GridConfiguration = {
  tabs: list({ tabType: text, tiles: list({ size: oneOf(...tileSizes), isSticky: flag, contents: list(ContentConfiguration) }) }),
  /** By tab. Only "TURNED_ON" shows it; one that is not named is turned on. */
  tabStates: byKey(text),
  /** By template: on which tabs an offer may stand, and how it looks. */
  offers: byKey(lenient({ placements: list(text), art: TileArt })),
  /** About what the player likes to spend. */
  comfortCost: num,
  saleTitle: text,
  benefitBadge: lenient({
    id: text,
    image: text,
    showsCount: int,
    cooldownInSeconds: num,
    badgeMultiplier: num,
    badgeMultiplierText: text,
  }),
};
export type GridConfiguration = Of<typeof GridConfiguration>;

const bonusTypeId = nameIn(bonusTypes);
const RegularBonus = { bonusTypeId, nextBonusDate: moment, skuUnits: list(Sku) };
export type RegularBonus = Of<typeof RegularBonus>;

export const StoreServer = server('stage_data:glim_store_service_path', {
  grid: get('grid', {}, maybe(GridConfiguration)),
  bonuses: get('bonuses', {}, { bonuses: list(RegularBonus) }),
  collectBonus: post('bonuses/collect', { bonusTypeId }, { rewards: list(Sku), bonuses: maybe(list(RegularBonus)) }, { hasGuid: true }),
});
