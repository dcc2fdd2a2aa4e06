import { type Sku, SkuId, skuOf } from '../../../store/rewards/api.ts';

/** The badges that something brings, as an item. */
const getBadgeSku = (points: number): Sku => skuOf(SkuId.CLAN_DASH_BADGES, { amount: points, subSkuId: '' });

/** With the badges before the other items, unless they are there already. */
export const decorateClanDashBadgesSku = (skus: readonly Sku[], points: number | undefined): readonly Sku[] =>
  !points || skus.some(({ skuId }) => skuId === SkuId.CLAN_DASH_BADGES) ? skus : [getBadgeSku(points), ...skus];

export const getUpTo3Skus = (skus: readonly Sku[]): readonly Sku[] => skus.slice(0, 3);

/** Parts of the journey come first. */
export const reorderJourneyFirst = (skus: readonly Sku[]): readonly Sku[] => {
  const isJourney = ({ skuId }: Sku) => skuId === SkuId.JOURNEY;
  return [...skus.filter(isJourney), ...skus.filter((sku) => !isJourney(sku))];
};
