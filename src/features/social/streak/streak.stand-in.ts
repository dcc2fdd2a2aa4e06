/** The streaks of this server: two people, a gift a day from each, and what that brings. Residents keep theirs as people do. */

import { ArenaRewardCollected, holdArenaReward } from '../../../lobby/arena-rewards/stand-in.ts';
import { clock } from '../../../runtime/clock.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { usualBet } from '../../../stand-in/economy.ts';
import { hears, LoggedIn, TimePassed } from '../../../stand-in/events.ts';
import { isOn } from '../../../stand-in/flags.ts';
import { coinsWorthBets, type Item, item } from '../../../stand-in/inventory.ts';
import { personWith, playerWith, sharedBy, tell } from '../../../stand-in/people.ts';
import { keeps, type Person, type Player } from '../../../stand-in/player.ts';
import { refuse } from '../../../stand-in/refusal.ts';
import { residentWith, seeded } from '../../../stand-in/residents.ts';
import { days, hours, minutes, seasonAt } from '../../../stand-in/time.ts';
import { holdBonus } from '../../../store/user-bonuses/stand-in.ts';
import { partnersOf } from '../matching/stand-in.ts';
import { streakFeatureName } from './api.ts';
import { ArenaUpdate, StreakNotification } from './server.ts';

/**
 * Worked out anew on each call, so a change of day is noticed without any timer.
 */
const today = () => seasonAt({ days: 1 });
const shieldEveryMs = days(7);
const mostShields = 3;

/** What two people share. Days are counted by their ids. */
export const bondOf = sharedBy('social streak', () => ({
  streak: 0,
  /** When both have sent their gift last. */
  lastDay: 0,
  /** By person: the day of their last gift, the last day on which they were reminded, and when they may be. */
  sent: {} as Record<string, number>,
  poked: {} as Record<string, number>,
  sentAt: {} as Record<string, number>,
  shields: 1,
  shieldAt: clock.now(),
  savedOn: 0,
  lostOn: 0,
}));
type Bond = ReturnType<typeof bondOf>;
/**
 * Sorting makes the id the same from either side: 12 and 5 give `5-12` in both orders. The
 * comparison is numeric because the default sort compares as text.
 */
export const idOfBond = (one: number, other: number): string => [one, other].sort((a, b) => a - b).join('-');

const levelOf = keeps('social streak level', () => ({
  level: 1,
  current: 0,
  /** Gifts of the fire that wait. */
  reached: [] as { readonly rewardId: number; readonly level: number; readonly target: number; readonly items: readonly Item[] }[],
  warnedOn: 0,
}));
/**
 * Level 1 needs 4 shared days, level 2 needs 5, and from level 6 on it stays at 9.
 */
const targetOf = (level: number) => Math.min(3 + level, 9);
/**
 * One reward halfway, rounded up, and one at the end. Level 2 has its milestones at 3 and 5.
 */
const milestonesOf = (player: Pick<Player, 'level'>, level: number) => [
  { target: Math.ceil(targetOf(level) / 2), rewards: [item(SkuId.GEMS, 2 + level)] },
  { target: targetOf(level), rewards: [coinsWorthBets(player, 10 + 5 * level)] },
];

/** Another day together, for one of the two. */
function grow(player: Player): void {
  const own = levelOf(player);
  own.current++;
  // Rewards are collected before the level rises, so each is stored with the level in which it was
  // earned. The exact comparison is enough because `current` moves by one at a time.
  for (const { target, rewards } of milestonesOf(player, own.level))
    if (target === own.current) own.reached.push({ rewardId: holdArenaReward(player, rewards), level: own.level, target, items: rewards });
  if (own.current >= targetOf(own.level)) Object.assign(own, { level: own.level + 1, current: 0 });
}
hears(ArenaRewardCollected, (player, { rewardId }) => {
  const own = levelOf(player);
  // Once collected, a reward no longer appears under `restoring` in the state.
  own.reached = own.reached.filter((one) => one.rewardId !== rewardId);
});

const news = (to: number, notificationType: string) => {
  // Residents are played by this server and have nobody to tell.
  if (residentWith(to)) return;
  tell({ id: to }, StreakNotification, { notificationType }, { confirm: false });
  tell({ id: to }, ArenaUpdate, {}, { confirm: false });
};

/** Days that have passed without both gifts take a shield each, or the streak ends. */
function settle(bond: Bond, people: readonly number[]): void {
  const day = today().id;
  const newShields = Math.floor((clock.now() - bond.shieldAt) / shieldEveryMs);
  bond.shields = Math.min(mostShields, bond.shields + newShields);
  // Moves on by whole periods only, so the rest still counts. After 17 days two shields are added
  // and 3 days carry over. Periods beyond the limit of three shields are used up all the same.
  bond.shieldAt += newShields * shieldEveryMs;
  // Today isn't missed yet, since it can still be completed. With the last full day on 10 and
  // today 12, one day is missed.
  const missed = bond.streak > 0 ? day - bond.lastDay - 1 : 0;
  if (missed <= 0) return;
  // All or nothing: with too few shields the streak ends and none are spent.
  const isSaved = bond.shields >= missed;
  // Setting `lastDay` to yesterday keeps a second call today from charging again. A lost streak is
  // 0, which has the same effect.
  if (isSaved) Object.assign(bond, { shields: bond.shields - missed, lastDay: day - 1, savedOn: day });
  else Object.assign(bond, { streak: 0, lostOn: day });
  for (const one of people) news(one, isSaved ? 'SHIELD_USED' : 'STREAK_LOST');
}

function give(from: Readonly<Person>, to: number, bond: Bond, at = clock.now()): void {
  const day = today().id;
  // A second gift on the same day changes nothing, so a repeated request is harmless.
  if (bond.sent[from.id] === day) return;
  bond.sent[from.id] = day;
  bond.sentAt[from.id] = at;
  const isWhole = bond.sent[to] === day;
  // Raised before the coins are worked out, so the gift that completes the day already profits
  // from the longer streak.
  if (isWhole) Object.assign(bond, { streak: bond.streak + 1, lastDay: day });
  const friend = playerWith(to);
  if (friend) {
    // Four bets plus a tenth for each day, up to ten days: a streak of 5 gives 6 bets, and 10 or
    // more give 8.
    const coins = Math.round(4 * usualBet(friend) * (1 + Math.min(bond.streak, 10) / 10));
    const gift = { streakDays: bond.streak, partnerAvatarUrl: from.avatar, partnerName: from.name };
    holdBonus(friend, 'SOCIAL_STREAK_DAILY_GIFT_BONUS', [item(SkuId.COINS, coins)], gift, clock.now() + days(3));
    news(to, 'GIFT_RECEIVED');
  }
  if (!isWhole) return;
  // A completed day advances both sides, each on their own level.
  for (const id of [from.id, to]) {
    const player = playerWith(id);
    if (player) grow(player);
  }
}

/** Most residents think of it by themselves, nearly all answer, and a poke helps at once. */
function residentGives(player: Player, id: number, bond: Bond): void {
  const { id: day, startsAt } = today();
  // Seeded by both people and the day, so every call today draws the same numbers. Fresh chances
  // would let frequent requests push a resident into giving.
  const chance = seeded('social streak', id, player.id, day);
  const [byThemselves, hour] = [chance.chance(0.7), chance.nextDouble() * 18];
  const [answers, minute] = [chance.chance(0.92), 1 + chance.nextDouble() * 4];
  // The moments at which the resident would give; the earliest counts. A poke adds one that has
  // just passed, so it works at once.
  const times = [
    ...(byThemselves ? [startsAt + hours(hour)] : []),
    ...(answers && bond.sent[player.id] === day ? [bond.sentAt[player.id]! + minutes(minute)] : []),
    ...(bond.poked[player.id] === day ? [clock.now() - 1] : []),
  ];
  // With no moments at all `Math.min` returns Infinity, and no gift is given.
  const at = Math.min(...times);
  if (at <= clock.now()) give(residentWith(id)!, player.id, bond, at);
}

function letTimePass(player: Player): readonly { readonly id: number; readonly bond: Bond }[] {
  return partnersOf(player, streakFeatureName).map((id) => {
    const bond = bondOf(idOfBond(player.id, id));
    // Settled before the resident may give. A gift that completes today would move `lastDay`
    // forward and hide the days missed before it.
    settle(bond, [player.id, id]);
    if (residentWith(id)) residentGives(player, id, bond);
    return { id, bond };
  });
}
const warnBeforeMs = hours(3);
for (const event of [LoggedIn, TimePassed])
  hears(event, (player) => {
    if (!isOn(player, 'SocialStreak')) return;
    const bonds = letTimePass(player);
    const { id: day, endsAt } = today();
    const own = levelOf(player);
    const isAtRisk = bonds.some(({ bond }) => bond.streak > 0 && bond.sent[player.id] !== day);
    // Warns in the last three hours of the day only, and once a day for all streaks together.
    if (!isAtRisk || endsAt - clock.now() > warnBeforeMs || own.warnedOn === day) return;
    own.warnedOn = day;
    tell(player, StreakNotification, { notificationType: 'STREAK_ENDS_SOON' }, { confirm: false });
  });

function partner(player: Player, streakId: string): { readonly id: number; readonly bond: Bond } {
  // Searches only the player's own partners, so the id of somebody else's streak is refused. It
  // also brings the bond up to date before a gift or a poke touches it.
  const found = letTimePass(player).find(({ id }) => idOfBond(player.id, id) === streakId);
  return found ?? refuse(404, 'There is no such streak.');
}
export function sendGift(player: Player, streakId: string): void {
  const { id, bond } = partner(player, streakId);
  give({ id: player.id, name: player.name, avatar: player.avatar, level: player.level }, id, bond);
}

/** So long a partner has time before they may be reminded. */
const patienceMs = minutes(2);
export function poke(player: Player, streakId: string): void {
  const { id, bond } = partner(player, streakId);
  const day = today().id;
  // A poke counts once a day, and only after the player's own gift while the partner's is still
  // due.
  if (bond.sent[player.id] !== day || bond.sent[id] === day || bond.poked[player.id] === day) return;
  bond.poked[player.id] = day;
  news(id, 'POKED');
}

export function stateFor(player: Player) {
  const bonds = letTimePass(player);
  const { id: day, endsAt } = today();
  // Read after `letTimePass`, because a resident's gift there can complete a day and raise the
  // level.
  const { level, current, reached } = levelOf(player);
  const isWhole = ({ id, bond }: (typeof bonds)[number]) => bond.sent[player.id] === day && bond.sent[id] === day;
  // Friends still waiting for the player's gift come first, then those yet to answer, then the
  // completed ones. Within a rank the longer streak leads.
  const rank = (one: (typeof bonds)[number]) => (isWhole(one) ? 2 : one.bond.sent[player.id] === day ? 1 : 0);
  const sorted = [...bonds].sort((a, b) => rank(a) - rank(b) || b.bond.streak - a.bond.streak);
  return {
    progress: { level, current, target: targetOf(level) },
    milestones: milestonesOf(player, level),
    character: { state: bonds.some(({ bond }) => bond.lostOn === day) ? 'SAD' : bonds.some(isWhole) ? 'HAPPY' : 'WAITING' },
    restoring: { milestones: reached.map(({ rewardId, items, ...one }) => ({ ...one, rewardId: String(rewardId), rewards: items })) },
    promoDayEndMs: endsAt,
    cards: sorted.map(({ id, bond }, index) => {
      // A partner who can't be found still gets a card, with an empty name and picture.
      const person = personWith(id);
      return {
        status: { playerSent: bond.sent[player.id] === day, partnerSent: bond.sent[id] === day },
        index,
        streakId: idOfBond(player.id, id),
        streakDays: bond.streak,
        partner: { name: person?.name ?? '', avatarUrl: person?.avatar ?? '' },
        shields: { amount: bond.shields, applied: bond.savedOn === day },
        poke: { appearTimeMs: (bond.sentAt[player.id] ?? 0) + patienceMs, applied: bond.poked[player.id] === day },
      };
    }),
  };
}
