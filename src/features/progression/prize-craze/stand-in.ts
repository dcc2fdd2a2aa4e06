/*
 * Plays the server's part of the feature for tests and offline play. Each player has one event per
 * season, with missions that are worked through one after another; counted goals, the unlocking
 * purchase and the claims all change this one record. Prizes leave it through `takePrizes` alone,
 * whether for a claim or for the inbox, which keeps them from being paid twice. After progress or
 * a purchase the player is told the new state, while a claim carries it in its answer.
 */
import { clock } from '../../../runtime/clock.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { usualBet } from '../../../stand-in/economy.ts';
import { isOn, timingOf } from '../../../stand-in/flags.ts';
import { type Goal, goal, isReached, pursues } from '../../../stand-in/goals.ts';
import { coinsAndGems, grant, type Item, item } from '../../../stand-in/inventory.ts';
import { operators, picture } from '../../../stand-in/operators.ts';
import { tell } from '../../../stand-in/people.ts';
import type { Player, ReadOnly } from '../../../stand-in/player.ts';
import { refuse } from '../../../stand-in/refusal.ts';
import { sells, withCoinsAfter } from '../../../stand-in/sales.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { leavesTimeToBuy, type Season, seasonal } from '../../../stand-in/time.ts';
import { holdUncollected } from '../../../store/user-bonuses/stand-in.ts';
import type { ChallengeType } from '../challenge-rules/api.ts';
import type { MissionProgress } from './model.ts';
import { PrizeCrazeServer, PrizeCrazeUpdated } from './server.ts';

/** Coins are counted in bets, so that missions and prizes grow with the player. */
const plan: readonly { counts: ChallengeType; target: number; prize: number; gems?: number }[] = [
  { counts: 'spins', target: 20, prize: 3 },
  { counts: 'wins', target: 15, prize: 5 },
  { counts: 'coinsBet', target: 60, prize: 8, gems: 10 },
  { counts: 'bigWins', target: 1, prize: 12 },
  { counts: 'coinsWon', target: 100, prize: 18, gems: 20 },
  { counts: 'spins', target: 150, prize: 24 },
  { counts: 'wins', target: 70, prize: 30 },
  { counts: 'bigWins', target: 3, prize: 60, gems: 50 },
];
/**
 * The first three places can be claimed without the unlocking purchase.
 */
const freeMissions = 3;
export const nightSkin = 'prize_craze_night';

function freshEvent(player: Player, season: Season) {
  // Read once for the whole plan, so a mission's target doesn't move when the player's usual bet
  // changes later. With a bet of 25,000, the 60 of `coinsBet` become 1,500,000, while 20 spins
  // stay 20.
  const bet = usualBet(player);
  const missions = plan.map(({ counts, target, prize, gems }, place) => ({
    ...goal({ counts, target: counts.startsWith('coins') ? target * bet : target }),
    uniqueId: `${season.id}-${place + 1}`,
    isFree: place < freeMissions,
    rewards: coinsAndGems(player, prize, gems),
    isClaimed: false,
  }));
  // Seasons with an odd id wear the night skin; the others send an empty id and so have no art of
  // their own.
  return { isLocked: true, assetId: season.id % 2 ? nightSkin : '', missions };
}
type Event = ReturnType<typeof freshEvent> & { readonly season: Season };
type Mission = Event['missions'][number];

/** The prizes that are earned and not claimed yet. From now on they are. */
function takePrizes(event: Event, missions = event.missions): Item[] {
  const due = missions.filter((mission) => isReached(mission) && !mission.isClaimed && (mission.isFree || !event.isLocked));
  // The list is complete before anything is marked, so marking doesn't empty it. A second call
  // finds these missions claimed and gives nothing.
  for (const mission of due) mission.isClaimed = true;
  return due.flatMap(({ rewards }) => rewards);
}

/**
 * Goes through `takePrizes`, so a locked prize stays behind even if its mission is completed.
 */
const sendToInbox = (player: Player, event: Event) => holdUncollected(player, takePrizes(event));
export const eventOf = seasonal('prizeCraze', timingOf('prizeCraze'), freshEvent, sendToInbox);

const runningFor = (player: Player): Event | undefined => (isOn(player, 'prizeCraze') ? eventOf(player) : undefined);
/**
 * The first mission not reached yet is the one in progress. Gives `undefined` without an event, or
 * when all are reached.
 */
const missionInProgress = <M extends Goal>(event: { readonly missions: readonly M[] } | undefined) =>
  event?.missions.find((mission) => !isReached(mission));

function progressOf(event: ReadOnly<Event>, mission: ReadOnly<Mission>): MissionProgress {
  // Compares objects and not ids, so the mission passed in must be the event's own and not a copy.
  const open = mission === missionInProgress(event) ? 'IN_PROGRESS' : 'NOT_STARTED';
  // Claimed is asked first, because a claimed mission is a reached one too. With the first claimed
  // and the second reached, the plan reads FINISHED, COMPLETED, IN_PROGRESS, and NOT_STARTED for
  // the rest.
  return {
    uniqueId: mission.uniqueId,
    progress: mission.progress,
    status: mission.isClaimed ? 'FINISHED' : isReached(mission) ? 'COMPLETED' : open,
  };
}
const updateOf = (event: ReadOnly<Event>, missions: readonly ReadOnly<Mission>[] = event.missions) => ({
  eventId: event.season.id,
  isLocked: event.isLocked,
  missions: missions.map((one) => progressOf(event, one)),
});
/** Missions that stay as they are need not be told. */
const tellUpdate = (player: Player, moved?: readonly Mission[]) =>
  tell(player, PrizeCrazeUpdated, updateOf(eventOf.peek(player), moved), { confirm: false });

pursues(
  eventOf,
  (player, event) => {
    // A single goal at most takes counts, so a spin made during the first mission doesn't count
    // for the later ones that want spins too.
    const mission = isOn(player, 'prizeCraze') ? missionInProgress(event(player)) : undefined;
    return mission ? [mission] : [];
  },
  (player, moved) => tellUpdate(player, moved.some(isReached) ? undefined : moved), // a reached one opens the next
);

const unlockOffer = (player: Player) => ({
  cost: 4.99,
  items: [...coinsAndGems(player, 20, 25), item(SkuId.GLIM_CLUB_POINTS, 150), item(SkuId.GLIM_BUCKS, 5)],
});
const keyFor = (player: Player) => {
  const event = runningFor(player);
  // No offer once the event is unlocked, or when too little of the season is left to buy.
  return event?.isLocked && leavesTimeToBuy(event.season) ? [unlockOffer(player)] : [];
};
sells('PRIZE_CRAZE', keyFor, {
  // An event already unlocked means that this payment is a second one, as from another device.
  isTheirs: (player) => !eventOf(player).isLocked,
  asPaid: (player, order) => withCoinsAfter(eventOf(player).season.endsAt, player, order),
  bought(player) {
    const event = eventOf(player);
    // Must come before the inbox is filled, since `takePrizes` passes over what is locked.
    event.isLocked = false;
    // Free prizes sent earlier are marked as claimed, so only those that this payment unlocks are
    // added.
    if (clock.now() >= event.season.endsAt) sendToInbox(player, event); // the payment has come after the end
    tellUpdate(player);
  },
});

operators({
  settings: { PRIZE_CRAZE: { expirationOffsetMinutes: 3 } },
  assets: {
    [nightSkin]: [
      picture('bg_popup', 'PrizeCrazeNight/popup'),
      picture('bg_main_section', 'PrizeCrazeNight/section'),
      picture('bg_mission', 'PrizeCrazeNight/mission'),
    ],
  },
});

/**
 * `refuse` doesn't return, so after `?? hasEnded()` the value is there for certain.
 */
const hasEnded = () => refuse(410, 'This event has ended.');

export const prizeCrazeStandIn = standIn(PrizeCrazeServer, {
  state(player) {
    // With the feature's flag off there is no running event either, and the answer is the same
    // empty one.
    const event = runningFor(player);
    if (!event) return {};
    const missions = event.missions.map((mission) => {
      const { counts: type, target, isFree, rewards } = mission;
      return { ...progressOf(event, mission), type, target, isFree, rewards, description: '' };
    });
    // Sends the time left and not a moment, so the receiver needn't share this clock.
    return { event: { ...updateOf(event), missions, assetId: event.assetId, endsIn: event.season.endsAt - clock.now() } };
  },
  claim(player, { uniqueId }) {
    const event = runningFor(player) ?? hasEnded();
    // Ids begin with the season's id, so a mission of an earlier season isn't found and is
    // answered as ended.
    const mission = event.missions.find((one) => one.uniqueId === uniqueId) ?? hasEnded();
    const rewardResults = grant(player, takePrizes(event, [mission]));
    // Checked after the taking, which marks the mission only if it is reached and free or
    // unlocked. A repeated claim passes with an empty list, while a mission still unclaimed here
    // had nothing to give.
    if (!mission.isClaimed) refuse(409, `Mission ${uniqueId} is not completed, or locked.`);
    return { rewardResults, update: updateOf(event) };
  },
  claimAll(player, { eventId }) {
    const event = runningFor(player) ?? hasEnded();
    // A request that arrives late, in the next season, must not claim that season's prizes.
    if (event.season.id !== eventId) hasEnded();
    return { rewardResults: grant(player, takePrizes(event)), update: updateOf(event) };
  },
});
