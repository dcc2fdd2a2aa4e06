import { personalOffer } from '../../../offers/personal-offers/stand-in.ts';
import { clock } from '../../../runtime/clock.ts';
import { segments } from '../../../runtime/server/flags.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { isRunning } from '../../../stand-in/flags.ts';
import { coinsAndGems, coinsWorthBets, grant, grants, type Item, item } from '../../../stand-in/inventory.ts';
import { operators } from '../../../stand-in/operators.ts';
import { tell } from '../../../stand-in/people.ts';
import { keeps, type Player } from '../../../stand-in/player.ts';
import { refuse } from '../../../stand-in/refusal.ts';
import { sells } from '../../../stand-in/sales.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { hours } from '../../../stand-in/time.ts';
import { tradesGood } from '../../clans/wall/wall.stand-in.ts';
import { type BoardRules, goalOf, playsBoardGame, rollDie, type StandInBoardGame } from '../board-games/stand-in.ts';
import { MovesReceived, ProgressReceived, SnakesServer } from './server.ts';

/** Ropes lead up and snakes down. A multiplier lies where the way is longest. */
const carpets = [
  { rows: 5, jumps: { 3: 16, 10: 23, 19: 6, 26: 13 }, finds: [8, 14, 21], multiplier: 17 },
  { rows: 6, jumps: { 5: 17, 9: 20, 25: 33, 12: 1, 28: 15, 32: 22 }, finds: [7, 14, 27], multiplier: 19 },
  { rows: 6, jumps: { 2: 13, 16: 29, 7: 4, 21: 9, 24: 12, 31: 18 }, finds: [10, 20, 27], multiplier: 25 },
  { rows: 7, jumps: { 11: 23, 15: 26, 19: 30, 17: 4, 21: 8, 34: 22, 38: 27, 40: 28 }, finds: [9, 20, 25, 32], multiplier: 18 },
] as const;
const columns = 6;
/** Percent on top of the carpet's own prize. */
const multipliers = 50;

const findsOn = (player: Player, board: number): Readonly<Record<number, readonly Item[]>> => {
  const { finds, multiplier } = carpets[board]!;
  const things = finds.map((cell, i): [number, Item[]] => [cell, [i === 1 ? item(SkuId.GEMS, 3) : coinsWorthBets(player, 1.5 + i)]]);
  return Object.fromEntries([...things, [multiplier, [item(SkuId.BOARD_GAME_MULTIPLIER, multipliers)]]]);
};
/** By how much the player's finds have raised the prize of their carpet. */
const raisedOf = keeps('snakesRaised', () => ({ board: -1, percent: 0 }));
const percentOf = (player: Player, board: number) => 100 + (raisedOf(player).board === board ? raisedOf(player).percent : 0);

/** Before the finds add to its coins. */
const prizeOf = (player: Player, board: number): Item[] => coinsAndGems(player, 20 + 10 * board, board > 1 ? 15 : 0);
const raised = (prize: Item, percent: number): Item =>
  prize.skuId === SkuId.COINS ? item(SkuId.COINS, Math.round(((prize.skuData.amount ?? 0) * percent) / 100)) : prize;

const boards = carpets.map(({ rows, jumps }, board): BoardRules => ({
  name: `carpet-${board + 1}`,
  columns,
  rows,
  jumps,
  prizes: (player) => findsOn(player, board),
  reward: (player) => prizeOf(player, board).map((prize) => raised(prize, percentOf(player, board))),
}));

export const snakesRules: StandInBoardGame = playsBoardGame('SNAKES_AND_LADDERS', {
  flag: segments.SNAKES_AND_LADDERS,
  assetId: 'snakes_carpet',
  boards,
  challengeReward: (player) => coinsAndGems(player, 150, 60),
  // Each time a popup tells of them, so they come together.
  dice: { first: 4, limit: 10, bets: 24, atOnce: 4 },
  items: { dice: SkuId.SNAKES_DICE },
  older: {
    tellDice: (player, movesDelta, sourceType) =>
      tell(
        player,
        MovesReceived,
        { ...dicesOf(player), movesDelta, sourceType, boardType: 'SNAKES_AND_LADDERS', value: 0, eventId: 'dice', timestamp: clock.now() },
        { confirm: false },
      ),
    tellProgress(player) {
      const { currentProgress: currentAmount, goal: goalAmount } = userStateOf(player);
      tell(player, ProgressReceived, { currentAmount, goalAmount }, { confirm: false });
    },
  },
});
const dicesOf = (player: Player) => {
  const { regular, expiring } = snakesRules.stateOf(player);
  return { movesCount: regular + expiring, maxMovesCount: snakesRules.rules.dice.limit };
};
function userStateOf(player: Player) {
  const { position, bet } = snakesRules.stateOf(player);
  const { movesCount, maxMovesCount } = dicesOf(player);
  return { position, goal: goalOf(player, snakesRules.rules), currentProgress: bet, currentMovesCount: movesCount, maxMovesCount };
}
const boardOf = (player: Player) => Math.min(snakesRules.stateOf(player).board, boards.length - 1);

export const snakesStandIn = standIn(SnakesServer, {
  game(player) {
    if (!snakesRules.isOpen(player)) return { game: undefined };
    const state = snakesRules.stateOf(player);
    const board = boardOf(player);
    const { name, rows } = boards[board]!;
    return {
      game: {
        userState: userStateOf(player),
        boardState: {
          stageNumber: board + 1,
          boardName: name,
          rewards: prizeOf(player, board),
          boardCompleteMultiplierPercent: percentOf(player, board),
          columnsQuantity: columns,
          rowsQuantity: rows,
          wedges: [1, 2, 3, 4, 5, 6].map((value) => ({ id: value, value })),
          assetId: `snakes_carpet_${board + 1}`,
        },
        timeLeft: state.season.endsAt - clock.now(),
        challengeId: state.challengeId,
        status: 'ACTIVE',
        shieldOn: state.shieldOn,
      },
    };
  },
  userState: (player) => ({ userState: snakesRules.isOpen(player) ? userStateOf(player) : undefined }),
  map(player) {
    const state = snakesRules.stateOf(player);
    const isNew = state.position === 0 && state.board > 0;
    return {
      boards: boards.map(({ name, rows }, i) => ({
        boardName: name,
        stageNumber: i + 1,
        cellsQuantity: columns * rows,
        rewards: prizeOf(player, i),
        boardCompleteMultiplierPercent: percentOf(player, i),
        state: i < state.board ? 'COMPLETED' : i > state.board ? 'LOCKED' : isNew ? 'TO_UNLOCK' : 'ACTIVE',
        movesLeft: dicesOf(player).movesCount,
        boardPreviewUrl: `snakes_all/carpet-${i}`,
      })),
    };
  },
  roll(player) {
    if (!snakesRules.isOpen(player)) refuse(404, 'There is no challenge now.');
    const state = snakesRules.stateOf(player);
    const [board, wasOn] = [state.board, state.shieldOn];
    const { startPosition, wedge, landed, jump, shieldUsed, rewards, isCompleted } = rollDie(player, snakesRules);
    for (const { sku } of rewards) {
      if (sku.id !== SkuId.BOARD_GAME_MULTIPLIER) continue;
      const before = raisedOf(player);
      Object.assign(before, { board, percent: (before.board === board ? before.percent : 0) + multipliers });
    }
    const isWasted = wasOn && !shieldUsed && isCompleted;
    if (isWasted) state.shieldOn = false;
    return {
      startPosition,
      wedgeId: wedge.id,
      movesResult: wedge.value,
      jumpCells: jump !== landed && !shieldUsed ? [jump] : [],
      rewards: rewards as never, // each with the fields of an older form
      movesLeft: dicesOf(player).movesCount,
      timeStamp: clock.now(),
      shield: (shieldUsed ? 'USED' : isWasted ? 'WASTED' : '') as never,
      offerShield: jump < landed && !wasOn,
    };
  },
});

const event = segments.SNAKES_AND_LADDERS;
const isPlayed = (player: Player) => isRunning(player, event);
const hasCarpets = (player: Player) => !snakesRules.isCompleted(player);
/** It is up at once, and stays so until a snake comes or the carpet ends. */
grants(SkuId.SNAKES_SHIELD, (player) => void (snakesRules.stateOf(player).shieldOn = true));
sells(
  'SNAKE_SHIELD',
  (player) =>
    hasCarpets(player) && !snakesRules.stateOf(player).shieldOn
      ? [{ cost: 12, currency: 'GEMS', items: [item(SkuId.SNAKES_SHIELD, 1)] }]
      : [],
  { event },
);
personalOffer({
  templateId: 'snakes-dice',
  offerTypeId: 'RECHARGE',
  pageType: 'SNAKES_DICE',
  triggers: ['SNAKES_DICE'],
  lastsMs: hours(1),
  againAfterMs: hours(6),
  maxPurchaseCount: 1,
  event,
  suits: hasCarpets,
  options: (player) => (hasCarpets(player) ? [{ cost: 3.99, items: [item(SkuId.SNAKES_DICE, 10)] }] : []),
});

tradesGood('SnakeDice', {
  isTraded: () => true,
  take(giver) {
    const state = snakesRules.stateOf(giver);
    const from = state.regular > 0 ? 'regular' : 'expiring';
    if (!isPlayed(giver) || state[from] === 0) return false;
    state[from]--;
    return true;
  },
  give: (asker) => void grant(asker, [item(SkuId.SNAKES_DICE, 1)]),
  wishFor: (player) => (isPlayed(player) && dicesOf(player).movesCount > 1 ? { itemId: 'snl', itemGroupId: '' } : undefined),
});

operators({
  on: [segments.SNAKES_AND_LADDERS_SHIELD, 'wallTradeSnake'],
  assets: Object.fromEntries(
    carpets.map(({ jumps }, board) => [
      `snakes_carpet_${board + 1}`,
      (player: Player) => [
        {
          name: 'board',
          kind: 'OBJECT',
          data: {
            jumps: Object.entries(jumps).map(([from, to]) => ({ from: Number(from), to })),
            prizes: Object.entries(findsOn(player, board)).map(([cell, rewards]) => ({ cell: Number(cell), rewards })),
          },
        } as const,
      ],
    ]),
  ),
});
