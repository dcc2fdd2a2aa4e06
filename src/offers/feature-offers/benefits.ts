/** What the player is shown of a purchase: one row for each kind of item. */

import { Category, logger } from '../../runtime/log.ts';
import { SkuId } from '../../runtime/server/kinds.ts';
import type { Benefit } from '../../store/pages/api.ts';
import { getData } from '../../store/rewards/api.ts';

const log = logger('FeatureOfferBenefits', Category.PAYMENTS);

export interface BenefitIndications {
  coins?: number;
  /** With a discount, also what there was before, and by how many per cent it has risen. */
  gems?: { readonly amount: number; readonly before?: number; readonly percent?: number };
  extraPicks?: number;
  doorsTickets?: number;
  /** Cards and club points share a place. */
  glimCards?: { readonly rareness: number; readonly count: number; readonly totalCount: number } | undefined;
  clubPoints?: number | undefined;
}

const amountOf = ({ isCountable, amount }: Benefit) => (isCountable ? amount : 0);
const extraPicks = (benefit: Benefit) => ({ extraPicks: amountOf(benefit) });
const doorsTickets = (benefit: Benefit) => ({ doorsTickets: amountOf(benefit) });

const customizers: Readonly<Record<string, (benefit: Benefit) => BenefitIndications>> = {
  [SkuId.COINS]: (benefit) => ({ coins: amountOf(benefit) }),
  [SkuId.GEMS]({ isCountable, amount, isDiscountApplied, isAmountUpgraded, amountWithoutDiscount, discountPercentage }) {
    if (!isCountable) return {};
    const raise = isDiscountApplied && isAmountUpgraded && { before: amountWithoutDiscount, percent: discountPercentage };
    return { gems: { amount, ...raise } };
  },
  [SkuId.GLIM_CARDS](benefit) {
    const cards = getData(benefit, 'cards');
    if (!cards?.package) return { glimCards: undefined };
    const { Rareness: rareness, Count: count, TotalCount: totalCount } = cards.package;
    return { glimCards: { rareness, count, totalCount }, clubPoints: undefined };
  },
  [SkuId.GLIM_CLUB_POINTS]: (benefit) => ({ clubPoints: amountOf(benefit) }),
  [SkuId.EXTRA_PICKS]: extraPicks,
  [SkuId.BLAST_PICKS_WITH_GAME_ACTIVATION]: extraPicks,
  [SkuId.DOORS_EXTRA_TICKETS]: doorsTickets,
  [SkuId.DOORS_TICKETS_WITH_GAME_ACTIVATION]: doorsTickets,
};

export function customizeBenefits(benefits: readonly Benefit[]): BenefitIndications {
  let shown: BenefitIndications = {};
  for (const benefit of benefits) {
    const customize = customizers[benefit.skuId];
    if (customize) shown = { ...shown, ...customize(benefit) };
    else {
      const name = Object.entries(SkuId).find(([, id]) => id === benefit.skuId)?.[0] ?? 'UNKNOWN';
      log.warn(`No customizer found for benefit with SKU ${name} (${benefit.skuId})`);
    }
  }
  return shown;
}
