import { inventoryOf } from '../../../stand-in/inventory.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { FeatureBoosterServer } from './server.ts';

/** A feature's boosters are the items of the inventory whose sort is the feature's key. */
export const featureBoosterStandIn = standIn(FeatureBoosterServer, {
  userState: (player, { featureKey }) => ({
    boosters: Object.entries(inventoryOf(player)).flatMap(([key, amount]) => {
      const [skuId = '', sort] = key.split('/');
      return sort === featureKey ? { skuId, amount } : [];
    }),
  }),
});
