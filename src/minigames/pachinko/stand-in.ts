/** The server's side: which boards a player holds, how their balls fall, and what that pays. */

import { unfinishedOf } from '../../features/shared/recovery/stand-in.ts';
import { tierOf } from '../../offers/loyalty/stand-in.ts';
import { range, sum } from '../../runtime/numbers.ts';
import { Random } from '../../runtime/random.ts';
import { flag, int, maybe, num, type Of, reader } from '../../runtime/record.ts';
import { segments } from '../../runtime/server/flags.ts';
import { currencies, SkuId } from '../../runtime/server/kinds.ts';
import { document } from '../../stand-in/documents.ts';
import { coinsFor, usualBet } from '../../stand-in/economy.ts';
import { onlyFor } from '../../stand-in/flags.ts';
import { grant, grants, type Item, item } from '../../stand-in/inventory.ts';
import { operators, text } from '../../stand-in/operators.ts';
import { keeps, type Player } from '../../stand-in/player.ts';
import { refuse } from '../../stand-in/refusal.ts';
import { type Offer, sells } from '../../stand-in/sales.ts';
import { type Sent, standIn } from '../../stand-in/stand-in.ts';
import { holdBonus } from '../../store/user-bonuses/stand-in.ts';
import { PachinkoPinType } from './api.ts';
import { type BoardKind, boardPlans } from './boards.stand-in.ts';
import { hitsIn, pathsOf } from './paths.stand-in.ts';
import { type BallRecord, type GameRecord, PachinkoServer } from './server.ts';

const heatBoard = 2;
/** Win in usual bets, and the balls that a jackpot pin gives. */
const boards: Readonly<Record<BoardKind, { balls: number; bets: number; jackpotBalls: number; pegs: number }>> = {
  regular: { balls: 5, bets: 60, jackpotBalls: 3, pegs: 0 },
  heat: { balls: 6, bets: 160, jackpotBalls: 6, pegs: 4 },
};
/** From the left wall to the middle: colour, and what a ball brings of the best bucket. */
const bucketsOf: Readonly<Record<BoardKind, readonly (readonly [color: string, share: number])[]>> = {
  regular: [
    ['BLUE', 0.15],
    ['GREEN', 0.3],
    ['GOLD', 0.6],
    ['PURPLE', 1],
  ],
  heat: [
    ['BLUE', 0.1],
    ['WHITE', 0.2],
    ['GREEN', 0.35],
    ['RED', 0.6],
    ['PURPLE', 1],
  ],
};
const [redPays, pegPays] = [2, 1.5];
const manyPegs = 5;
const mostExtraBalls = 1;

/** What a board's reward item may say of it. Others give a board only its id. */
const boardFrom = reader({
  boardId: int,
  balls: maybe(int),
  maxWin: maybe(num),
  /** More than the jackpot pin has by itself. */
  jackpotBalls: maybe(int),
  isDeluxe: flag,
  /** They were bought before the board was put off. */
  hasNets: flag,
});
type BoardData = Of<typeof boardFrom>;

type HeldBall = Sent<BallRecord> & { readonly type: string };
interface HeldGame {
  readonly gameId: string;
  readonly data: BoardData;
  readonly maxWin: number;
  balls: HeldBall[];
  coins: number;
  gems: number;
  /** Won, and not yet played. */
  jackpotBalls: number;
  /** Pins whose reward is gone. */
  taken: number[];
  usedPegs: number[];
  hasNets: boolean;
  extraBalls: number;
}
export const pachinkoOf = keeps('pachinko', () => ({ count: 0, current: '', games: [] as HeldGame[] }));

const kindOf = ({ boardId }: Pick<BoardData, 'boardId'>): BoardKind => (boardId === heatBoard ? 'heat' : 'regular');
const pegsOf = (data: BoardData) => boards[kindOf(data)].pegs && boards[kindOf(data)].pegs * (data.isDeluxe ? 2 : 1);
const ballsOn = (data: BoardData) => data.balls ?? boards[kindOf(data)].balls + (data.isDeluxe ? 2 : 0);
const drumOf = (data: BoardData) => boards[kindOf(data)].jackpotBalls * (data.isDeluxe ? 2 : 1) + (data.jackpotBalls ?? 0);

function newGame(player: Player, data: BoardData, gameId: string): HeldGame {
  const usual = boards[kindOf(data)];
  const count = ballsOn(data);
  const ball = (i: number): HeldBall => ({
    dropped: false,
    type: i === count - 1 ? 'red' : 'green',
    bucketIndex: -1,
    usedGoldenPegCount: 0,
    newGoldenPegHits: 0,
  });
  return {
    gameId,
    data,
    maxWin: Math.round(data.maxWin ?? usual.bets * usualBet(player)),
    balls: range(count).map(ball),
    coins: 0,
    gems: 0,
    jackpotBalls: 0,
    taken: [],
    usedPegs: [],
    hasNets: data.hasNets,
    extraBalls: 0,
  };
}

const recoveryOf = ({ data }: HeldGame) => `PACHINKO:${data.boardId}`;

export function holdBoard(player: Player, data: BoardData): HeldGame {
  const held = pachinkoOf(player);
  const game = newGame(player, data, `pachinko-${player.id}-${++held.count}`);
  held.games.push(game);
  unfinishedOf(player).recoverableTypes.push(recoveryOf(game));
  return game;
}
grants(SkuId.PACHINKO, (player, data) => void holdBoard(player, boardFrom(data)));

function drop(player: Player, game: HeldGame): void {
  const held = pachinkoOf(player);
  held.games = held.games.filter((one) => one !== game);
  const { recoverableTypes } = unfinishedOf(player);
  const place = recoverableTypes.indexOf(recoveryOf(game));
  if (place >= 0) recoverableTypes.splice(place, 1);
}

const hasBegun = ({ balls }: HeldGame) => balls.some(({ dropped }) => dropped);
function onBoard(player: Player, boardId: string): HeldGame | undefined {
  const games = pachinkoOf(player).games.filter(({ data }) => String(data.boardId) === boardId || boardId === '');
  return games.find(hasBegun) ?? games.find(({ data }) => data.isDeluxe) ?? games[0];
}
const gameOf = (player: Player, gameId: string) =>
  pachinkoOf(player).games.find((game) => game.gameId === gameId) ?? refuse(404, `No game ${gameId} is held.`);
const current = (player: Player) => pachinkoOf(player).games.find(({ gameId }) => gameId === pachinkoOf(player).current);

// --- what it shows ------------------------------------------------------------------------------------------------

const goldenPins = (kind: BoardKind) => boardPlans[kind].pins.filter((pin) => pin.kind === 'GOLDEN').map(({ id }) => id);
const activePegs = (game: HeldGame) =>
  goldenPins(kindOf(game.data))
    .slice(0, pegsOf(game.data))
    .filter((id) => !game.usedPegs.includes(id));

const rewardsOn = ({ data, taken }: HeldGame, { id, kind }: { id: number; kind: string }): Item[] =>
  taken.includes(id)
    ? []
    : kind === 'JACKPOT'
      ? [item(SkuId.PACHINKO_INTERNAL_JACKPOT_BALLS, drumOf(data))]
      : kind === 'REWARD'
        ? [item(SkuId.GEMS, data.isDeluxe ? 10 : 3)]
        : [];

/** 1,437,201 is 1,400,000: what stands on a bucket is read while balls fall. */
const twoDigits = (amount: number) => Number(amount.toPrecision(2));
/** The best bucket. Each ball may hit the drum, so a good game brings what the board promises, and a usual one some 60 % of it. */
const bestBucket = ({ data, maxWin }: HeldGame) => Math.max(100, twoDigits(maxWin / (0.58 * ballsOn(data) * (1 + drumOf(data)))));
const sharesOf = (kind: BoardKind) => {
  const left = bucketsOf[kind];
  return [...left, ...left.slice(0, -1).reverse()];
};
const bucketsIn = (game: HeldGame) =>
  sharesOf(kindOf(game.data)).map(([color, share]) => ({ color, coins: Math.round(bestBucket(game) * share) }));

const wonBy = ({ coins, gems, jackpotBalls }: HeldGame): Item[] => [
  ...(coins > 0 ? [item(SkuId.COINS, coins)] : []),
  ...(gems > 0 ? [item(SkuId.GEMS, gems)] : []),
  ...(jackpotBalls > 0 ? [item(SkuId.PACHINKO_INTERNAL_JACKPOT_BALLS, jackpotBalls)] : []),
];
const isOver = ({ balls, jackpotBalls }: HeldGame) => jackpotBalls === 0 && balls.every(({ dropped }) => dropped);
const offersFor = (game: HeldGame) => (isOver(game) && game.extraBalls < mostExtraBalls ? ['EXTRA_BALL'] : []);
const canBuyNets = (game: HeldGame) => kindOf(game.data) === 'heat' && !game.hasNets && !isOver(game);

function told(game: HeldGame): Sent<GameRecord> {
  const { data, gameId, maxWin, balls, coins } = game;
  const kind = kindOf(data);
  return {
    gameId,
    boardType: kind === 'heat' ? 'HEAT' : 'REGULAR',
    gameMode: data.isDeluxe ? 'DELUXE' : 'REGULAR',
    bucketsCount: boardPlans[kind].buckets,
    buckets: bucketsIn(game),
    pins: boardPlans[kind].pins.map((pin) => ({
      id: pin.id,
      type: pin.kind === 'JACKPOT' ? 'jackpot' : String(PachinkoPinType[pin.kind]),
      x: pin.x,
      y: pin.y,
      rewards: rewardsOn(game, pin),
    })),
    balls,
    totalCoinsReward: coins,
    maxWin,
    additionalJackpotBalls: hasBegun(game) ? 0 : (data.jackpotBalls ?? 0),
    totalGoldenPegsCount: pegsOf(data),
    goldenPegMultiplier: pegPays,
    netBoosterAvailable: kind === 'heat',
    netBoosterPurchaseAvailable: canBuyNets(game),
    wonRewards: wonBy(game),
    availableOffers: offersFor(game),
  };
}

// --- how it pays --------------------------------------------------------------------------------------------------

interface Way {
  readonly bucketIndex: number;
  readonly pinIds: readonly number[];
}
const chance = new Random();

/** What one ball brings on its way. A pin gives its reward once, a golden peg raises the bucket, a net pays it again. */
function land(player: Player, game: HeldGame, type: string, { bucketIndex, pinIds }: Way) {
  const { pins } = boardPlans[kindOf(game.data)];
  const pegs = activePegs(game).filter((id) => pinIds.includes(id));
  const nets = game.hasNets ? [{ id: bucketIndex, hits: 1 + chance.next(2) }] : [];
  const times = (type === 'red' ? redPays : 1) * (pegs.length > 0 ? pegPays : 1) * (1 + 0.5 * sum(nets.map(({ hits }) => hits)));
  const coins = Math.round(bucketsIn(game)[bucketIndex]!.coins * times);
  const paying = pins.filter(({ id }) => pinIds.includes(id) && !game.taken.includes(id));
  const pinRewards = paying.flatMap((pin) => rewardsOn(game, pin));
  game.taken.push(...paying.flatMap((pin) => (rewardsOn(game, pin).length > 0 ? pin.id : [])));
  game.usedPegs.push(...pegs);
  game.coins += coins;
  for (const { skuId, skuData } of pinRewards)
    if (skuId === SkuId.GEMS) game.gems += skuData.amount!;
    else game.jackpotBalls += skuData.amount!;
  const ball: HeldBall = {
    dropped: true,
    type,
    bucketIndex,
    pins: hitsIn(pinIds),
    netHits: nets,
    usedGoldenPegCount: game.usedPegs.length,
    newGoldenPegHits: pegs.length,
  };
  return { ball, bucketRewards: [item(SkuId.COINS, coins)], pinRewards };
}

const pathsFor = ({ data }: HeldGame) => pathsOf(kindOf(data), pegsOf(data) > manyPegs);

export const pachinkoStandIn = standIn(PachinkoServer, {
  getStartConfig(player, { boardId }) {
    const game = onBoard(player, boardId);
    if (!game) return {};
    pachinkoOf(player).current = game.gameId;
    return { game: told(game) };
  },
  getPreviews: (player, { requests }) => ({
    gamePreviewBatch: requests.map(({ skuData }) => told(newGame(player, boardFrom(skuData), ''))),
  }),
  dropBall(player, { gameId, ball: place, socket }) {
    const game = gameOf(player, gameId);
    const before = game.balls[place] ?? refuse(422, `There is no ball ${place}.`);
    const answer = (droppedBall: HeldBall, bucketRewards: Item[], pinRewards: Item[]) => ({
      droppedBall,
      remainingBalls: game.balls.filter(({ dropped }) => !dropped).length,
      totalRewards: wonBy(game),
      bucketRewards,
      pinRewards,
      netBoosterPurchaseAvailable: canBuyNets(game),
      availableOffers: offersFor(game),
    });
    if (before.dropped) return answer(before, [], []);
    const ways = pathsFor(game).balls.filter((one) => one.socket === socket);
    const way = chance.pick(ways) ?? refuse(422, `There is no socket ${socket}.`);
    const landed = land(player, game, before.type, { bucketIndex: way.bucketIndex, pinIds: way.path.map(({ pinId }) => pinId) });
    game.balls[place] = landed.ball;
    return answer(landed.ball, landed.bucketRewards, landed.pinRewards);
  },
  playJackpot(player, { gameId }) {
    const game = gameOf(player, gameId);
    const count = game.jackpotBalls;
    game.jackpotBalls = 0;
    const ways = chance.sample(pathsFor(game).jackpotBalls, count);
    const pinIdsOf = (way: (typeof ways)[number]) => way.path.flatMap(({ entryType, id }) => (entryType === 'Pin' ? id : []));
    const landed = ways.map((way) => land(player, game, 'green', { bucketIndex: way.bucketIndex, pinIds: pinIdsOf(way) }));
    const balls = landed.map(({ ball }) => ball);
    game.balls.push(...balls);
    const drums = boardPlans[kindOf(game.data)].pins.filter(({ kind }) => kind === 'JACKPOT').map(({ id }) => id);
    const pinsToReInit = game.balls.some(({ dropped }) => !dropped) ? drums : [];
    game.taken = game.taken.filter((id) => !pinsToReInit.includes(id));
    return {
      totalRewards: wonBy(game),
      jackpotRewards: landed.flatMap(({ bucketRewards, pinRewards }) => [...bucketRewards, ...pinRewards]),
      pinsToReInit,
      balls,
      availableOffers: offersFor(game),
      netBoosterPurchaseAvailable: canBuyNets(game),
      newUsedGoldenPegsCount: game.usedPegs.length,
    };
  },
  finish(player, { gameId }) {
    const game = gameOf(player, gameId);
    if (!isOver(game)) refuse(409, 'There are balls left.');
    drop(player, game);
    return { rewards: grant(player, wonBy(game)) };
  },
  postpone(player, { boardId }) {
    const game = onBoard(player, boardId);
    if (game && !hasBegun(game)) {
      drop(player, game);
      holdBonus(player, 'PACHINKO_REWARD', [item(SkuId.PACHINKO, { ...game.data, hasNets: game.hasNets })]);
    }
    return {};
  },
});

// --- what it sells ------------------------------------------------------------------------------------------------

grants(SkuId.PACHINKO_NET_BOOSTER, (player) => {
  const game = current(player);
  if (game) game.hasNets = true;
});
grants(SkuId.PACHINKO_EXTRA_BALL, (player) => {
  const game = current(player);
  if (!game) return;
  game.extraBalls++;
  game.balls.push({ dropped: false, type: 'red', bucketIndex: -1, usedGoldenPegCount: 0, newGoldenPegHits: 0 });
});
const whileItLasts = (isThere: (game: HeldGame) => boolean, offer: Offer) => (player: Player) => {
  const game = current(player);
  return game && isThere(game) ? [offer] : [];
};
sells('PACHINKO_NET_BOOSTER', whileItLasts(canBuyNets, { cost: 25, currency: 'GEMS', items: [item(SkuId.PACHINKO_NET_BOOSTER)] }));
sells(
  'PACHINKO_EXTRA_BALL',
  whileItLasts((game) => offersFor(game).length > 0, { cost: 15, currency: 'GEMS', items: [item(SkuId.PACHINKO_EXTRA_BALL)] }),
);

/** Brings about what its price is worth in the store, and may bring much more. */
const deluxe = (player: Player, boardId: number, cost: number, more: { balls?: number; jackpotBalls?: number } = {}): Offer => ({
  cost,
  items: [item(SkuId.PACHINKO, { boardId, openImmediately: false, isDeluxe: true, maxWin: 4 * coinsFor(player, cost), ...more })],
});
sells('PACHINKO_DELUXE', (player) => [deluxe(player, 1, 2.99)]);
sells('PACHINKO_HEAT_DELUXE', (player) => [
  { ...deluxe(player, heatBoard, 4.99), alternativeOptions: [{ currencyId: currencies.GLIM_BUCKS, cost: 4.99 }] },
]);
for (const [pageType, prices] of [
  ['PACHINKO_OPTIONS_1', [2.99, 4.99, 9.99]],
  ['PACHINKO_OPTIONS_2', [4.99, 9.99, 19.99]],
  ['PACHINKO_OPTIONS_3', [9.99, 19.99, 49.99]],
] as const)
  sells(pageType, (player) => prices.map((cost, i) => deluxe(player, heatBoard, cost, { balls: 7 + 2 * i, jackpotBalls: 4 * i })));

// --- who has what -------------------------------------------------------------------------------------------------

operators({
  on: [segments.PACHINKO, segments.PACHINKO_DELUXE, 'pachinkoBlazeBolts', 'pachinkoNetBooster'],
  assets: {
    pachinko_path_blaze_bolts: [
      text(
        'manifest_regular_0',
        document('pachinko/regular_0.json', () => pathsOf('regular', false)),
      ),
      text(
        'manifest_heat_0',
        document('pachinko/heat_0.json', () => pathsOf('heat', false)),
      ),
      text(
        'manifest_heat_1',
        document('pachinko/heat_1.json', () => pathsOf('heat', true)),
      ),
    ],
  },
});
onlyFor('pachinkoMultiOptionFirstMilestone', ({ level }) => level >= 20);
onlyFor('pachinkoMultiOptionSecondMilestone', ({ level }) => level >= 50);
onlyFor('pachinkoMultiOptionThirdMilestone', ({ level }) => level >= 90);
onlyFor('pachinkoNetBoosterAdditionalTutorial', ({ level }) => level >= 40);
onlyFor('isPachinkoVipPlayer', (player) => tierOf(player).statusId >= 4);
onlyFor('isPachinkoInnerCirclePlayer', (player) => tierOf(player).statusId >= 7);
