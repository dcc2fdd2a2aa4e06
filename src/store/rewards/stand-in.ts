import { hours } from '../../runtime/durations.ts';
import { standIn } from '../../stand-in/stand-in.ts';
import { InventoryServer } from './server.ts';
import { skuOf } from './sku.ts';

export const inventoryStandIn = standIn(InventoryServer, {
  // The sub-SKU of a bet booster ends with its percent.
  decorate: (_, { items }) => ({
    items: items.map(({ skuId, subSkuId }) =>
      skuOf(skuId, { subSkuId, percent: Number(/\d+$/.exec(subSkuId)?.[0] ?? 25), wins: 10, spins: 50, durationMillis: hours(1) }),
    ),
  }),
});
