import { SkuId } from '../../runtime/server/kinds.ts';
import { item } from '../../stand-in/inventory.ts';
import type { Player } from '../../stand-in/player.ts';
import { type Offer, raised, sells } from '../../stand-in/sales.ts';
import { days, hours } from '../../stand-in/time.ts';
import { coinsBoughtFor } from '../../store/packs/stand-in.ts';
import { personalOffer, raisedCoins } from '../personal-offers/stand-in.ts';

const coins = (player: Player, dollars: number) => item(SkuId.COINS, Math.round(coinsBoughtFor(player, dollars)));
const gems = (amount: number) => item(SkuId.GEMS, amount);
const free = (...items: Offer['items']): Offer => ({ cost: 0, currency: 'FREE', items });

/** Gifts lead from one deal to the next, and to the grand prize. */
export const railway = (player: Player): readonly Offer[] => [
  free(coins(player, 0.2)),
  { cost: 1.99, items: [raisedCoins(player, 2, 1.5), gems(10)] },
  free(gems(10)),
  free(coins(player, 0.5)),
  { cost: 2.99, items: [raisedCoins(player, 3, 2), gems(25)] },
  free(gems(20)),
  free(coins(player, 1)),
  { cost: 4.99, items: [raisedCoins(player, 5, 2), gems(60)] },
  free(coins(player, 12), gems(100)),
];

personalOffer({
  templateId: 'rolling',
  pageType: 'ROLLING_OFFER',
  offerTypeId: 'ROLLING_OFFER',
  isRolling: true,
  triggers: ['SPECIAL_BONUS'],
  lastsMs: days(1),
  againAfterMs: days(3),
  suits: ({ level }) => level >= 8,
  isAutoDisplay: true,
  offerPriority: 8,
  maxPurchaseCount: 9,
  options: railway,
});
personalOffer({
  templateId: 'double',
  pageType: 'DOUBLE_OFFER',
  offerTypeId: 'DOUBLE_OFFER',
  triggers: ['RETURN_TO_LOBBY'],
  lastsMs: hours(12),
  againAfterMs: days(4),
  suits: ({ level }) => level >= 10,
  isAutoDisplay: true,
  offerPriority: 4,
  maxPurchaseCount: 1,
  options: (player) => [
    { cost: 4.99, items: [raisedCoins(player, 5, 2), gems(40)] },
    { cost: 9.99, items: [raisedCoins(player, 10, 3), gems(120), item(SkuId.GLIM_CLUB_POINTS, 100)] },
  ],
});
personalOffer({
  templateId: 'decoy',
  pageType: 'DECOY_OFFER',
  offerTypeId: 'DECOY_OFFER',
  triggers: ['SPECIAL_BONUS'],
  lastsMs: hours(12),
  againAfterMs: days(6),
  suits: ({ level }) => level >= 15,
  isAutoDisplay: true,
  offerPriority: 3,
  maxPurchaseCount: 1,
  options: (player) => [
    { cost: 1.99, items: [raisedCoins(player, 2, 1.5)] },
    { cost: 12.99, items: [raisedCoins(player, 13, 1.75)] },
    { cost: 14.99, items: [raisedCoins(player, 15, 2.5), gems(150)] },
  ],
});

/** For a player who taps on gems that they don't have. */
sells('SECOND_CURRENCY_OFFER', [
  { cost: 1.99, items: [raised(gems(80), 'DISCOUNT', 1.25)] },
  { cost: 4.99, items: [raised(gems(220), 'DISCOUNT', 1.5)] },
  { cost: 9.99, items: [raised(gems(480), 'DISCOUNT', 2), item(SkuId.GLIM_CLUB_POINTS, 50)] },
]);
