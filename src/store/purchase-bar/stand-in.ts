/*
 * Plays the server's part for the purchase bar: a fourteen-day track of prizes that purchases fill
 * with points.
 */
import { SkuId } from '../../runtime/server/kinds.ts';
import { Bought, hears } from '../../stand-in/events.ts';
import { item } from '../../stand-in/inventory.ts';
import { pass } from '../dash-points/stand-in.ts';
import { purchasePass } from './server.ts';

const pointsPerDollar = 10;

const purchases = pass({
  feature: purchasePass,
  timing: { days: 14 },
  assetId: 'purchase_bar',
  track: [
    { points: 250, items: [item(SkuId.GEMS, 50)] },
    { points: 600, items: [item(SkuId.COINS, 5_000_000)] },
    { points: 1200, items: [item(SkuId.GEMS, 300)] },
    { points: 2500, items: [item(SkuId.COINS, 40_000_000)] },
  ],
  isOn: () => true,
});

// Only payments in money count. A cost of 99.99 gives 999.9, rounded to 1000 points.
hears(Bought, (player, { cost, currency }) => {
  if (currency === 'MONEY') purchases.addPoints(player, Math.round(cost * pointsPerDollar));
});
