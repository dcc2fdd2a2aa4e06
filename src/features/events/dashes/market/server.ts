import { type Field, flag, int, list, must, type Of, reader, text } from '../../../../runtime/record.ts';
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

/** A plain answer cannot be left out: where there is no market, it has no shelves. */
const MarketIfAny: Field<Market | undefined> = (raw, at) => {
  const market = reader(Market)(raw ?? {}, at);
  return market.shelves.length > 0 ? market : undefined;
};

export const DashMarketServer = server(
  'stage_data:dashes_service_path',
  {
    market: get('market', {}, MarketIfAny),
    // Each thing is sold once, so a lost answer may be asked for again.
    trade: post('market/trade', { id: must(int) }, { market: MarketIfAny, rewards: list(Sku) }, { hasGuid: true }),
  },
  'SIMPLE',
);
