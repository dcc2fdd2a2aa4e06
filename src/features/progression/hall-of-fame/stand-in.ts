/** The server's side: the season's challenges, the medals of machines, records, and the market. */

import { ArenaRewardCollected, collectArenaReward, holdArenaReward } from '../../../lobby/arena-rewards/stand-in.ts';
import { editionOf } from '../../../machine/editions.ts';
import { clock } from '../../../runtime/clock.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { unlockLevelOf } from '../../../stand-in/calendar.ts';
import { economy, usualBet } from '../../../stand-in/economy.ts';
import { hears, LoggedIn, type Spin, Spun } from '../../../stand-in/events.ts';
import { isOn, mustHave, onlyFor } from '../../../stand-in/flags.ts';
import { type Goal, goal, isReached, pursues } from '../../../stand-in/goals.ts';
import { amountOf, bundle, charge, grant, type Item, item } from '../../../stand-in/inventory.ts';
import { machinesBetween } from '../../../stand-in/machines.ts';
import { operators, picture, text } from '../../../stand-in/operators.ts';
import { tell } from '../../../stand-in/people.ts';
import { keeps, type Player } from '../../../stand-in/player.ts';
import { refuse } from '../../../stand-in/refusal.ts';
import { seeded } from '../../../stand-in/residents.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { dayNumber, days, hours, type Season, seasonal, seasonAt } from '../../../stand-in/time.ts';
import type { ChallengeType } from '../challenge-rules/api.ts';
import { type ChallengeRecord, FEATURE, medalTypes } from './model.ts';
import {
  AllTimeRecordBreaking,
  ChallengesProgressed,
  ChallengesUpdated,
  HallOfFameServer,
  MachineChallengeProgressed,
  MachineChallengeUpdated,
  PromoChallengesStarted,
} from './server.ts';
import { medalPictures } from './theme.ts';

const has = (player: Player) => isOn(player, 'HallOfFame');

// --- Points -------------------------------------------------------------------------------------------------------

const pointsOf = (player: Player) => amountOf(player, SkuId.POINTS_MARKET_TOKEN);
const pointsBundles = 70_000;
/** A bundle of so many points, by its id. */
const paying = (points: number): number => pointsBundles + points;
const itemsOf = (points: number): Item[] => [item(SkuId.POINTS_MARKET_TOKEN, points)];

// --- The season's challenges --------------------------------------------------------------------------------------

/** What each milestone pays. */
const milestonePoints = [10, 15, 25, 40, 60];
/** Coins are counted in bets. Those with a machine are played there alone. */
const plan: readonly { readonly counts: ChallengeType; readonly targets: readonly number[]; readonly inMachine?: true }[] = [
  { counts: 'spins', targets: [100, 250, 600, 1200, 2500] },
  { counts: 'wins', targets: [40, 100, 250, 500, 1000] },
  { counts: 'spins', targets: [50, 150, 400], inMachine: true },
  { counts: 'bigWins', targets: [3, 8, 20, 40, 80] },
  { counts: 'coinsWon', targets: [100, 300, 800, 1800, 4000] },
  { counts: 'freeSpins', targets: [20, 60, 150, 300] },
];

interface Challenge {
  readonly id: number;
  readonly plan: number;
  milestone: number;
  goal: Goal;
  /** Of a completed milestone, until it is collected. */
  rewardId: number;
}
const machineIn = (player: Player, { id }: Season) =>
  seeded('fame', player.id, id).pick(machinesBetween(1, player.level).filter((one) => one < 1000)) ?? 7;

function goalOf(index: number, milestone: number, bet: number, machine: number): Goal {
  const { counts, targets, inMachine } = plan[index]!;
  const target = targets[milestone]! * (counts.startsWith('coins') ? bet : 1);
  return goal({ counts, target, ...(inMachine && { machines: [machine] }) });
}

function freshSeason(player: Player, season: Season) {
  const [bet, machine] = [usualBet(player), machineIn(player, season)];
  const challenges = plan.map((_, i): Challenge => ({ id: i + 1, plan: i, milestone: 0, goal: goalOf(i, 0, bet, machine), rewardId: 0 }));
  return { bet, machine, challenges, hasStarterKit: true, bought: {} as Record<number, number> };
}

const past = keeps('hallOfFamePast', () => ({ since: clock.now(), season: 0, bonus: 0 }));
/** What a point that is left over is worth, in bets. */
const coinsForPoint = 0.2;

/** Rewards that wait are paid, and what is left of the points becomes coins. */
function settle(player: Player, last: ReturnType<typeof freshSeason> & { readonly season: Season }): void {
  for (const { rewardId } of [...last.challenges, ...promosOf(player).all]) if (rewardId) collectArenaReward(player, rewardId);
  const points = pointsOf(player);
  if (points === 0) return;
  charge(player, SkuId.POINTS_MARKET_TOKEN, points);
  Object.assign(past(player), { season: last.season.id, bonus: past(player).bonus + Math.round(points * coinsForPoint * last.bet) });
}
export const seasonOf = seasonal('hallOfFame', { days: 28 }, freshSeason, settle);

// --- Promo challenges ---------------------------------------------------------------------------------------------

/** One comes every few hours, and lasts for some of them. */
const [promoEvery, promoLasts] = [hours(8), hours(3)];
const promoPoints = 30;
const promoPlan: readonly { readonly counts: ChallengeType; readonly target: number }[] = [
  { counts: 'spins', target: 80 },
  { counts: 'wins', target: 30 },
  { counts: 'bigWins', target: 4 },
];
interface Promo {
  readonly id: number;
  readonly endsAt: number;
  readonly goal: Goal;
  rewardId: number;
  isCollected: boolean;
}
export const promosOf = keeps('hallOfFamePromos', () => ({ all: [] as Promo[] }));

const isOpen = ({ endsAt, rewardId, isCollected }: Omit<Promo, 'goal'>) => endsAt > clock.now() || (rewardId > 0 && !isCollected);

/** The one that runs now; it is told when the player is first seen in its time. */
function offerPromo(player: Player): void {
  if (!has(player)) return;
  const { id, startsAt } = seasonAt({ days: promoEvery / days(1) });
  const endsAt = startsAt + promoLasts;
  const known = promosOf.peek(player).all;
  const isNew = clock.now() < endsAt && !known.some((one) => one.id === id);
  if (!isNew && known.every(isOpen)) return;
  const promos = promosOf(player);
  promos.all = promos.all.filter(isOpen);
  if (!isNew) return;
  promos.all.push({ id, endsAt, goal: goal(promoPlan[id % promoPlan.length]!), rewardId: 0, isCollected: false });
  tell(player, PromoChallengesStarted, { seasonChallenges: promos.all.filter((one) => one.id === id).map(promoRecord) });
}
hears(LoggedIn, offerPromo);

// --- Progress -----------------------------------------------------------------------------------------------------

const milestoneConfigId = (player: Player, { id, milestone }: Challenge) => seasonOf.peek(player).season.id * 1000 + id * 10 + milestone;
const promoOffset = 1_000_000;

/** What has moved in this spin, so that one message tells all of it. */
const newsOf = keeps('hallOfFameNews', () => ({ progressed: [] as { milestoneConfigId: number; progress: number }[] }));

function moved(player: Player, goals: readonly Goal[], all: readonly (Challenge | Promo)[]): void {
  for (const challenge of all.filter(({ goal }) => goals.includes(goal))) {
    const isPromo = 'endsAt' in challenge;
    const milestone = isPromo ? promoOffset + challenge.id : milestoneConfigId(player, challenge);
    newsOf(player).progressed.push({ milestoneConfigId: milestone, progress: challenge.goal.progress });
    if (!isReached(challenge.goal)) continue;
    challenge.rewardId = holdArenaReward(player, itemsOf(isPromo ? promoPoints : milestonePoints[challenge.milestone]!));
    tell(player, ChallengesUpdated, { feature: FEATURE, challenges: [{ id: milestone, status: 'COLLECT_REWARD' }] }, { confirm: false });
  }
}
pursues(
  seasonOf,
  (player, season) => (has(player) ? season(player).challenges.map(({ goal }) => goal) : []),
  (player, goals) => moved(player, goals, (goals.some(isReached) ? seasonOf : seasonOf.peek)(player).challenges),
);
pursues(
  promosOf,
  (player, promos) => (has(player) ? promos(player).all.flatMap(({ endsAt, goal }) => (endsAt > clock.now() ? goal : [])) : []),
  (player, goals) => moved(player, goals, (goals.some(isReached) ? promosOf : promosOf.peek)(player).all),
);

/** A collected milestone opens the next one. */
hears(ArenaRewardCollected, (player, { rewardId }) => {
  if (!player.kept.has('hallOfFame')) return;
  for (const promo of promosOf(player).all) if (promo.rewardId === rewardId) promo.isCollected = true;
  const { challenges, bet, machine } = seasonOf(player);
  const challenge = challenges.find((one) => one.rewardId === rewardId);
  if (!challenge) return;
  challenge.rewardId = 0;
  challenge.milestone++;
  if (challenge.milestone < plan[challenge.plan]!.targets.length)
    challenge.goal = goalOf(challenge.plan, challenge.milestone, bet, machine);
});

// --- Medals of machines -------------------------------------------------------------------------------------------

const medalPoints = [10, 25, 60];
/** What the machines of a group ask for. */
const groups = {
  spins: [40, 120, 300],
  wins: [15, 50, 120],
  bigWins: [1, 4, 10],
} satisfies Partial<Record<ChallengeType, readonly number[]>>;
type Group = keyof typeof groups;
const groupOf = (machine: number) => seeded('medals', machine).pick(Object.keys(groups) as Group[])!;

export const medalsOf = keeps('hallOfFameMedals', () => ({}) as Record<number, { earned: number; progress: number; earnedTs: number[] }>);
const medalIn = (player: Player, machine: number) => (medalsOf(player)[machine] ??= { earned: 0, progress: 0, earnedTs: [] });
const targetOf = (machine: number, medal: number) => groups[groupOf(machine)][medal] ?? Infinity;

/** A fifth of the highest bet that the player may choose. */
function minBetOf({ level }: Player): number {
  const highest = economy.bets.findLast((one) => one.level <= level)!.bet;
  return economy.bets.findLast(({ bet }) => bet <= highest / 5)?.bet ?? economy.bets[0].bet;
}
const hasMedals = (machine: number) => machine < 1000;

const steps: Readonly<Record<Group, (spin: Spin) => boolean>> = {
  spins: ({ kind }) => kind === 'spin',
  wins: ({ win }) => win > 0,
  bigWins: ({ win, bet }) => win >= 10 * bet,
};
const percentOf = (machine: number, { earned, progress }: { earned: number; progress: number }) =>
  earned >= medalTypes.length ? 100 : (100 * progress) / targetOf(machine, earned);

function playForMedal(player: Player, spin: Spin): void {
  const machineId = editionOf(spin.machine);
  if (!hasMedals(machineId) || spin.bet < minBetOf(player) || !steps[groupOf(machineId)](spin)) return;
  const medal = medalIn(player, machineId);
  if (medal.earned >= medalTypes.length) return;
  const machineIds = [machineId];
  medal.progress++;
  if (medal.progress < targetOf(machineId, medal.earned))
    return tell(player, MachineChallengeProgressed, { machineIds, progress: percentOf(machineId, medal) }, { confirm: false });
  const [type, points] = [medalTypes[medal.earned]!, medalPoints[medal.earned]!];
  Object.assign(medal, { earned: medal.earned + 1, progress: 0, earnedTs: [...medal.earnedTs, clock.now()] });
  grant(player, itemsOf(points));
  const news = { machineIds, bundleId: paying(points), group: groupOf(machineId), trophiesIndex: medal.earned, type };
  tell(player, MachineChallengeUpdated, news);
}

// --- All-time records ---------------------------------------------------------------------------------------------

const recordTypes = ['biggestWin', 'winsInRow', 'bestDay'] as const;
export const recordsOf = keeps('hallOfFameRecords', () => ({ biggestWin: 0, winsInRow: 0, bestDay: 0, row: 0, day: 0, today: 0 }));
/** What the last bet has won until now, with the free spins and games that it brought. */
const roundOf = keeps('hallOfFameRound', () => ({ machine: 0, win: 0 }));

function keepRecords(player: Player, { machine, win, kind }: Spin): void {
  const [records, round] = [recordsOf(player), roundOf(player)];
  Object.assign(round, { machine, win: kind !== 'spin' && round.machine === machine ? round.win + win : win });
  const day = dayNumber();
  if (records.day !== day) Object.assign(records, { day, today: 0 });
  records.today += win;
  if (kind === 'spin') records.row = win > 0 ? records.row + 1 : 0;
  const reached = { biggestWin: round.win, winsInRow: records.row, bestDay: records.today };
  recordTypes.forEach((type, i) => {
    if (reached[type] <= records[type]) return;
    const isFirst = records[type] === 0;
    records[type] = reached[type];
    if (!isFirst) tell(player, AllTimeRecordBreaking, { challengeId: i + 1, type, value: reached[type] }, { confirm: false });
  });
}

hears(Spun, (player, spin) => {
  if (!has(player)) return;
  offerPromo(player);
  playForMedal(player, spin);
  keepRecords(player, spin);
  if (newsOf.peek(player).progressed.length === 0) return;
  const news = newsOf(player);
  tell(player, ChallengesProgressed, { challenges: news.progressed }, { confirm: false });
  news.progressed = [];
});

// --- Market -------------------------------------------------------------------------------------------------------

/** Coins are counted in bets. A `weekend` offer is there from Friday to Sunday. */
const shelf: readonly {
  readonly price: number;
  readonly items: (bet: number) => readonly Item[];
  readonly max?: number;
  readonly weekend?: true;
}[] = [
  { price: 25, items: (bet) => [item(SkuId.COINS, 10 * bet)] },
  { price: 40, items: () => [item(SkuId.GEMS, 15)] },
  { price: 80, items: (bet) => [item(SkuId.COINS, 40 * bet)], max: 5 },
  { price: 60, items: () => [item(SkuId.PACHINKO, { boardId: 1, openImmediately: false })], max: 3 },
  { price: 120, items: () => [item(SkuId.MEGA_BONANZA, { durationSec: 3600, multiplier: 2 })], max: 2 },
  { price: 150, items: () => [item(SkuId.GLIM_BUCKS, 10)], max: 2 },
  { price: 200, items: (bet) => [item(SkuId.COINS, 120 * bet)], max: 2 },
  { price: 300, items: () => [item(SkuId.GEMS, 150)], max: 1 },
  { price: 50, items: (bet) => [item(SkuId.COINS, 35 * bet)], max: 1, weekend: true },
  { price: 90, items: () => [item(SkuId.GEMS, 60)], max: 1, weekend: true },
];
const marketBundles = 71_000;
const weekend = { days: 3, everyDays: 7, firstDay: 4 };

for (const points of new Set([...milestonePoints, ...medalPoints, promoPoints])) bundle(paying(points), itemsOf(points));
shelf.forEach(({ items }, i) => bundle(marketBundles + i, (player) => items(seasonOf(player).bet)));

function marketOf(player: Player) {
  const [{ season, bought }, points] = [seasonOf(player), pointsOf(player)];
  const closesAt = seasonAt(weekend).endsAt;
  const rewards = shelf.flatMap(({ price, max, weekend: isTimeLimited = false }, id) => {
    if (isTimeLimited && clock.now() >= closesAt) return [];
    const current = bought[id] ?? 0;
    const isSoldOut = max !== undefined && current >= max;
    const status = isSoldOut
      ? ('PURCHASE_LIMIT_REACHED' as const)
      : points < price
        ? ('NOT_ENOUGH_POINTS' as const)
        : ('PURCHASABLE' as const);
    const limit = max === undefined ? {} : { purchaseCount: { current, max } };
    const end = isTimeLimited ? { expireDateUtc: Math.min(closesAt, season.endsAt) - clock.now() } : {};
    return [{ id, bundleId: marketBundles + id, price, position: id, status, isTimeLimited, ...limit, ...end }];
  });
  return { points, expiration: season.endsAt - clock.now(), assetId: '', rewards };
}

// --- Answers ------------------------------------------------------------------------------------------------------

const inSeconds = (time: number) => Math.round((time - clock.now()) / 1000);

function promoRecord({ id, endsAt, goal: { counts, target, progress }, rewardId, isCollected }: Promo): ChallengeRecord {
  return {
    id: promoOffset + id,
    type: counts,
    assetKey: 'hall_of_fame_quick_cup',
    milestoneId: isCollected ? 1 : 0,
    milestones: 1,
    milestoneConfigId: promoOffset + id,
    name: 'hallOfFame_challenge_promo',
    description: '',
    status: isCollected ? 'REWARDED' : rewardId ? 'COMPLETED' : 'PROGRESS',
    progress,
    target,
    bundleId: paying(promoPoints),
    rewardId,
    promo: true,
    machineId: 0,
    startInSec: inSeconds(endsAt - promoLasts),
    endInSec: inSeconds(endsAt),
  };
}

function challengeRecord(player: Player, challenge: Challenge): ChallengeRecord {
  const { season } = seasonOf(player);
  const { counts, target, progress, machines } = challenge.goal;
  const milestones = plan[challenge.plan]!.targets.length;
  const isOver = challenge.milestone >= milestones;
  return {
    id: challenge.id,
    type: counts,
    assetKey: '',
    milestoneId: challenge.milestone,
    milestones,
    milestoneConfigId: milestoneConfigId(player, challenge),
    name: `hallOfFame_challenge_${machines ? 'machine' : counts}`,
    description: '',
    status: isOver ? 'REWARDED' : challenge.rewardId ? 'COMPLETED' : 'PROGRESS',
    progress,
    target,
    bundleId: paying(milestonePoints[Math.min(challenge.milestone, milestones - 1)]!),
    rewardId: challenge.rewardId,
    promo: false,
    machineId: machines?.[0] ?? 0,
    startInSec: inSeconds(season.startsAt),
    endInSec: inSeconds(season.endsAt),
  };
}

const shortInfo = (player: Player, machine: number) => {
  const { earned } = medalIn(player, machine);
  const total = medalTypes.length;
  return { group: groupOf(machine), total, earned, status: earned === total ? 'COMPLETED' : 'ACTIVE' };
};
/** With the closest medal first. */
const machineRecords = (player: Player) =>
  machinesBetween(1, player.level)
    .filter(hasMedals)
    .map((machineId) => {
      const medal = medalsOf(player)[machineId] ?? { earned: 0, progress: 0 };
      return { machineId, earned: medal.earned, total: medalTypes.length, progress: percentOf(machineId, medal) };
    })
    .sort((a, b) => (a.earned === 3 ? 1 : 0) - (b.earned === 3 ? 1 : 0) || b.progress - a.progress || b.earned - a.earned);

const year = days(365);
const checked = (player: Player, machineId: number): number => {
  mustHave(player, 'HallOfFame');
  const machine = editionOf(machineId);
  return hasMedals(machine) ? machine : refuse(404, `Machine ${machineId} has no medals.`);
};

export const hallOfFameStandIn = standIn(HallOfFameServer, {
  info(player, { parts }) {
    mustHave(player, 'HallOfFame');
    offerPromo(player);
    const { season, challenges, hasStarterKit } = seasonOf(player);
    const { since, season: id, bonus } = past(player);
    const isWanted = (part: string) => parts.includes(part);
    return {
      rank: { years: Math.floor((clock.now() - since) / year), userName: player.name, avatarUrl: player.avatar },
      season: { id: season.id, endsIn: season.endsAt - clock.now(), starterKitEnable: hasStarterKit, assetId: '' },
      market: marketOf(player),
      ...(bonus > 0 && { passedSeason: { id } }),
      seasonChallenges: [
        ...(isWanted('PROMO_CHALLENGES') ? promosOf(player).all.map(promoRecord) : []),
        ...(isWanted('SEASON_CHALLENGES') ? challenges.map((one) => challengeRecord(player, one)) : []),
      ],
      machineChallenges: isWanted('MACHINE_CHALLENGES') ? machineRecords(player) : [],
      allTimeChallenges: isWanted('ALL_TIME_CHALLENGES')
        ? recordTypes.map((type, i) => ({ challengeId: i + 1, type, value: recordsOf(player)[type] }))
        : [],
    };
  },
  machineShortInfo(player, { machineId }) {
    return { ...shortInfo(player, checked(player, machineId)), minBetAmount: minBetOf(player) };
  },
  machineFullInfo(player, { machineId: asked }) {
    const machineId = checked(player, asked);
    const medal = medalIn(player, machineId);
    const challenges = medalTypes.map((_, i) => ({
      index: i + 1,
      state: i < medal.earned ? ('EARNED' as const) : i === medal.earned ? ('UNLOCKED' as const) : ('LOCKED' as const),
      earnedTimes: i < medal.earned ? 1 : 0,
      earnedTs: medal.earnedTs[i] ?? 0,
      progress: i < medal.earned ? 100 : i === medal.earned ? percentOf(machineId, medal) : 0,
      bundleId: paying(medalPoints[i]!),
      laneId: i,
    }));
    return {
      ...shortInfo(player, machineId),
      machineId,
      challenges,
      isRecentlyCompleted: clock.now() - (medal.earnedTs[2] ?? -Infinity) < days(1),
    };
  },
  starterKit(player) {
    mustHave(player, 'HallOfFame');
    const season = seasonOf(player);
    if (!season.hasStarterKit) return { tokens: 0 };
    season.hasStarterKit = false;
    const tokens = 30 + 10 * Math.floor((clock.now() - past(player).since) / year);
    grant(player, itemsOf(tokens));
    return { tokens };
  },
  pastSeasonBonus(player) {
    const left = past(player);
    const amount = left.bonus;
    left.bonus = 0;
    grant(player, amount > 0 ? [item(SkuId.COINS, amount)] : []);
    return { amount };
  },
  buy(player, { rewardId }) {
    mustHave(player, 'HallOfFame');
    const reward = marketOf(player).rewards.find(({ id }) => id === rewardId) ?? refuse(404, `The market has no reward ${rewardId}.`);
    if (reward.status !== 'PURCHASABLE') refuse(409, `Reward ${rewardId} cannot be bought: ${reward.status}.`);
    const { bought, bet } = seasonOf(player);
    charge(player, SkuId.POINTS_MARKET_TOKEN, reward.price);
    bought[rewardId] = (bought[rewardId] ?? 0) + 1;
    grant(player, shelf[rewardId]!.items(bet));
    return { market: marketOf(player) };
  },
});

// --- What the operators have written and drawn --------------------------------------------------------------------

const rules = [
  'HallOfFame/trophy-3',
  'Rewards/200345',
  'HallOfFame/market',
  medalPictures.GOLD,
  'HallOfFame/big-wins',
  'HallOfFame/coins-won',
];

// Whoever is far beyond the level at which the hall opens knows it.
onlyFor('HallOfFameTutorial', ({ level }) => level < 2 * unlockLevelOf('HallOfFame'));

operators({
  on: ['HallOfFameAllTimeChallengesBanner'],
  assets: {
    hall_of_fame_quick_cup: [picture('icon', 'HallOfFame/quick')],
    hall_of_fame_info: rules.map((address, i) => picture(`info_page_${i}`, address)),
    ...Object.fromEntries(
      (Object.keys(groups) as Group[]).flatMap((group) => [
        [
          `machine_challenges_${group}`,
          medalTypes.flatMap((type, i) => [
            text(`${i + 1}_title`, `hallOfFame_medal_${type}`),
            text(`${i + 1}_description`, `hallOfFame_task_${group}_${i + 1}`),
            text(`${i + 1}_short_description`, `hallOfFame_short_${group}_${i + 1}`),
          ]),
        ],
        [
          `trophies_${group}`,
          medalTypes.flatMap((type, i) => [
            picture(`medal_${type}`, medalPictures[type]),
            text(`${i + 1}_title`, `hallOfFame_medal_${type}`),
          ]),
        ],
      ]),
    ),
  },
});
