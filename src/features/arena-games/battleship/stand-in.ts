import { clock } from '../../../runtime/clock.ts';
import { range, rangeWithout } from '../../../runtime/numbers.ts';
import { Random } from '../../../runtime/random.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { gemsFor, usualBet } from '../../../stand-in/economy.ts';
import { coinsAndGems, coinsWorthBets, grant, grants, type Item, item } from '../../../stand-in/inventory.ts';
import { operators, picture } from '../../../stand-in/operators.ts';
import { tell } from '../../../stand-in/people.ts';
import type { Player } from '../../../stand-in/player.ts';
import { refuse } from '../../../stand-in/refusal.ts';
import { sells } from '../../../stand-in/sales.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { hours } from '../../../stand-in/time.ts';
import { jackpotTypes } from '../kit/api.ts';
import { playsArenaGame } from '../kit/stand-in.ts';
import { featureGameId, FleetServer, FleetUpdated } from './server.ts';

const [columns, rows] = [6, 5];
/** Of each cycle: the lengths of its boats, and what finding them all is worth in bets. */
const boards = [
  { ships: [3, 2, 2], bets: 40 },
  { ships: [3, 3, 2], bets: 65 },
  { ships: [4, 3, 2], bets: 100 },
];
const betsForPart = 2;
const extraRewardFor = hours(6);
/** Each level of the jackpot takes so many hits. */
const jackpots = [
  { hits: 5, bets: 8 },
  { hits: 15, bets: 25 },
  { hits: 40, bets: 80 },
  { hits: 90, bets: 250 },
];
const chance = new Random();

/** Boats that neither cross nor touch at their sides, in free water. */
export function placeShips(lengths: readonly number[], random: Random): number[][] {
  for (;;) {
    const taken = new Set<number>();
    const ships = lengths.map((length) => {
      const [dx, dy] = random.chance(0.5) ? [1, 0] : [0, 1];
      const places = range(columns * rows)
        .filter((cell) => (cell % columns) + dx * (length - 1) < columns && Math.floor(cell / columns) + dy * (length - 1) < rows)
        .map((first) => range(length).map((part) => first + part * (dx + dy * columns)))
        .filter((cells) => cells.every((cell) => !taken.has(cell)));
      const ship = random.pick(places) ?? [];
      for (const cell of ship) taken.add(cell);
      return ship;
    });
    if (ships.every((ship) => ship.length > 0)) return ships;
  }
}

function newBoard(board: number) {
  const ships = placeShips(boards[board]!.ships, chance);
  const water = rangeWithout(columns * rows, ships.flat());
  const [multiplier, charm] = chance.sample(water, 2);
  return { board, ships, multiplier: multiplier!, charm: charm!, shot: [] as number[], raised: 1, begunAt: clock.now() };
}
type State = ReturnType<typeof newBoard> & { hits: number; strikes: number };

const boardReward = (player: Player, { board, raised }: State) => Math.round(boards[board]!.bets * usualBet(player) * raised);
const cycleRewards = (player: Player): Item[] => coinsAndGems(player, 150, 40);

const isCaptured = (ship: readonly number[], { shot }: State) => ship.every((cell) => shot.includes(cell));
function cellOf(index: number, state: State, rewards: readonly Item[] = []) {
  const ship = state.ships.find((cells) => cells.includes(index));
  return { index, state: ship ? (isCaptured(ship, state) ? ('CAPTURED' as const) : ('HIT' as const)) : ('MISS' as const), rewards };
}
const fleetOf = (state: State) => ({
  ships: state.ships.map((ship, index) => ({
    index,
    isCaptured: isCaptured(ship, state),
    partStates: ship.map((cell) =>
      isCaptured(ship, state) ? ('CAPTURED' as const) : state.shot.includes(cell) ? ('HIT' as const) : ('MISS' as const),
    ),
  })),
});

const common = (player: Player, { hits, strikes }: State) => ({
  optionalTokens: [{ type: 'AIR_STRIKE', amount: strikes }],
  jackpots: jackpots.map((jackpot, level) => ({
    type: jackpotTypes[level]!,
    amount: jackpot.bets * usualBet(player),
    progress: (hits % jackpot.hits) / jackpot.hits,
  })),
});

/** The cell, and for a squadron those beside it. */
function targetsOf(cell: number, shot: unknown): number[] {
  if (shot !== 'AIR_STRIKE') return [cell];
  const [x, y] = [cell % columns, Math.floor(cell / columns)];
  const around = [
    [0, 0],
    [0, -1],
    [1, 0],
    [0, 1],
    [-1, 0],
  ].map(([dx, dy]) => [x + dx!, y + dy!] as const);
  return around.flatMap(([cx, cy]) => (cx >= 0 && cx < columns && cy >= 0 && cy < rows ? cy * columns + cx : []));
}

export const battleshipRules = playsArenaGame<State>(featureGameId, {
  gameType: 'BOARD',
  flag: 'Tumblefold',
  tokens: { first: 8, limit: 20, spins: 5 },
  tickets: SkuId.TUMBLEFOLD_TOKENS,
  boosters: { [SkuId.TUMBLEFOLD_BOOSTER]: 'strikes' },
  begin: () => ({ ...newBoard(0), hits: 0, strikes: 1 }),
  price: (_, shot) => (shot === 'AIR_STRIKE' ? 0 : 1),

  board: (player, state) => ({
    ...common(player, state),
    jackpotId: 'pond',
    cycle: { currentBoard: state.board + 1, totalBoards: boards.length, completionRewards: cycleRewards(player) },
    board: {
      columns,
      rows,
      cells: state.shot.map((cell) => cellOf(cell, state)),
      ships: state.ships.flatMap((cells, index) => (isCaptured(cells, state) ? { index, cells, rewards: [] } : [])),
      reward: boardReward(player, state),
      extraReward: { rewards: [item(SkuId.GEMS, 15)], remainingMillis: state.begunAt + extraRewardFor - clock.now() },
    },
  }),

  play(player, state, shot, target) {
    const cell = Number(target);
    if (!(cell >= 0 && cell < columns * rows) || state.shot.includes(cell)) refuse(409, `Cell ${cell} cannot be shot at.`);
    if (shot === 'AIR_STRIKE' && state.strikes-- <= 0) refuse(402, 'There is no squadron left.');
    const before = new Set(state.ships.filter((ship) => isCaptured(ship, state)));
    const struck = targetsOf(cell, shot).filter((one) => !state.shot.includes(one));
    state.shot.push(...struck);

    const found = new Map<number, Item[]>();
    for (const one of struck) {
      const rewards: Item[] = [];
      if (one === state.multiplier) {
        const multiplier = chance.pick([1.25, 1.5])!;
        state.raised *= multiplier;
        rewards.push(item(SkuId.TUMBLEFOLD_BOARD_REWARD_MULTIPLIER, { multiplier }));
      }
      if (one === state.charm) rewards.push(item(SkuId.TUMBLEFOLD_TOKENS, 2));
      found.set(one, grant(player, rewards));
    }
    const hits = struck.filter((one) => state.ships.flat().includes(one)).length;
    const jackpotWins = jackpots.flatMap(({ hits: needed, bets }, level) => {
      const isWon = Math.floor((state.hits + hits) / needed) > Math.floor(state.hits / needed);
      return isWon ? { type: jackpotTypes[level]!, amount: bets * usualBet(player), progress: 1 } : [];
    });
    state.hits += hits;
    grant(
      player,
      jackpotWins.map(({ amount }) => item(SkuId.COINS, amount)),
    );

    const ships = state.ships.flatMap((cells, index) =>
      isCaptured(cells, state) && !before.has(cells)
        ? { index, cells, rewards: grant(player, [coinsWorthBets(player, cells.length * betsForPart)]) }
        : [],
    );
    const boardCompleted = state.ships.every((ship) => isCaptured(ship, state));
    const isInTime = clock.now() < state.begunAt + extraRewardFor;
    const isLast = state.board === boards.length - 1;
    const answer = {
      ...common(player, state),
      cells: struck.map((one) => cellOf(one, state, found.get(one))),
      ships,
      jackpotWins,
      reward: boardReward(player, state),
      boardCompleted,
      boardCompletionRewards: boardCompleted
        ? grant(player, [item(SkuId.COINS, boardReward(player, state)), ...(isInTime ? [item(SkuId.GEMS, 15)] : [])])
        : [],
      boardCycleCompletionRewards: boardCompleted && isLast ? grant(player, cycleRewards(player)) : [],
    };
    if (boardCompleted) Object.assign(state, newBoard((state.board + 1) % boards.length));
    tell(player, FleetUpdated, fleetOf(state), { confirm: false });
    return answer;
  },
});

grants(SkuId.TUMBLEFOLD_BOARD_REWARD_MULTIPLIER, () => {}); // the board keeps it
/** In bets, if it is aimed well. */
const strikeBrings = 40;
sells(
  'TUMBLEFOLD_BOOSTER',
  (player) => [{ cost: gemsFor(player, strikeBrings, 35), currency: 'GEMS', items: [item(SkuId.TUMBLEFOLD_BOOSTER, 1)] }],
  { event: 'Tumblefold' },
);

operators({
  on: ['TumblefoldTutorial'],
  settings: { TUMBLEFOLD: { tumblefold: { tooltipAutoCloseSeconds: 4, timerInfoButtonTooltipAutoCloseSeconds: 5 } } },
  assets: { tumblefold: [picture('welcomePopupImageUrl', 'Tumblefold/WelcomePopup/pond')] },
});

export const battleshipStandIn = standIn(FleetServer, { fleet: (player) => fleetOf(battleshipRules.stateOf(player)) });
