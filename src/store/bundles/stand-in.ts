import { bundleOf } from '../../stand-in/inventory.ts';
import { standIn } from '../../stand-in/stand-in.ts';
import { BundlesServer } from './api.ts';

export const bundlesStandIn = standIn(BundlesServer, {
  decorated: (player, { ids }) => ({ bundles: ids.map((id) => ({ id, allSkuUnits: [...(bundleOf(player, id) ?? [])] })) }),
  getBundlesList: (player, { ids }) => ({ bundles: ids.map((id) => ({ id, filteredSkuUnits: bundleOf(player, id) ?? [] })) }),
});
