/** The server's side: stickers are counted for two weeks, and each number of them pays once. */

import { msBefore1970 } from '../../../runtime/clock.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { hears } from '../../../stand-in/events.ts';
import { grant, type Item, item } from '../../../stand-in/inventory.ts';
import { operators } from '../../../stand-in/operators.ts';
import { keeps, type Player } from '../../../stand-in/player.ts';
import { refuse } from '../../../stand-in/refusal.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { seasonal } from '../../../stand-in/time.ts';
import { holdUncollected } from '../../../store/user-bonuses/stand-in.ts';
import { roundsLeft, stakeOf, StickerGiven } from '../glim-cards/collection.stand-in.ts';
import { cardWith, currentAlbum, stickerSetOf } from '../glim-cards/seasons.stand-in.ts';
import { StickersMilestoneServer, StickersServer } from './server.ts';

/**
 * A function, so that each call makes new arrays; shared ones would mix the players' paid
 * milestones.
 */
const fresh = () => ({ points: 0, paid: [] as number[], isLocked: false, onSale: [] as { cardId: number; until: number }[] });
/** Of the last two weeks: what the player has reached then is still theirs. Two weeks later it waits in the inbox. */
const lastOf = keeps('lastGlimStickers', () => ({ ...fresh(), groupId: -1 }));
/**
 * Runs with the season that has ended. What is unpaid from the season before it is held for the
 * player first, and only then is that record overwritten; the other way round those prizes would
 * be lost. Example: when season 5 ends, the rest of season 4 is held and 5 becomes the last one,
 * which can still be collected.
 */
export const stickersOf = seasonal('glimStickers', { days: 14 }, fresh, (player, { season, points, paid, isLocked }) => {
  const last = lastOf(player);
  milestones.forEach(({ stickersRequired, rewards }, id) => {
    // A locked season leaves nothing behind, and neither does a record with 0 points, as the
    // lowest milestone needs 3.
    if (!last.isLocked && last.points >= stickersRequired && !last.paid.includes(id)) holdUncollected(player, rewards(player));
  });
  Object.assign(last, { groupId: season.id, points, paid, isLocked });
});

/**
 * With a stake of 1000 and a rareness of 3 this is 1000 / 10 * 3 = 300 coins.
 */
const bonusOf = (player: Player, cardId: number): Item[] => [
  item(SkuId.COINS, Math.round((stakeOf(player, currentAlbum()) / 10) * cardWith(cardId).rareness)),
];
// The coins are granted here, at once. `received` below only tells the amount and grants nothing.
hears(StickerGiven, (player, { cardId }) => {
  stickersOf(player).points++;
  grant(player, bonusOf(player, cardId));
});

/**
 * The position is the milestone's id, and `paid` keeps these ids, so a new order would change
 * which ones count as paid. With 8 points, ids 0 and 1 are reached. Rewards are functions because
 * some depend on the player's stake.
 */
const milestones: readonly { readonly stickersRequired: number; readonly rewards: (player: Player) => Item[] }[] = [
  { stickersRequired: 3, rewards: (player) => [item(SkuId.COINS, stakeOf(player, currentAlbum()) * 3)] },
  { stickersRequired: 8, rewards: () => [item(SkuId.CARD_PACK, { amount: 1, rareness: 3 })] },
  { stickersRequired: 15, rewards: (player) => [item(SkuId.COINS, stakeOf(player, currentAlbum()) * 12), item(SkuId.GEMS, 40)] },
  { stickersRequired: 30, rewards: () => [item(SkuId.WILD_CARD, { amount: 1, subSkuId: 'any' }), item(SkuId.GEMS, 100)] },
];

/**
 * Finds the running season or the one before it. Older groups are refused, which `hasPrize` on the
 * client takes as no prize.
 */
function groupOf(player: Player, groupId: number) {
  const [now, last] = [stickersOf(player), lastOf(player)];
  return now.season.id === groupId ? now : last.groupId === groupId ? last : refuse(404, `There is no group ${groupId} of milestones now.`);
}

export const stickersStandIn = {
  ...standIn(StickersServer, {
    // The group is the season's id, the same that `progress` and `collect` are asked with later.
    activeSet: (player) => ({
      groupId: stickersOf(player).season.id,
      albumId: currentAlbum(),
      iteration: roundsLeft(player, currentAlbum()).current,
      setId: stickerSetOf(currentAlbum()),
      finishingTimeTicks: stickersOf(player).season.endsAt + msBefore1970,
      emptyCardBg: '',
      offers: stickersOf(player).onSale,
    }),
    received: (player, about) => ({ ...about, rewards: bonusOf(player, about.cardId) }),
  }),
  ...standIn(StickersMilestoneServer, {
    progress(player, { groupId }) {
      const { points, paid, isLocked } = groupOf(player, groupId);
      // `isPaid` is told as true or false, never left out, so the client collects these prizes and
      // doesn't take them as paid by the server itself.
      const all = milestones.map(({ stickersRequired, rewards }, id) => ({
        id,
        stickersRequired,
        rewards: rewards(player),
        isPaid: paid.includes(id),
      }));
      // While locked, just the first milestone is sent. The client then sees a single one with
      // `rewardLocked`, which is its condition for showing the lock.
      return { points, rewardLocked: isLocked, milestones: isLocked ? all.slice(0, 1) : all };
    },
    collect(player, { groupId, milestoneId }) {
      const { points, paid, isLocked } = groupOf(player, groupId);
      const one = milestones[milestoneId] ?? refuse(404, `There is no milestone ${milestoneId}.`);
      const rewards = one.rewards(player);
      // Comes before the check of the points, so a repeated request gets the rewards told again
      // without a second grant.
      if (paid.includes(milestoneId)) return { rewards };
      // With 7 points, id 1 is refused, as it needs 8. Nothing has been marked or granted by then.
      if (isLocked || points < one.stickersRequired) refuse(409, `Milestone ${milestoneId} has not been reached.`);
      paid.push(milestoneId);
      return { rewards: grant(player, rewards) };
    },
  }),
};
operators({ on: ['GlimcardsStickersWidget'] });
