/** Each week the players vote for the deal that opens the next Monday. */

import { isRegular } from '../../features/shared/in-app-messages/stand-in.ts';
import { clock } from '../../runtime/clock.ts';
import { SkuId } from '../../runtime/server/kinds.ts';
import { type Item, item } from '../../stand-in/inventory.ts';
import { operators } from '../../stand-in/operators.ts';
import { shared } from '../../stand-in/people.ts';
import { keeps, type Player } from '../../stand-in/player.ts';
import { refuse } from '../../stand-in/refusal.ts';
import { seeded } from '../../stand-in/residents.ts';
import { standIn } from '../../stand-in/stand-in.ts';
import { days, seasonAt } from '../../stand-in/time.ts';
import { coinsBoughtFor } from '../../store/packs/stand-in.ts';
import { madeAt, personalOffer } from '../personal-offers/stand-in.ts';
import { PromoServer } from './server.ts';

/**
 * What each winner puts into the offer. The keys do more than name the entries: they are the ids
 * of the choices and part of the vote counts' keys, and the names of texts and pictures are built
 * from them, so a new promotion needs those as well.
 */
const promotions: Readonly<Record<string, (player: Player) => readonly Item[]>> = {
  coins: (player) => [item(SkuId.COINS, coinsBoughtFor(player, 20))],
  gems: (player) => [item(SkuId.COINS, coinsBoughtFor(player, 5)), item(SkuId.GEMS, 600)],
  // The duration is in seconds while days() gives milliseconds, hence the division: 604,800 for a
  // week.
  booster: (player) => [
    item(SkuId.COINS, coinsBoughtFor(player, 8)),
    item(SkuId.MEGA_BONANZA, { durationSec: days(7) / 1000, multiplier: 2 }),
  ],
  club: (player) => [item(SkuId.COINS, coinsBoughtFor(player, 8)), item(SkuId.GLIM_CLUB_POINTS, 900)],
  bucks: (player) => [item(SkuId.COINS, coinsBoughtFor(player, 8)), item(SkuId.GLIM_BUCKS, 4)],
};
/**
 * The order matters: it is the order of the choices in the poll, and it settles a tie.
 */
const ids = Object.keys(promotions);
const choicesLimit = 2;
const residentVotes = 40;

const week = (time?: number) => seasonAt({ days: 7 }, time);
/** The players' votes by week and promotion. */
const votes = shared('promoVotes', (): Record<string, number> => ({}));
/** The last two weeks in which they have voted. Who votes again first thing on Monday still gets last week's winner. */
const votedOf = keeps('promoVote', () => ({ week: -1, before: -1 }));

/** The residents vote, too. */
function winnerOf(weekId: number): string {
  // Seeded by the week, so that each call for the same week draws the same resident votes and the
  // winner doesn't change between calls.
  const chance = seeded('promo', weekId);
  // The residents add 0 to 39 votes to each promotion: 3 votes of players and 30 of residents make
  // 33. A promotion without an entry counts as 0.
  const counts = ids.map((id) => (votes()[`${weekId}-${id}`] ?? 0) + chance.next(residentVotes));
  // In a tie indexOf finds the first of the highest, so the earlier promotion wins.
  return ids[counts.indexOf(Math.max(...counts))]!;
}

personalOffer({
  templateId: 'voted',
  pageType: 'VOTED_PROMOTION',
  triggers: ['USER_LOGIN', 'SPECIAL_BONUS'],
  lastsMs: days(1),
  againAfterMs: days(1),
  // In week 52 this needs a vote in week 51, be it the latest or the one before, and no such offer
  // made in week 52 yet.
  suits: (player) => Object.values(votedOf(player)).includes(week().id - 1) && week(madeAt(player, 'voted')).id !== week().id,
  maxPurchaseCount: 1,
  isAutoDisplay: true,
  offerPriority: 4,
  // Counted from the week in which the offer was made, not from today: an offer made late in week
  // 52 keeps the winner of week 51 after week 53 has begun.
  options: (player) => [{ cost: 7.99, items: promotions[winnerOf(week(madeAt(player, 'voted')).id - 1)]!(player) }],
  tile: { ground: 'blue', title: 'offers_title_voted', skin: 'BENEFIT_BOX' },
});

/** Those who know the game. */
const pollFor = (player: Player) => (isRegular(player) ? week() : undefined);

operators({
  messages: [
    (player) =>
      pollFor(player) && votedOf(player).week !== week().id
        ? {
            id: `poll-${week().id}`,
            priority: 2,
            url: 'ChoosePromo/urn',
            title: 'choosePromo_title',
            body: 'choosePromo_invitation',
            caption: 'choosePromo_vote',
            data: { type: 'NEWS_FEED', action: 'CHOOSE_YOUR_PROMO' },
          }
        : undefined,
  ],
});

export const promoStandIn = standIn(PromoServer, {
  poll(player) {
    const season = pollFor(player);
    return {
      poll: season && {
        pollId: String(season.id),
        choicesLimit,
        hasVoted: votedOf(player).week === season.id,
        choices: ids.map((id) => ({ id, title: `choosePromo_${id}`, line: `choosePromo_${id}_line`, picture: `ChoosePromo/${id}` })),
        background: 'ChoosePromo/square',
        endsAt: season.endsAt - clock.now(),
      },
    };
  },
  vote(player, { pollId, choiceIds, isMascotChoice }) {
    const season = pollFor(player);
    // A poll left open past the end of its week still sends the old id and is refused here. The
    // code below relies on refuse not returning.
    if (!season || String(season.id) !== pollId) refuse(410, 'This poll has ended.');
    // The mascot's pick is seeded by player and poll, so a repeated request gets the same one. It
    // is a single promotion, which is why the limit below leaves it out.
    const chosen = isMascotChoice ? [ids[seeded(player.id, pollId).next(ids.length)]!] : choiceIds.filter((id) => ids.includes(id));
    if (!isMascotChoice && new Set(chosen).size !== choicesLimit) refuse(422, `A vote has ${choicesLimit} choices.`);
    // A repeated request succeeds without being counted again, which has to be settled before the
    // week is written below.
    if (votedOf(player).week === season!.id) return {};
    // The old week is read before the assignment: { week: 51, before: 50 } becomes { week: 52,
    // before: 51 }.
    Object.assign(votedOf(player), { week: season!.id, before: votedOf(player).week });
    for (const id of chosen) votes()[`${pollId}-${id}`] = (votes()[`${pollId}-${id}`] ?? 0) + 1;
    return {};
  },
});
