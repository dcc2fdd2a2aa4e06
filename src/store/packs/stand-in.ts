import { rankMultiplier } from '../../features/progression/ranks/stand-in.ts';
import { clubShare } from '../../features/social/club/stand-in.ts';
import { loyaltyShare } from '../../offers/loyalty/stand-in.ts';
import { clock } from '../../runtime/clock.ts';
import { currencies, SkuId } from '../../runtime/server/kinds.ts';
import { coinsFor, gemsPerDollar } from '../../stand-in/economy.ts';
import { item } from '../../stand-in/inventory.ts';
import type { Player } from '../../stand-in/player.ts';
import { raised, sells } from '../../stand-in/sales.ts';
import { days } from '../../stand-in/time.ts';
import { useCoupons, withCoupons } from '../coupons/stand-in.ts';

/** Dollars, and how much more than in the smallest pack each of them buys. */
const packs = [[1.99, 1], [4.99, 1.1], [9.99, 1.25], [19.99, 1.5], [49.99, 1.75], [99.99, 2]] as const; // prettier-ignore

/** Two days of every three, for those who have played a while. */
export const sale = { fromLevel: 10, multiplier: 1.2 };
export function saleEnd({ level }: Player): number | undefined {
  const intoRound = clock.now() % days(3);
  return level >= sale.fromLevel && intoRound >= days(1) ? clock.now() - intoRound + days(3) : undefined;
}

function pack(skuId: string, cost: number, more: number, unit: number, endDate?: number) {
  const plain = item(skuId, Math.ceil(cost) * unit);
  const larger = more > 1 ? raised(plain, 'DISCOUNT', more) : plain;
  return endDate ? raised(larger, 'DISCOUNT', sale.multiplier, { endDate }) : larger;
}
const extrasOf = (cost: number) =>
  [cost > 9 && item(SkuId.GEMS, Math.ceil(cost) * 2), cost > 40 && item(SkuId.GLIM_CLUB_POINTS, Math.ceil(cost) * 10)].flatMap(
    (extra) => extra || [],
  );

const coinsPerDollar = (player: Player) =>
  Math.round(
    coinsFor(player, 1) * rankMultiplier(player, 'PURCHASE') * (1 + clubShare(player, 'PURCHASE')) * (1 + loyaltyShare(player, 'PURCHASE')),
  );

/** What so many dollars buy this player outside of sales. Deals raise it, so that nobody gets more without them. */
export const coinsBoughtFor = (player: Player, dollars: number): number => dollars * coinsPerDollar(player);

const coinPack = (player: Player, cost: number, more: number) => pack(SkuId.COINS, cost, more, coinsPerDollar(player), saleEnd(player));
/** What the store gives for one of its prices now. */
export function coinsInStore(player: Player, price: (typeof packs)[number][0]): number {
  const [cost, more] = packs.find(([one]) => one === price)!;
  return coinPack(player, cost, more).skuData.amount!;
}

sells(
  'COINS_V2',
  (player) =>
    packs.map(([cost, more]) =>
      withCoupons(player, {
        cost,
        alternativeOptions: [{ currencyId: currencies.GLIM_BUCKS, cost }],
        items: [coinPack(player, cost, more), ...extrasOf(cost)],
      }),
    ),
  { bought: useCoupons },
);
sells(
  'GEMS_V2',
  (player) => packs.map(([cost, more]) => withCoupons(player, { cost, items: [pack(SkuId.GEMS, cost, more, gemsPerDollar)] })),
  { bought: useCoupons },
);

/** They last until they can have brought their price: there are three mega bonuses a day at the most, and a dozen rolls of the dice. */
sells('STORE_BOOSTERS', [
  { cost: 2.99, items: [item(SkuId.MEGA_BONANZA, { durationSec: days(3) / 1000, multiplier: 2 })] },
  { cost: 150, currency: 'GEMS', items: [item(SkuId.PIPVAULT, { durationSec: days(1) / 1000 })] },
]);
