import { flag, int, list, maybe, must, type Of, text } from '../../../../runtime/record.ts';
import { get, post, server } from '../../../../runtime/server.ts';
import { Sku } from '../../../../store/rewards/api.ts';

const Market = {
  /** All milestones of the pass are reached. */
  isOpen: flag,
  /** What further dash points have brought. */
  tokens: int,
  shelves: list({ id: must(int), cost: int, bundleId: text, isSold: flag }),
  /** Its opening is played once for each. */
  animationId: text,
};
export type Market = Of<typeof Market>;

export const DashMarketServer = server('stage_data:dashes_service_path', {
  market: get('market', {}, maybe(Market)),
  // Each thing is sold once, so a lost answer may be asked for again.
  trade: post('market/trade', { id: must(int) }, { market: maybe(Market), rewards: list(Sku) }, { isRepeatable: true, hasGuid: true }),
});
