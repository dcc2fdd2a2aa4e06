import { range, rangeWithout } from '../../../runtime/numbers.ts';
import { Random } from '../../../runtime/random.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { gemsFor, usualBet } from '../../../stand-in/economy.ts';
import { isRunning } from '../../../stand-in/flags.ts';
import { coinsWorthBets, grant, type Item, item } from '../../../stand-in/inventory.ts';
import { operators, picture } from '../../../stand-in/operators.ts';
import type { Player } from '../../../stand-in/player.ts';
import { refuse } from '../../../stand-in/refusal.ts';
import { sells } from '../../../stand-in/sales.ts';
import { tradesGood } from '../../clans/wall/wall.stand-in.ts';
import { jackpotTypes } from '../kit/api.ts';
import { playsArenaGame } from '../kit/stand-in.ts';
import { BLASTED, featureGameId } from './server.ts';

/** The boards of a cycle: how many blocks stand in each row, and what clearing them is worth in bets. */
const boards = [
  { layoutId: 'snowdrift', rows: [2, 3, 4], bets: 14 },
  { layoutId: 'igloo', rows: [2, 4, 5], bets: 20 },
  { layoutId: 'snowflake', rows: [3, 4, 5, 4], bets: 36 },
];
const blocksIn = (board: number) => boards[board]!.rows.reduce((all, row) => all + row, 0);
/** Each level is won with so many blocks, and nobody knows in which. */
const jackpots = [
  { blocks: 12, bets: 6 },
  { blocks: 35, bets: 20 },
  { blocks: 90, bets: 70 },
  { blocks: 220, bets: 220 },
];
const targets = { PICK_A_BOOM: 2, SUPER_BOOM: 4 };
const chance = new Random();

type Content = 'snow' | 'coins' | 'gems' | 'bombs' | 'PICK_A_BOOM' | 'SUPER_BOOM';
const prizes: readonly Content[] = ['coins', 'coins', 'gems', 'bombs'];
const newBoard = (board: number) => {
  const hidden: Content[] = [...prizes, chance.chance(0.3) ? 'SUPER_BOOM' : 'PICK_A_BOOM'];
  const snow = range(blocksIn(board) - hidden.length).map((): Content => (chance.chance(0.25) ? 'coins' : 'snow'));
  return { board, cells: chance.shuffle([...hidden, ...snow]), opened: [] as number[] };
};
const fresh = () => ({ ...newBoard(0), blocks: 0, PICK_A_BOOM: 1, SUPER_BOOM: 0 });
type State = ReturnType<typeof fresh>;

const contents: Readonly<Record<Content, (player: Player) => Item[]>> = {
  snow: () => [],
  coins: (player) => [coinsWorthBets(player, 2)],
  gems: () => [item(SkuId.GEMS, 2)],
  bombs: () => [item(SkuId.BLAST_PICKS_WITH_GAME_ACTIVATION, 2)],
  PICK_A_BOOM: () => [item(SkuId.BLAST_PICK_A_BOOM, 1)],
  SUPER_BOOM: () => [item(SkuId.BLAST_SUPER_BOOM_BOOSTER, 1)],
};
const cycleRewards = (player: Player) => [item(SkuId.GEMS, 20), coinsWorthBets(player, 60), item(SkuId.HIT_GAME, 1)];

const common = (player: Player, state: State) => ({
  optionalTokens: (['PICK_A_BOOM', 'SUPER_BOOM'] as const).map((type) => ({ type, amount: state[type], appliedAmount: 0 })),
  jackpots: jackpots.map(({ blocks, bets }, level) => ({
    type: jackpotTypes[level]!,
    amount: bets * usualBet(player),
    progress: (state.blocks % blocks) / blocks,
  })),
});
const cellOf = (player: Player, { cells }: State, index: number) => {
  const rewards = contents[cells[index]!](player);
  return { index, state: rewards.length > 0 ? 1 : BLASTED, rewards };
};

function open(player: Player, state: State, index: number) {
  state.opened.push(index);
  state.blocks++;
  const { rewards, ...cell } = cellOf(player, state, index);
  grant(player, rewards);
  const won = jackpots.flatMap(({ blocks, bets }, level) =>
    state.blocks % blocks === 0 ? item(SkuId.PROGRESSIVE_JACKPOT, { amount: bets * usualBet(player), subSkuId: jackpotTypes[level]! }) : [],
  );
  grant(
    player,
    won.map(({ skuData }) => item(SkuId.COINS, skuData.amount)),
  );
  return { ...cell, rewards: [...rewards, ...won] };
}

export const blastRules = playsArenaGame<State>(featureGameId, {
  gameType: 'BOARD',
  flag: 'BlastSeasonal',
  tokens: { first: 6, limit: 15, spins: 6 },
  tickets: SkuId.BLAST_PICKS_WITH_GAME_ACTIVATION,
  boosters: { [SkuId.BLAST_PICK_A_BOOM]: 'PICK_A_BOOM', [SkuId.BLAST_SUPER_BOOM_BOOSTER]: 'SUPER_BOOM' },
  begin: fresh,
  price: (_, how) => (how === 'TOKEN' ? 1 : 0),

  board: (player, state) => ({
    ...common(player, state),
    jackpotId: 'glacier',
    cycle: { currentBoard: state.board + 1, totalBoards: boards.length, completionRewards: cycleRewards(player) },
    board: {
      layoutId: boards[state.board]!.layoutId,
      cells: state.opened.map((index) => cellOf(player, state, index)),
      boardCompletionRewards: [coinsWorthBets(player, boards[state.board]!.bets)],
    },
  }),

  play(player, state, how, target) {
    const closed = rangeWithout(state.cells.length, state.opened);
    const isBooster = how === 'PICK_A_BOOM' || how === 'SUPER_BOOM';
    if (isBooster ? state[how] <= 0 : !closed.includes(Number(target))) refuse(409, `${String(how)} cannot blast ${String(target)}.`);
    if (isBooster) state[how]--;
    const hit = isBooster ? chance.sample(closed, targets[how]) : [Number(target)];
    const cells = hit.map((index) => open(player, state, index));
    const missed = isBooster ? targets[how] - hit.length : 0;
    // Where fewer blocks are left, the rest of a booster comes as bombs.
    if (missed > 0) cells.at(-1)!.rewards.push(...grant(player, [item(SkuId.BLAST_PICKS_WITH_GAME_ACTIVATION, missed)]));
    const boardId = `${boards[state.board]!.layoutId}-${state.board}`;
    const boardCompleted = state.opened.length === state.cells.length;
    const isLast = state.board === boards.length - 1;
    const boardCompletionRewards = boardCompleted ? grant(player, [coinsWorthBets(player, boards[state.board]!.bets)]) : [];
    const boardCycleCompletionRewards = boardCompleted && isLast ? grant(player, cycleRewards(player)) : [];
    if (boardCompleted) Object.assign(state, newBoard((state.board + 1) % boards.length));
    return { ...common(player, state), boardId, cells, boardCompleted, boardCompletionRewards, boardCycleCompletionRewards };
  },
});

const event = 'BlastSeasonal';
/** In bets, with its share of the boards and the jackpots. */
const blockBrings = 11;
const boosterFor = (player: Player, type: keyof typeof targets, least: number) =>
  [{ cost: gemsFor(player, targets[type] * blockBrings, least), currency: 'GEMS', items: contents[type](player) }] as const;
sells('BLAST_PICK_A_BOOM', (player) => boosterFor(player, 'PICK_A_BOOM', 35), { event });
sells('BLAST_SUPER_BOOM', (player) => boosterFor(player, 'SUPER_BOOM', 65), { event });

operators({ on: ['wallTradeBlastGame', 'wallTradePickABoom'] });
tradesGood('BlastPicks', {
  isTraded: () => true,
  take: (giver) => blastRules.takeToken(giver),
  give: (asker) => blastRules.giveTokens(asker, 1),
});
tradesGood('PickABoom', {
  isTraded: () => true,
  take(giver) {
    const state = blastRules.stateOf(giver);
    const hasSpare = isRunning(giver, event) && state.PICK_A_BOOM > 0;
    if (hasSpare) state.PICK_A_BOOM--;
    return hasSpare;
  },
  give: (asker) => void grant(asker, [item(SkuId.BLAST_PICK_A_BOOM, 1)]),
  wishFor: (player) =>
    isRunning(player, event) && blastRules.stateOf(player).PICK_A_BOOM > 0 ? { itemId: 'pickaboom', itemGroupId: '' } : undefined,
});

/** Rows of blocks, each in the middle above the next. */
const layoutOf = ({ layoutId, rows }: (typeof boards)[number]) => ({
  layoutId,
  items: rows.flatMap((count, y) => range(count).map((x) => ({ x: x - (count - 1) / 2, y: y - (rows.length - 1) / 2 }))),
});
operators({
  assets: {
    blast: [
      picture('logo', 'Blast/penguin'),
      picture('blastedItem', 'Blast/snow'),
      ...boards.map((board, n) => ({ name: `itemsManifest_${n}`, kind: 'OBJECT' as const, data: layoutOf(board) })),
    ],
  },
});
