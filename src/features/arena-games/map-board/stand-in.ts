import { clock } from '../../../runtime/clock.ts';
import { range } from '../../../runtime/numbers.ts';
import { Random } from '../../../runtime/random.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { usualBet } from '../../../stand-in/economy.ts';
import { coinsAndGems, coinsWorthBets, grant, type Item, item } from '../../../stand-in/inventory.ts';
import { operators } from '../../../stand-in/operators.ts';
import type { Player } from '../../../stand-in/player.ts';
import { refuse } from '../../../stand-in/refusal.ts';
import { sells } from '../../../stand-in/sales.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { hours } from '../../../stand-in/time.ts';
import { playsArenaGame } from '../kit/stand-in.ts';
import { featureGameId, MapCrazeServer } from './server.ts';

/** The maps of a cycle, and what reaching the oasis is worth in bets. */
const boards = [
  { rows: 5, columns: 7, gifts: 5, bets: 22 },
  { rows: 6, columns: 8, gifts: 7, bets: 32 },
  { rows: 7, columns: 10, gifts: 9, bets: 55 },
];
const extraRewardFor = hours(5);
/** How many tiles a spin leads on. Water adds two. */
const steps = [[1, 55], [2, 25], [3, 14], [4, 6]] as const; // prettier-ignore
const waterSteps = 2;
const chance = new Random();

const gifts = {
  coins: (player: Player) => coinsWorthBets(player, 3),
  gems: () => item(SkuId.GEMS, 3),
  carrots: () => item(SkuId.MAP_CRAZE_TOKENS, 2),
  water: () => item(SkuId.MAP_CRAZE_ENERGY, 1),
};
type Gift = keyof typeof gifts;

function newBoard(board: number) {
  const { rows, columns, gifts: count } = boards[board]!;
  const start = Math.floor(rows / 2) * columns;
  const sand = range(rows * columns).filter((tile) => tile !== start && tile % columns !== columns - 1);
  const kinds = Object.keys(gifts) as Gift[];
  const hidden = chance.sample(sand, count).map((tile): [number, Gift] => [tile, chance.pick(kinds)!]);
  return { board, path: [start], hidden, begunAt: clock.now() };
}
const fresh = () => ({ ...newBoard(0), energy: 1 });
type State = ReturnType<typeof fresh>;

const cycleRewards = (player: Player) => [...coinsAndGems(player, 110, 25), item(SkuId.HIT_GAME, 1)];
const optionalTokens = ({ energy }: State) => [{ type: 'Energy', amount: energy, appliedAmount: 0 }];

/** A neighbour of a tile, more often one that is nearer to the oasis. */
function nextTile({ board }: State, tile: number): number {
  const { rows, columns } = boards[board]!;
  const [x, y] = [tile % columns, Math.floor(tile / columns)];
  return chance.weighted([
    [tile + 1, 60],
    [tile - columns, y > 0 ? 17 : 0],
    [tile + columns, y < rows - 1 ? 17 : 0],
    [tile - 1, x > 0 ? 6 : 0],
  ]);
}
const isOasis = ({ board }: State, tile: number) => tile % boards[board]!.columns === boards[board]!.columns - 1;

function step(player: Player, state: State) {
  const pawnTileIndex = nextTile(state, state.path.at(-1)!);
  state.path.push(pawnTileIndex);
  const found = state.hidden.find(([tile]) => tile === pawnTileIndex);
  state.hidden = state.hidden.filter((gift) => gift !== found);
  return { pawnTileIndex, rewards: found ? grant(player, [gifts[found[1]](player)]) : [] };
}

const extraReward = (): Item[] => [item(SkuId.GEMS, 8)];

export const mapRules = playsArenaGame<State>(featureGameId, {
  gameType: 'BOARD',
  flag: 'MapCraze',
  tokens: { first: 6, limit: 15, spins: 6 },
  tickets: SkuId.MAP_CRAZE_TOKENS,
  boosters: { [SkuId.MAP_CRAZE_ENERGY]: 'energy' },
  begin: fresh,
  price: (_, how) => (how === 'Energy' ? 0 : 1),

  board(player, state) {
    const { rows, columns, bets } = boards[state.board]!;
    const typeOf = (tile: number) => (state.path.includes(tile) ? 'path' : isOasis(state, tile) ? 'final' : 'empty');
    return {
      optionalTokens: optionalTokens(state),
      jackpotId: 'oasis',
      cycle: { currentBoard: state.board + 1, totalBoards: boards.length, completionRewards: cycleRewards(player) },
      board: {
        boardId: `desert-${state.board}`,
        rows,
        columns,
        tiles: range(rows * columns).map(typeOf),
        pawnTileIndex: state.path.at(-1),
        reward: bets * usualBet(player),
        markedTiles: state.hidden.map(([tile]) => tile),
        extraReward: { rewards: extraReward(), remainingMillis: state.begunAt + extraRewardFor - clock.now() },
      },
    };
  },

  play(player, state, how) {
    if (how !== 'TOKEN' && how !== 'Energy') refuse(409, `The camel does not go for ${String(how)}.`);
    if (how === 'Energy' && state.energy-- <= 0) {
      state.energy = 0;
      refuse(402, 'There is no water left.');
    }
    const count = chance.weighted(steps) + (how === 'Energy' ? waterSteps : 0);
    const cells: ReturnType<typeof step>[] = [];
    while (cells.length < Math.min(count, 5) && !isOasis(state, state.path.at(-1)!)) cells.push(step(player, state));
    const rewards = chance.chance(0.15) ? grant(player, [gifts.carrots()]) : [];
    const boardCompleted = isOasis(state, state.path.at(-1)!);
    const isInTime = clock.now() < state.begunAt + extraRewardFor;
    const isLast = state.board === boards.length - 1;
    const result = {
      boardId: `desert-${state.board}`,
      cells,
      rewards,
      boardCompleted,
      boardCompletionRewards: boardCompleted ? grant(player, [coinsWorthBets(player, boards[state.board]!.bets)]) : [],
      boardCompletionExtraRewards: boardCompleted && isInTime ? grant(player, extraReward()) : [],
      boardCycleCompletionRewards: boardCompleted && isLast ? grant(player, cycleRewards(player)) : [],
    };
    if (boardCompleted) Object.assign(state, newBoard((state.board + 1) % boards.length));
    return { ...result, optionalTokens: optionalTokens(state) };
  },
});

sells('MAP_CRAZE_ENERGY', [{ cost: 50, currency: 'GEMS', items: [item(SkuId.MAP_CRAZE_ENERGY, 1)] }], { event: 'MapCraze' });
operators({ settings: { MAP_CRAZE: { mapCraze: { tooltipAutoCloseSeconds: 4, timerInfoButtonTooltipAutoCloseSeconds: 5 } } } });

export const mapStandIn = standIn(MapCrazeServer, {
  getBoardMetaInfo: (player) => ({ possibleRewards: Object.values(gifts).map((gift) => gift(player)) }),
});
