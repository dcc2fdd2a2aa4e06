import { anything, int, list, must, type Of, text } from '../../../runtime/record.ts';
import { get, post, server } from '../../../runtime/server.ts';

const ByoRecord = { skus: list({ id: anything, skuId: anything, type: anything, skuData: anything }), picks: int };
export type ByoRecord = Of<typeof ByoRecord>;

export const ByoServer = server('stage_data:build_your_offer_service_path', {
  /** The player looks at an empty offer meanwhile. */
  items: get('items', { offerId: must(text) }, ByoRecord, { timeoutMs: 10_000 }),
  /** From then on the offer's page sells these. */
  build: post('build', { offerId: must(text), ids: list(text) }, {}, { isRepeatable: true }),
});
