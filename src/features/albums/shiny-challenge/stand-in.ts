/** The server's side: every shiny card that comes counts once, and so many of them pay. */

import { clock } from '../../../runtime/clock.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { hears } from '../../../stand-in/events.ts';
import { type Item, item } from '../../../stand-in/inventory.ts';
import { keeps, type Player } from '../../../stand-in/player.ts';
import { refuse } from '../../../stand-in/refusal.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { holdBonus } from '../../../store/user-bonuses/stand-in.ts';
import { albumsWith, ShinyGiven, stakeOf } from '../glim-cards/collection.stand-in.ts';
import { currentAlbum, seasonEnd } from '../glim-cards/seasons.stand-in.ts';
import { ShinyChallengeServer } from './server.ts';

const requiredCount = 20;
const milestones: readonly { readonly points: number; readonly rewards: (player: Player, albumId: number) => readonly Item[] }[] = [
  { points: 3, rewards: (player, albumId) => [item(SkuId.COINS, stakeOf(player, albumId) * 2)] },
  { points: 8, rewards: () => [item(SkuId.CARD_PACK, { amount: 1, rareness: 3 })] },
  { points: 14, rewards: (player, albumId) => [item(SkuId.COINS, stakeOf(player, albumId) * 10)] },
  { points: requiredCount, rewards: (player, albumId) => [item(SkuId.COINS, stakeOf(player, albumId) * 30), item(SkuId.GEMS, 200)] },
];

/** By album, in the order in which they came. */
export const shinyCardsOf = keeps('shinyChallenge', (): Record<number, number[]> => ({}));
hears(ShinyGiven, (player, { albumId, cardId }) => {
  const found = (shinyCardsOf(player)[albumId] ??= []);
  if (found.includes(cardId)) return;
  found.push(cardId);
  const reached = milestones.find(({ points }) => points === found.length);
  if (reached) holdBonus(player, 'COLLECTIBLES_SHINY', reached.rewards(player, albumId), { shinyAlbumId: albumId });
});

export const shinyChallengeStandIn = standIn(ShinyChallengeServer, {
  state(player, { albumId }) {
    if (!albumsWith(player).includes(albumId)) refuse(404, `Album ${albumId} has no shiny challenge.`);
    const found = shinyCardsOf(player)[albumId] ?? [];
    return {
      shinyAlbumId: albumId,
      requiredCount,
      cards: found.map((cardId) => ({ cardId })),
      points: found.length,
      milestones: milestones.map(({ points, rewards }) => ({
        points,
        assetId: '',
        rewards: rewards(player, albumId).map(({ skuId, skuData }) => ({ skuId, skuData: { packageId: '', amount: skuData.amount ?? 1 } })),
      })),
      ...(albumId === currentAlbum() && { finishTime: seasonEnd() - clock.now() }),
    };
  },
});
