/** The server's side: full albums begin anew, and spare copies are bought back by their stars. */

import { clock } from '../../../runtime/clock.ts';
import { sum } from '../../../runtime/numbers.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { grant, item } from '../../../stand-in/inventory.ts';
import { operators } from '../../../stand-in/operators.ts';
import type { Player } from '../../../stand-in/player.ts';
import { refuse } from '../../../stand-in/refusal.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { roundsLeft, spareCopies, stakeOf, startRound, takeCopies } from '../glim-cards/collection.stand-in.ts';
import { currentAlbum, seasonEnd } from '../glim-cards/seasons.stand-in.ts';
import { RecompletionServer } from './server.ts';

/** So few are kept for friends. */
const fewestSpares = 10;
const coinsPerStar = (player: Player, albumId: number) => Math.round(stakeOf(player, albumId) / 50);
const worth = (player: Player, albumId: number, cards: readonly { readonly rareness: number; readonly count: number }[]) =>
  coinsPerStar(player, albumId) * sum(cards.map(({ rareness, count }) => rareness * count));
const copiesIn = (cards: readonly { readonly count: number }[]) => sum(cards.map(({ count }) => count));

export const recompletionStandIn = standIn(RecompletionServer, {
  offer(player, { albumId }) {
    const { isFull, next } = roundsLeft(player, albumId);
    const spares = spareCopies(player, albumId);
    return {
      isAvailable: isFull && next !== undefined,
      iteration: next ?? 0,
      spares: copiesIn(spares),
      coins: worth(player, albumId, spares),
    };
  },
  restart(player, { albumId }) {
    const { isFull, next } = roundsLeft(player, albumId);
    if (!isFull || next === undefined) refuse(409, `Album ${albumId} can't begin anew.`);
    const spares = spareCopies(player, albumId);
    const rewards = spares.length > 0 ? grant(player, [item(SkuId.COINS, worth(player, albumId, spares))]) : [];
    takeCopies(player, albumId, spares);
    return { iteration: startRound(player, albumId), rewards };
  },
  duplicates(player) {
    const albumId = currentAlbum();
    const isAvailable = copiesIn(spareCopies(player, albumId)) >= fewestSpares;
    return { isAvailable, endsIn: seasonEnd() - clock.now(), albumId, coinsPerStar: coinsPerStar(player, albumId) };
  },
  convert(player, { albumId, cards }) {
    const taken = takeCopies(player, albumId, cards);
    return { rewards: grant(player, [item(SkuId.COINS, worth(player, albumId, taken))]) };
  },
});

operators({
  on: ['albumRecompletion', 'albumRecompletionV2'],
  messages: [
    (player) =>
      copiesIn(spareCopies(player, currentAlbum())) >= 3 * fewestSpares
        ? {
            id: 'spare-cards-banner',
            priority: 3,
            url: 'album_conversion_banner/spares',
            title: 'conversion_banner_title',
            line: 'conversion_banner_line',
            caption: 'conversion_banner_caption',
            endsAt: seasonEnd() - clock.now(),
            data: { type: 'LOBBY_BANNER', action: 'CONVERT_DUPLICATES' },
          }
        : undefined,
  ],
});
