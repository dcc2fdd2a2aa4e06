/**
 * The server's side of the club. Points come from spins, new levels, purchases and the club's missions. Whoever has enough of
 * them is a member for a month; a full bar wins the class's prize and leads to the next class, which starts a month of its own.
 * Without having passed the safe point by the end of the month, a member goes back by a class.
 */

import { newId } from '../../../runtime/base/bytes.ts';
import { clock, roughDays } from '../../../runtime/clock.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { usualBet } from '../../../stand-in/economy.ts';
import { Bought, FlagsTurned, Granted, hears, LevelledUp, LoggedIn, Spun } from '../../../stand-in/events.ts';
import { isOn, onlyFor, refreshFlags } from '../../../stand-in/flags.ts';
import { goal, isReached, pursues } from '../../../stand-in/goals.ts';
import { coinsAndGems, coinsWorthBets, grant, type Item, item } from '../../../stand-in/inventory.ts';
import { clubMachines, machineOfTheDay, opensEarly } from '../../../stand-in/machines.ts';
import { operators, text } from '../../../stand-in/operators.ts';
import { tell } from '../../../stand-in/people.ts';
import { keeps, type Player } from '../../../stand-in/player.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { dayNumber, days, seasonal } from '../../../stand-in/time.ts';
import { skuOf } from '../../../store/rewards/sku.ts';
import { BonusesAsked, holdBonus } from '../../../store/user-bonuses/stand-in.ts';
import { type BenefitType, type ClubAction, ClubChanged, type ClubMessage, ClubServer, type RuleType, ruleTypes } from './server.ts';
import { safePointShare } from './theme.ts';

/** Points for the membership, and to the prize of each class. */
export const entryPoints = 500;
const classRules: readonly { threshold: number; percents: Record<BenefitType, number>; prizeInBets: number; gems: number }[] = [
  { threshold: 1500, percents: { PURCHASE: 5, TIME_BONUS: 10, LEVEL_UP: 20, CASHBACK: 1 }, prizeInBets: 60, gems: 40 },
  { threshold: 4000, percents: { PURCHASE: 10, TIME_BONUS: 15, LEVEL_UP: 40, CASHBACK: 2 }, prizeInBets: 150, gems: 100 },
  { threshold: 10_000, percents: { PURCHASE: 15, TIME_BONUS: 25, LEVEL_UP: 60, CASHBACK: 4 }, prizeInBets: 400, gems: 300 },
];
const top = classRules.length;
const membershipMs = days(30);
/** A purchase gives those outside a taste of the club. */
const bonusModeMs = days(1);
/** So long a cashback can be collected. */
const cashbackDays = 3;
/** Paid spins for one point. */
const spinsPerPoint = 4;
const pointsPerDollar = 10;

interface Action extends Omit<ClubAction, 'bundle' | 'type'> {
  readonly type: ClubAction['type'];
  readonly items: readonly Item[];
}
export const clubOf = keeps('club', () => ({
  level: 0,
  points: 0,
  endsAt: 0,
  actions: [] as Action[],
  isNew: false,
  /** Towards the next point, in spins. */
  spins: 0,
  /** What members have lost today brings some of it back tomorrow. */
  day: dayNumber(),
  cashback: 0,
  bonusUntil: 0,
  leftAt: 0,
  messages: [] as ClubMessage[],
}));
type Membership = ReturnType<typeof clubOf>;

const rulesOf = ({ level }: Membership) => classRules[level - 1];
const thresholdOf = (own: Membership) => rulesOf(own)?.threshold ?? entryPoints;
const isSafe = (own: Membership) => own.points >= safePointShare * thresholdOf(own);

const prizeOf = (player: Player, level: number): Item[] => {
  const { prizeInBets, gems } = classRules[level - 1]!;
  return coinsAndGems(player, prizeInBets, gems);
};
/** What greets members in their new class. */
const welcomeOf = (player: Player, level: number): Item[] => [coinsWorthBets(player, 10 * level)];

function happens(own: Membership, type: Action['type'], items: readonly Item[] = []): void {
  own.actions.push({ guid: newId(), level: own.level, type, items });
  own.isNew = true;
}

/** Members stay for a month, and for what is left of the last one. */
function begin(player: Player, own: Membership, level: number, points: number): void {
  const left = Math.max(0, own.endsAt - clock.now());
  Object.assign(own, { level, points, endsAt: clock.now() + left + membershipMs });
  const welcome = welcomeOf(player, level);
  happens(own, level === 1 ? 'ENTRANCE' : 'LEVEL_UPGRADE', welcome);
  if (level === 1) return;
  const coins = Number(welcome[0]!.skuData.amount);
  say(own, { type: 'SECOND_PASS', daysInClub: roughDays(left + membershipMs), daysInSecondPass: roughDays(left), points, coins });
}

function say(own: Membership, message: Omit<ClubMessage, 'guid'>): void {
  own.messages = [...own.messages.filter(({ type }) => type !== message.type), { guid: newId(), ...message }];
}

/** Gifts that the end of a month has paid by itself. Whoever has one open just then is still told what was in it. */
const giftsPaid = keeps('club gifts paid', () => ({ last: [] as Action[] }));

/** Ends the months that are over. */
function settle(player: Player): void {
  const own = clubOf(player);
  while (own.level > 0 && clock.now() >= own.endsAt) {
    const stays = isSafe(own);
    const gifts = own.actions.filter(({ type }) => type !== 'FINAL_PRIZE');
    own.actions = own.actions.filter(({ type }) => type === 'FINAL_PRIZE'); // these wait for the player
    giftsPaid(player).last = gifts;
    for (const { items } of gifts) grant(player, items);
    if (!stays) own.level--;
    if (own.level === 0) {
      own.leftAt = own.endsAt;
      say(own, { type: 'TIME_IS_UP', daysInClub: 0, daysInSecondPass: 0, points: 0, coins: 0 });
    }
    own.endsAt += membershipMs;
    own.points = 0;
    if (stays) happens(own, 'LEVEL_MAINTAIN');
  }
}

/** A new day: what the last one has brought back waits in the club's tab. */
function payCashback(player: Player, own: Membership): void {
  const today = dayNumber();
  const coins = Math.floor(own.cashback);
  if (own.day === today) return;
  Object.assign(own, { day: today, cashback: 0 });
  const info = { level: own.level, cashbackType: 'CLUB' };
  if (coins > 0) holdBonus(player, 'CASHBACK', [skuOf(SkuId.COINS, coins)], info, clock.now() + days(cashbackDays));
}
/** What the member has coming for today. */
export const clubCashbackOf = (player: Player): number => Math.floor(clubOf(player).cashback);

function earn(player: Player, points: number): void {
  const own = clubOf(player);
  settle(player);
  const [level, wasSafe, threshold] = [own.level, isSafe(own), thresholdOf(own)];
  const wasFull = own.points >= threshold;
  own.points += points;
  if (own.points < threshold) {
    if (level > 0 && !wasSafe && isSafe(own)) happens(own, 'SAFE_POINT');
  } else if (level === 0) {
    const left = own.points - threshold;
    begin(player, own, 1, 0);
    earn(player, left); // it may be enough for the next class
  } else if (!wasFull) {
    own.actions = own.actions.filter(({ type }) => type !== 'SAFE_POINT');
    happens(own, 'FINAL_PRIZE', prizeOf(player, level));
    if (level < top) begin(player, own, level + 1, own.points - threshold);
  }
  tellClub(player);
  if (own.level !== level) refreshFlags(player);
}

const isMember = (player: Player) => isOn(player, 'ClubV2') && clubOf(player).level > 0;

/** The player's class in the club, or 0. */
export const clubLevelOf = (player: Player): number => (isMember(player) ? clubOf(player).level : 0);
const isTasting = (player: Player) => isOn(player, 'ClubV2') && clubOf(player).level === 0 && clock.now() < clubOf(player).bonusUntil;
/** By how much the club raises what they get: 0.1 is ten percent more. */
export const clubShare = (player: Player, type: BenefitType): number =>
  (classRules[(isTasting(player) ? 1 : clubLevelOf(player)) - 1]?.percents[type] ?? 0) / 100;

const infoOf = (player: Player) => {
  const own = clubOf(player);
  settle(player);
  return {
    status: { currentLevel: own.level, expirationTs: own.level > 0 ? own.endsAt - clock.now() : 0 },
    pointsBar: { points: Math.min(own.points, thresholdOf(own)), threshold: thresholdOf(own) },
    clubActions: own.actions.map(({ items, ...action }) => ({ ...action, bundle: { allSkuUnits: items } })),
    hasRedDotActions: own.isNew,
    isMaxedOut: own.level === top && own.points >= thresholdOf(own),
    isOutOfClub: own.level === 0,
    classes: classRules.map(({ percents }, i) => ({
      level: i + 1,
      benefits: Object.entries(percents).map(([type, percent]) => ({ type: type as BenefitType, percent })),
      finalPrize: prizeOf(player, i + 1),
    })),
    aceMachineId: machineOfTheDay(player),
  };
};
export const tellClub = (player: Player): void => tell(player, ClubChanged, infoOf(player), { confirm: false });

hears(Granted, (player, { skuId, skuData }) => {
  if (skuId !== SkuId.GLIM_CLUB_POINTS) return;
  const points = skuData.amount ?? 1;
  if (isOn(player, 'ClubV2')) earn(player, points);
  else if (clubOf(player).level === 0) clubOf(player).points += points; // packs have them before the club is open
});
hears(Spun, (player, { kind, machine, bet, win }) => {
  if (kind !== 'spin' || !isOn(player, 'ClubV2')) return;
  const own = clubOf(player);
  payCashback(player, own);
  own.cashback += clubShare(player, 'CASHBACK') * Math.max(0, bet - win);
  own.spins += machine === machineOfTheDay(player) ? 2 : 1;
  const points = Math.floor(own.spins / spinsPerPoint);
  own.spins %= spinsPerPoint;
  if (points > 0) grant(player, [item(SkuId.GLIM_CLUB_POINTS, points)]);
});
hears(Bought, (player, { currency, cost }) => {
  if (currency !== 'MONEY' || !isOn(player, 'ClubV2')) return;
  const own = clubOf(player);
  if (own.level === 0) own.bonusUntil = clock.now() + bonusModeMs;
  grant(player, [item(SkuId.GLIM_CLUB_POINTS, Math.round(pointsPerDollar * cost))]);
});

/** The last machines of the hall are open to members, and for a day after: nobody is thrown out in the middle of a game. */
opensEarly((player, machine) => clubMachines().includes(machine) && (isMember(player) || clock.now() < clubOf(player).leftAt + days(1)));
onlyFor('lobbyClubRoom', isMember);

/** New ones every day. Points that nobody has collected by then come by themselves. */
const missionPlan = [
  { counts: 'spins', target: 40, points: 40 },
  { counts: 'wins', target: 25, points: 60 },
  { counts: 'coinsWon', target: 80, points: 80 },
  { counts: 'bigWins', target: 2, points: 120 },
];
export const clubMissionsOf = seasonal(
  'clubMissions',
  { days: 1 },
  (player) => ({
    all: missionPlan.map(({ counts, target, points }, i) => ({
      ...goal({ counts, target: counts === 'coinsWon' ? target * usualBet(player) : target }),
      id: `${i}`,
      points,
      isCollected: false,
    })),
  }),
  (player, { all }) => {
    for (const mission of all)
      if (isReached(mission) && !mission.isCollected) grant(player, [item(SkuId.GLIM_CLUB_POINTS, mission.points)]);
  },
);
pursues(clubMissionsOf, (player, missions) => (isOn(player, 'ClubV2') ? missions(player).all : []));

function dataOf(player: Player) {
  if (!isOn(player, 'ClubV2')) return {};
  const own = clubOf(player);
  settle(player);
  const entry = (type: BenefitType) => ({ percent: classRules[Math.max(1, own.level) - 1]!.percents[type] });
  const none = { percent: 0 };
  const rules: Record<RuleType, number> = {
    ENTRY_POINTS: entryPoints,
    MEMBERSHIP_DAYS: roughDays(membershipMs),
    SAFE_POINT_PERCENT: 100 * safePointShare,
    SPINS_PER_POINT: spinsPerPoint,
    POINTS_PER_DOLLAR: pointsPerDollar,
    CASHBACK_DAYS: cashbackDays,
  };
  return {
    club: {
      inClub: own.level > 0,
      inClubUntil: own.endsAt - clock.now(),
      isBonusMode: isTasting(player),
      bonusModeUntil: own.bonusUntil - clock.now(),
      machineBenefits: clubMachines().map((machineId) => ({ machineId })),
      perFeature: {
        doubleXp: none,
        megaBonus: entry('TIME_BONUS'),
        goldenSpin: entry('TIME_BONUS'),
        lottoBonus: entry('TIME_BONUS'),
        lottoBonusPremium: entry('TIME_BONUS'),
        cashback: entry('CASHBACK'),
        paymentPage: entry('PURCHASE'),
        machine: { machineIds: [machineOfTheDay(player)] },
        specialBonus: none,
        glimCards: none,
      },
      rules: ruleTypes.map((type) => ({ type, value: rules[type] })),
      missions: clubMissionsOf(player).all,
      messages: own.messages,
    },
  };
}

/** Members get more for a new level, on top of what the game pays. */
hears(LevelledUp, (player) => {
  const coins = Math.round(clubShare(player, 'LEVEL_UP') * 10 * usualBet(player));
  if (coins > 0) grant(player, [item(SkuId.COINS, coins)]);
});
for (const event of [LoggedIn, FlagsTurned])
  hears(event, (player) => {
    settle(player);
    payCashback(player, clubOf(player));
  });
hears(BonusesAsked, (player) => payCashback(player, clubOf(player)));

operators({
  settings: {
    CLUB_V2_TAB: {
      tabTooltipProgressThresholdPercent: 80,
      tabTooltipDurationSeconds: 4,
      tabTooltipBeforeEndCycleMinutes: 48 * 60,
      tabTooltipPointsBeforeThreshold: 100,
    },
  },
  assets: {
    club_v2_arena: [
      text('final_popup_button_text', 'club_final_collect'),
      text('final_popup_title', 'club_final_title'),
      text('final_popup_subtitle', 'club_final_subtitle'),
    ],
  },
});

export const clubStandIn = standIn(ClubServer, {
  info: infoOf,
  seen(player) {
    clubOf(player).isNew = false;
    return infoOf(player);
  },
  data: dataOf,
  collectMission(player, { id }) {
    const mission = clubMissionsOf(player).all.find((one) => one.id === id);
    if (mission && isReached(mission) && !mission.isCollected) {
      mission.isCollected = true;
      grant(player, [item(SkuId.GLIM_CLUB_POINTS, mission.points)]);
    }
    return dataOf(player);
  },
  read(player, { guid }) {
    clubOf(player).messages = clubOf(player).messages.filter((one) => one.guid !== guid);
    return dataOf(player);
  },
  collect(player, { guid }) {
    const own = clubOf(player);
    const action = own.actions.find((one) => one.guid === guid);
    own.actions = own.actions.filter((one) => one !== action);
    const paid = giftsPaid.peek(player).last.find((one) => one.guid === guid);
    return { rewards: action ? grant(player, action.items) : (paid?.items ?? []), info: infoOf(player) };
  },
});
