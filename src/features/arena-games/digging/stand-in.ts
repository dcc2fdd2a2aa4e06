import { clock } from '../../../runtime/clock.ts';
import { range, rangeWithout } from '../../../runtime/numbers.ts';
import { Random } from '../../../runtime/random.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { usualBet } from '../../../stand-in/economy.ts';
import { coinsAndGems, coinsWorthBets, grant, type Item, item } from '../../../stand-in/inventory.ts';
import { operators, picture } from '../../../stand-in/operators.ts';
import type { Player } from '../../../stand-in/player.ts';
import { refuse } from '../../../stand-in/refusal.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { hours } from '../../../stand-in/time.ts';
import { jackpotTypes } from '../kit/api.ts';
import { playsArenaGame } from '../kit/stand-in.ts';
import { DiggingCellState, DiggingMetaServer, featureGameId } from './server.ts';

const { EMPTY, COINS_ITEM, BOMB_ITEM, LUCKY_CHARM, BONUS_START, BONUS_COMPLETE } = DiggingCellState;
const [columns, rows] = [5, 4];
const cellCount = columns * rows;
/** Things that the dog collects over all boards: how many of each, and what they are worth together in bets. */
const things = [
  { type: 10, goal: 4, bets: 12 },
  { type: 11, goal: 5, bets: 20 },
  { type: 12, goal: 6, bets: 35 },
  { type: 13, goal: 8, gems: 30 },
];
const thingsOnBoard = 5;
/** A board is done when all its things are found. In bets. */
const boardBets = [20, 30, 45, 65, 90];
const extraRewardFor = hours(4);
const jackpots = [
  { digs: 10, bets: 6 },
  { digs: 30, bets: 20 },
  { digs: 80, bets: 70 },
  { digs: 200, bets: 220 },
];
const nightCells = 9;
const [nightCoinBets, nightPrizeBets] = [3, 15];
const chance = new Random();

function newBoard(board: number) {
  const found = range(thingsOnBoard).map(() => chance.pick(things)!.type);
  const others = [COINS_ITEM, COINS_ITEM, COINS_ITEM, BOMB_ITEM, LUCKY_CHARM, ...(chance.chance(0.5) ? [BONUS_START] : [])];
  const hidden = [...found, ...others];
  const cells: number[] = chance.shuffle([...hidden, ...range(cellCount - hidden.length).map(() => EMPTY)]);
  return { board, cells, opened: [] as number[], detected: [] as number[], begunAt: clock.now() };
}
const newNight = () => ({
  cells: chance.shuffle([BONUS_COMPLETE, ...range(nightCells - 1).map((i) => (i < 6 ? COINS_ITEM : EMPTY))]),
  opened: [] as number[],
});
const fresh = () => ({
  ...newBoard(0),
  counts: {} as Record<number, number>,
  digs: 0,
  whistles: 1,
  detectors: 1,
  night: undefined as ReturnType<typeof newNight> | undefined,
});
type State = ReturnType<typeof fresh>;

const isThing = (state: number) => state >= 10 && state <= 30;
const thingReward = (player: Player, { bets, gems = 0 }: (typeof things)[number]) =>
  bets === undefined ? item(SkuId.GEMS, gems) : coinsWorthBets(player, bets);
const cycleRewards = (player: Player) => coinsAndGems(player, 120, 25);

const cellOf = (index: number, state: number, rewards: readonly Item[] = []) => ({ index, state, rewards, jackpots: [] });
const common = (player: Player, state: State) => ({
  optionalTokens: [
    { type: 'WHISTLE', amount: state.whistles },
    { type: 'DETECTOR', amount: state.detectors },
  ],
  jackpots: jackpots.map(({ digs, bets }, level) => ({
    type: jackpotTypes[level]!,
    amount: bets * usualBet(player),
    progress: (state.digs % digs) / digs,
  })),
  detected: state.detected,
  bonus: state.night && { cells: state.night.opened.map((cell) => cellOf(cell, state.night!.cells[cell]!)) },
});
const closedCells = ({ opened }: State) => rangeWithout(cellCount, opened);

/** A bomb opens what lies beside it, and another bomb there does the same. */
function blownUp(first: readonly number[], { cells, opened }: State): number[] {
  const all = [...first];
  for (const cell of all) {
    if (cells[cell] !== BOMB_ITEM) continue;
    const [x, y] = [cell % columns, Math.floor(cell / columns)];
    for (const [nx, ny] of [
      [x - 1, y],
      [x + 1, y],
      [x, y - 1],
      [x, y + 1],
    ] as const) {
      const next = ny * columns + nx;
      if (nx >= 0 && nx < columns && ny >= 0 && ny < rows && !all.includes(next) && !opened.includes(next)) all.push(next);
    }
  }
  return all;
}

function open(player: Player, state: State, index: number) {
  const found = state.cells[index]!;
  state.opened.push(index);
  const rewards: Item[] = [];
  if (isThing(found)) {
    const thing = things.find(({ type }) => type === found)!;
    state.counts[found] = (state.counts[found] ?? 0) + 1;
    if (state.counts[found] === thing.goal) {
      state.counts[found] = 0;
      rewards.push(thingReward(player, thing));
    }
  }
  if (found === COINS_ITEM) rewards.push(coinsWorthBets(player, 2));
  if (found === LUCKY_CHARM) state[chance.pick(['whistles', 'detectors'] as const)]++;
  if (found === BONUS_START) state.night = newNight();
  const wins = jackpots.flatMap(({ digs, bets }, level) =>
    (state.digs + 1) % digs === 0 ? { type: jackpotTypes[level]!, amount: bets * usualBet(player) } : [],
  );
  state.digs++;
  grant(player, [...rewards, ...wins.map(({ amount }) => item(SkuId.COINS, amount))]);
  return { ...cellOf(index, found, rewards), jackpots: wins };
}

function digByNight(player: Player, state: State, cell: number) {
  const night = state.night ?? refuse(409, 'The night garden is closed.');
  const found = night.cells[cell];
  if (found === undefined || night.opened.includes(cell)) refuse(409, `Cell ${cell} cannot be dug up by night.`);
  night.opened.push(cell);
  if (found === BONUS_COMPLETE) state.night = undefined;
  const bets = found === BONUS_COMPLETE ? nightPrizeBets : found === COINS_ITEM ? nightCoinBets : 0;
  return cellOf(cell, found, bets ? grant(player, [coinsWorthBets(player, bets)]) : []);
}

/** Which cells a move opens. */
function cellsOf(state: State, kind: unknown, cell: number): number[] {
  if (kind === 'DETECTOR') {
    if (state.detectors <= 0) refuse(402, 'There is no detector left.');
    const hidden = closedCells(state).filter((one) => isThing(state.cells[one]!) && !state.detected.includes(one));
    if (hidden.length > 0) state.detectors--;
    state.detected.push(...chance.sample(hidden, 2));
    return [];
  }
  if (kind === 'WHISTLE') {
    if (state.whistles-- <= 0) refuse(402, 'There is no whistle left.');
    return chance.sample(closedCells(state), 3);
  }
  if (!closedCells(state).includes(cell)) refuse(409, `Cell ${cell} cannot be dug up.`);
  return [cell];
}

export const diggingRules = playsArenaGame<State>(featureGameId, {
  gameType: 'BOARD',
  flag: 'DiggingDog',
  tokens: { first: 6, limit: 15, spins: 6 },
  tickets: SkuId.DIGGING_DOG_TOKENS,
  begin: fresh,
  price: (_, kind) => (kind === 'TOKEN' ? 1 : 0),
  /** Nobody leaves the night garden without its treasure. */
  end(player, state) {
    if (state.night) grant(player, [coinsWorthBets(player, nightPrizeBets)]);
    state.night = undefined;
  },

  board: (player, state) => ({
    ...common(player, state),
    jackpotId: 'garden',
    cycle: { currentBoard: state.board + 1, totalBoards: boardBets.length, completionRewards: cycleRewards(player) },
    board: {
      columns,
      rows,
      cells: state.opened.map((cell) => cellOf(cell, state.cells[cell]!)),
      reward: boardBets[state.board]! * usualBet(player),
      extraReward: { rewards: [item(SkuId.GEMS, 10)], remainingMillis: state.begunAt + extraRewardFor - clock.now() },
    },
  }),

  play(player, state, kind, target) {
    const cell = Number(target);
    if (kind === 'BONUS') return { cells: [digByNight(player, state, cell)], ...common(player, state) };
    if (state.night) refuse(409, 'The dog is in the night garden.');
    const cells = blownUp(cellsOf(state, kind, cell), state).map((one) => open(player, state, one));
    state.detected = state.detected.filter((one) => !state.opened.includes(one));
    const boardCompleted = state.cells.every((found, one) => !isThing(found) || state.opened.includes(one));
    const isInTime = clock.now() < state.begunAt + extraRewardFor;
    const isLast = state.board === boardBets.length - 1;
    const result = {
      cells,
      boardCompleted,
      boardCompletionRewards: boardCompleted ? grant(player, coinsAndGems(player, boardBets[state.board]!, isInTime ? 10 : 0)) : [],
      boardCycleCompletionRewards: boardCompleted && isLast ? grant(player, cycleRewards(player)) : [],
    };
    if (boardCompleted) Object.assign(state, newBoard((state.board + 1) % boardBets.length));
    return { ...result, ...common(player, state) };
  },
});

operators({
  assets: {
    digging_dog: [
      ...things.map(({ type }) => picture(`item_${type}`, `DiggingDog/item-${type}`)),
      picture('bonusArenaBackgroundUrl', 'DiggingDog/BonusArena/night'),
    ],
  },
});

export const diggingStandIn = standIn(DiggingMetaServer, {
  getMetaInfo(player) {
    const { counts } = diggingRules.stateOf(player);
    return {
      items: things.map((thing) => ({
        type: thing.type,
        count: counts[thing.type] ?? 0,
        goal: thing.goal,
        possibleRewards: [thingReward(player, thing)],
      })),
    };
  },
  getBonusMetaInfo: (player) => ({ possibleAmount: (6 * nightCoinBets + nightPrizeBets) * usualBet(player) }),
});
