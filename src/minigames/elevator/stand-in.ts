/** The server's side of the lift: what is behind each door, and what a ride is worth. */

import { TimeChallengeMoved } from '../../features/events/time-challenges/api.ts';
import { timeChallenge } from '../../features/events/time-challenges/stand-in.ts';
import { setRecoverable } from '../../features/shared/recovery/stand-in.ts';
import { adReward } from '../../offers/ads/stand-in.ts';
import { clock } from '../../runtime/clock.ts';
import { range, sum } from '../../runtime/numbers.ts';
import { Random } from '../../runtime/random.ts';
import { SkuId } from '../../runtime/server/kinds.ts';
import { usualBet } from '../../stand-in/economy.ts';
import { hears, LevelledUp } from '../../stand-in/events.ts';
import { isOn } from '../../stand-in/flags.ts';
import { count, type Goal, goal, isReached, pursues } from '../../stand-in/goals.ts';
import { coinsAndGems, grant, grants, type Item, item } from '../../stand-in/inventory.ts';
import { operators, picture } from '../../stand-in/operators.ts';
import { tell } from '../../stand-in/people.ts';
import { keeps, type Player } from '../../stand-in/player.ts';
import { refuse } from '../../stand-in/refusal.ts';
import { sells } from '../../stand-in/sales.ts';
import { type Sent, standIn } from '../../stand-in/stand-in.ts';
import { hours, seasonal, seasonAt } from '../../stand-in/time.ts';
import { holdBonus } from '../../store/user-bonuses/stand-in.ts';
import { playsHeroGame } from '../hero-games/stand-in.ts';
import { DashesInfoServer, ElevatorServer, type GameState, type MoveAnswer, type OpenedFloor } from './server.ts';
import { actChallengeKey, adPlacement, castleRide, recoveryType } from './settings.ts';

const chance = new Random();

const specialLevels = [
  { level: 3, type: 'gold' },
  { level: 8, type: 'gold' },
  { level: 9, type: 'shiny' },
  { level: 12, type: 'gold' },
  { level: 14, type: 'shiny' },
];
const levelsInfo = { specialLevels, freemiumLevelMaxId: 9, premiumLevelMaxId: 14 };
const levelMaxOf = { FREEMIUM: levelsInfo.freemiumLevelMaxId, PREMIUM: levelsInfo.premiumLevelMaxId };
type PlayMode = keyof typeof levelMaxOf;
const typeOf = (level: number) => specialLevels.find((one) => one.level === level)?.type ?? 'regular';

/** Behind one door of the lower floors there is never a bomb. */
const firstBombLevel = 6;
/** What a door hides: one of the floor's prizes by its number, or one of these. */
const [BOMB, ALL] = [90, 91];

interface Door {
  readonly feature: number;
  readonly isPaid?: boolean;
}
interface Floor {
  readonly doors: readonly Door[];
  readonly prizes: readonly Item[];
}
interface Ride {
  readonly gameId: string;
  readonly playMode: PlayMode;
  readonly floors: readonly Floor[];
  level: number;
  /** Doors of this floor that are open. */
  opened: number[];
  step: 'PICK' | 'WAIT_BUY_EXTRA_PICK' | 'GAME_OVER';
  /** The last door hid a bomb. */
  isAtBomb: boolean;
  isPickPaid: boolean;
  extraPicksLeft: number;
  adsLeft: number;
  readonly rewards: Item[];
}
export const ridesOf = keeps('elevator', () => ({ count: 0, held: [] as Ride[], hasHadFreePick: false, sparePicks: 0 }));

/** Coins in bets: low, middle and high prize of each floor. */
const coinsOn = (level: number) => [0.4, 0.8, 1.6].map((bets) => bets * (1 + level * 0.55));
function floorAt(player: Player, level: number, playMode: PlayMode): Floor {
  const type = typeOf(level);
  const worth = type === 'gold' ? 2 : type === 'shiny' ? 4 : 1;
  const coins = coinsOn(level).map((bets) => item(SkuId.COINS, Math.round((bets * worth * usualBet(player)) / 100) * 100));
  const extra =
    level % 4 === 3 ? item(SkuId.GLIM_CARDS, { totalCount: 2, topCard: { count: 1, rareness: 2 } }) : item(SkuId.GEMS, 2 + level);
  const prizes = level % 2 === 1 ? [...coins, extra] : coins;
  const isLast = level === levelMaxOf[playMode];
  const hidden = [...prizes.keys()].map((i) => i + 1);
  if (level >= firstBombLevel && !isLast) hidden.push(...(level > 10 ? [BOMB, BOMB] : [BOMB]));
  else if (hidden.length < 4) hidden.push(type === 'regular' ? 1 : ALL);
  const doors: Door[] = chance.shuffle(hidden).map((feature) => ({ feature }));
  if (type === 'gold') doors.push({ feature: ALL, isPaid: true });
  return { doors, prizes };
}

/** Gives the player a ride, which waits until they take it. Stories say how far it has come. */
export function holdRide(player: Player, playMode: PlayMode = 'FREEMIUM', level = 0): string {
  const rides = ridesOf(player);
  const ride: Ride = {
    gameId: `lift-${player.id}-${++rides.count}`,
    playMode,
    floors: range(levelMaxOf[playMode] + 1).map((one) => floorAt(player, one, playMode)),
    level,
    opened: [],
    step: 'PICK',
    isAtBomb: false,
    isPickPaid: false,
    extraPicksLeft: 3,
    adsLeft: 1,
    rewards: [],
  };
  for (const { prizes } of ride.floors.slice(0, level)) ride.rewards.push(prizes[1]!);
  rides.held.push(ride);
  return ride.gameId;
}
/** Stories and tests: a ride that stands at a bomb. */
export function meetBomb(player: Player, level = 7): string {
  const gameId = holdRide(player, 'FREEMIUM', level);
  const ride = find(player, gameId);
  ridesOf(player).hasHadFreePick = true;
  play(
    player,
    ride,
    ride.floors[level]!.doors.findIndex(({ feature }) => feature === BOMB),
  );
  return gameId;
}
const find = (player: Player, gameId: string) =>
  ridesOf(player).held.find((ride) => ride.gameId === gameId) ?? refuse(404, `No ride ${gameId} is open.`);
/** A pick that is paid. One that comes when no ride waits for it is kept for the next bomb. */
export function giveExtraPick(player: Player): void {
  const ride = waitingRide(player);
  if (ride && !ride.isPickPaid) ride.isPickPaid = true;
  else ridesOf(player).sparePicks++;
}
const waitingRide = (player: Player) => ridesOf(player).held.find(({ step }) => step === 'WAIT_BUY_EXTRA_PICK');

function end(player: Player, ride: Ride): void {
  const rides = ridesOf(player);
  rides.held = rides.held.filter((other) => other !== ride);
  setRecoverable(player, recoveryType, ride.gameId, false);
}

function told({ floors, level, opened, playMode }: Ride, isOver = false): Sent<OpenedFloor> {
  const { doors, prizes } = floors[level]!;
  const feature = (id: number) => ({ id, matched: opened.some((door) => doors[door]!.feature === id) });
  return {
    items: doors.map(({ feature, isPaid }, itemId) => ({
      itemId,
      info: {
        active: !isOver && !opened.includes(itemId) && (!isPaid || playMode === 'PREMIUM'),
        groupId: 0,
        characteristic: isPaid ? 'PAID' : 'FREE',
        ...((isOver || opened.includes(itemId)) && { feature }),
      },
    })),
    combinations: prizes.map((prize, i) => ({ combinationId: i + 1, features: [feature(i + 1), feature(ALL)], rewards: [prize] })),
  };
}

function stateOf(ride: Ride): Sent<GameState> {
  const { level, step, isAtBomb, isPickPaid, extraPicksLeft, adsLeft, opened, floors, playMode, rewards } = ride;
  const isWaiting = step === 'WAIT_BUY_EXTRA_PICK';
  const last = opened.at(-1);
  return {
    level,
    gameStep: step,
    isExtraPickPaid: isPickPaid,
    info: {
      level,
      levelMax: levelMaxOf[playMode],
      picksLeft: step === 'PICK' ? 1 : 0,
      lastLevelReached: level === levelMaxOf[playMode],
      waitExtraPickAfterBomb: isWaiting && isAtBomb,
      extraPicksLeft,
      extraPickEnabled: true,
      extraPickAllowed: isWaiting && extraPicksLeft > 0,
      extraPickExpected: isWaiting,
      ...(last !== undefined && { lastPickItemId: last }),
      hasWinAllFeature: floors[level]!.doors.some(({ feature }) => feature === ALL),
      extraPickForGemsAllowed: isWaiting,
      extraPickForAdsAllowed: isWaiting && adsLeft > 0,
    },
    ...told(ride),
    rewards,
  };
}

/** To the next floor, or to the end of the ride. */
function goUp(player: Player, ride: Ride): Sent<MoveAnswer> & { readonly state: Sent<GameState> } {
  const left = told(ride, true);
  count(player, 'elevatorFloors');
  if (ride.level === levelMaxOf[ride.playMode]) ride.step = 'GAME_OVER';
  else Object.assign(ride, { level: ride.level + 1, opened: [], step: 'PICK', isAtBomb: false });
  return { state: stateOf(ride), left };
}

function play(player: Player, ride: Ride, itemId: number): Sent<MoveAnswer> & { readonly state: Sent<GameState> } {
  const { doors, prizes } = ride.floors[ride.level]!;
  const door = doors[itemId];
  const mayOpen = door && ride.step === 'PICK' && !ride.opened.includes(itemId) && (!door.isPaid || ride.playMode === 'PREMIUM');
  if (!mayOpen) return refuse(409, `Door ${itemId} cannot be opened now.`);
  setRecoverable(player, recoveryType, ride.gameId, true);
  ride.opened.push(itemId);
  ride.isAtBomb = door.feature === BOMB;
  const rides = ridesOf(player);
  if (ride.isAtBomb) {
    // A pick that was paid when its ride was over counts for this one.
    if (rides.sparePicks > 0 && ride.extraPicksLeft > 0) [ride.isPickPaid, rides.sparePicks] = [true, rides.sparePicks - 1];
    ride.step = 'WAIT_BUY_EXTRA_PICK';
    return { state: stateOf(ride) };
  }
  ride.rewards.push(...(door.feature === ALL ? prizes : [prizes[door.feature - 1]!]));
  // Nobody pays for a door that could cost them the whole ride.
  const isSafe = doors.every(({ feature }) => feature !== BOMB);
  const isWorthMore =
    typeOf(ride.level) === 'gold' && isSafe && door.feature !== ALL && ride.extraPicksLeft > 0 && ride.opened.length === 1;
  if (!isWorthMore) return goUp(player, ride);
  ride.step = 'WAIT_BUY_EXTRA_PICK';
  return { state: stateOf(ride) };
}

function confirm(player: Player, ride: Ride, paidBy: 'NOTHING' | 'GEMS' | 'AD'): Sent<MoveAnswer> & { readonly state: Sent<GameState> } {
  if (ride.step !== 'WAIT_BUY_EXTRA_PICK') return refuse(409, 'There is no pick to decide about.');
  if (paidBy === 'GEMS' && !ride.isPickPaid) return refuse(402, 'The pick is not paid.');
  if (paidBy === 'AD' && (ride.adsLeft === 0 || ride.extraPicksLeft === 0)) return refuse(409, 'No film brings a pick here.');
  if (paidBy !== 'NOTHING') {
    if (paidBy === 'AD') ride.adsLeft--;
    else ride.isPickPaid = false;
    Object.assign(ride, { step: 'PICK', isAtBomb: false, extraPicksLeft: ride.extraPicksLeft - 1 });
    return { state: stateOf(ride) };
  }
  if (!ride.isAtBomb) return goUp(player, ride);
  const left = told(ride, true);
  end(player, ride);
  return { state: { ...stateOf({ ...ride, step: 'GAME_OVER' }), rewards: [] }, left };
}

const clientInfo = (player: Player, playMode: PlayMode) => ({
  assetKey: 'castle',
  showMaxCoinsReward: true,
  maxCoinsReward: sum(range(levelMaxOf[playMode] + 1).map((level) => coinsOn(level)[2]! * usualBet(player))),
});

export const elevatorStandIn = {
  ...standIn(ElevatorServer, {
    games: (player, { type }) => ({
      games:
        type === castleRide.gameType
          ? ridesOf(player).held.map(({ gameId, playMode }) => ({
              gameId,
              levelsInfo: levelsOf(playMode),
              clientInfo: clientInfo(player, playMode),
            }))
          : [],
    }),
    preview: (player, { type }) =>
      type === castleRide.gameType ? { preview: { levelsInfo, clientInfo: clientInfo(player, 'FREEMIUM') } } : {},
    state: (player, { gameId }) => stateOf(find(player, gameId)),
    play: (player, { gameId, itemId }) => play(player, find(player, gameId), itemId),
    confirmExtraPick(player, { gameId, paidBy }) {
      const ride = find(player, gameId);
      return { ...confirm(player, ride, paidBy), transactionId: `${gameId}-${ride.extraPicksLeft}` };
    },
    collect(player, { gameId }) {
      const ride = find(player, gameId);
      if (ride.step === 'WAIT_BUY_EXTRA_PICK') return refuse(409, 'First the player decides about the pick.');
      end(player, ride);
      return { rewards: grant(player, ride.rewards) };
    },
  }),
  ...standIn(DashesInfoServer, { info: () => ({ status: 'ACTIVE' }) }),
};
/** A building is as high as its ride goes. */
function levelsOf(playMode: PlayMode) {
  return playMode === 'PREMIUM' ? levelsInfo : { ...levelsInfo, premiumLevelMaxId: 0 };
}

playsHeroGame({
  ...castleRide,
  playMode: 'FREEMIUM',
  coolDownMs: hours(4),
  isAvailable: ({ level }) => level >= 8,
  begin: (player) => ridesOf(player).held[0]?.gameId ?? holdRide(player),
});

grants(SkuId.ELEVATOR_GAME, (player, { playMode }) => void holdRide(player, playMode === 'PREMIUM' ? 'PREMIUM' : 'FREEMIUM'));
// A ride waits in the inbox now and then.
hears(LevelledUp, (player, { level }) => {
  if (level % 12 === 0 && isOn(player, 'elevator-mini-game.as-sku')) holdBonus(player, 'PROMOTION', [item(SkuId.ELEVATOR_GAME, 1)]);
});
sells('SHINY_SHOW_GAME', [
  { cost: 40, currency: 'GEMS', items: [item(SkuId.ELEVATOR_GAME, { amount: 1, playMode: 'PREMIUM', openImmediately: false })] },
]);

sells(
  'SHINY_SHOW_EXTRA_PICK',
  (player) => {
    const ride = waitingRide(player);
    if (!ride || ride.isPickPaid || ride.extraPicksLeft === 0) return [];
    const items = [item(SkuId.EXTRA_PICKS, 1)];
    // The first bomb of all is on the house.
    const isFree = ride.isAtBomb && !ridesOf(player).hasHadFreePick;
    return [isFree ? { cost: 0, currency: 'FREE', items } : { cost: 5 + 5 * ride.level, currency: 'GEMS', items }];
  },
  {
    bought(player, { currency }) {
      if (currency === 'FREE') ridesOf(player).hasHadFreePick = true;
      giveExtraPick(player);
    },
  },
);
adReward(adPlacement, (player) => (waitingRide(player)?.adsLeft ? { rewardId: 'EXTRA_PICKS', lasts: hours(1) } : undefined));

/** Everybody gets a new act each week: so many floors. */
const week = { days: 7 };
const actRewards = (player: Player) => coinsAndGems(player, 25, 10);
const actOf = seasonal('elevatorAct', week, () => ({ goal: goal({ counts: 'elevatorFloors', target: 25 }) as Goal }));
pursues(
  actOf,
  (player, act) => [act(player).goal],
  (player, [goal]) => {
    if (isReached(goal)) holdBonus(player, 'PROMOTION', actRewards(player));
    tell(player, TimeChallengeMoved, { key: actChallengeKey, progress: goal.progress });
  },
);
timeChallenge(actChallengeKey, (player) => {
  const { progress, target } = actOf(player).goal;
  return {
    betIndex: 0,
    status: progress < target ? 'PROGRESS' : 'COMPLETED',
    progress,
    target,
    expiration: seasonAt(week).endsAt - clock.now(),
    betIndexMachines: [],
  };
});

operators({
  on: ['shinyShowProgressBar', 'glimShowMiniGameHoldOn'],
  assets: {
    'castle-freemium': [picture('intro', 'MiniGame/Elevator/castle')],
    'castle-premium': [picture('intro', 'MiniGame/Elevator/castle')],
  },
});
