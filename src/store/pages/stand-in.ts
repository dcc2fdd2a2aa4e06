import type { Player } from '../../stand-in/player.ts';
import { pageOf, pageTypeOf } from '../../stand-in/sales.ts';
import { standIn } from '../../stand-in/stand-in.ts';
import { type PagesAnswer, PaymentPageServer } from './server.ts';

/** Offers write the wire's own fields, most of which may be left out. */
function pagesFor(player: Player, ids: readonly number[]): PagesAnswer {
  const pages = ids.flatMap((id) => pageTypeOf(id) ?? []).flatMap((type) => pageOf(player, type) ?? []);
  return { pages: pages.map((page) => ({ pageResolveRequestId: `${player.id}-${player.changes}`, ...page })) } as unknown as PagesAnswer;
}

export const paymentPageStandIn = standIn(PaymentPageServer, {
  byTypes: (player, { pageTypes }) => pagesFor(player, pageTypes),
  byId: (player, { pageId }) => pagesFor(player, [pageId]),
});
