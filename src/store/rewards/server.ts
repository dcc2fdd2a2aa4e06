import { list, must, text } from '../../runtime/record.ts';
import { post, server } from '../../runtime/server.ts';
import { Sku } from './sku.ts';

export const InventoryServer = server('stage_data:inventory_service_path', {
  /** Items with all their data, for those of which a reward names only the ids. */
  decorate: post(
    'items/decorate',
    { kind: must(text), items: list({ skuId: must(text), subSkuId: text }) },
    { items: list(Sku) },
    { isRepeatable: true },
  ),
});
