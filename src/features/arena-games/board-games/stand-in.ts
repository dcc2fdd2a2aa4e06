/** The server's side of the dice boards. A game declares its challenge with `playsBoardGame` in its own stand-in. */

import { clock } from '../../../runtime/clock.ts';
import { clamp } from '../../../runtime/numbers.ts';
import { Random } from '../../../runtime/random.ts';
import type { Flag } from '../../../runtime/server/flags.ts';
import { usualBet } from '../../../stand-in/economy.ts';
import { hears, Spun } from '../../../stand-in/events.ts';
import { isOn, timingOf } from '../../../stand-in/flags.ts';
import { grant, type Item } from '../../../stand-in/inventory.ts';
import { tell } from '../../../stand-in/people.ts';
import type { Player } from '../../../stand-in/player.ts';
import { refuse } from '../../../stand-in/refusal.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { type Season, seasonal } from '../../../stand-in/time.ts';
import { type BoardBooster, BoardGameServer, type BoardType, TokensReceived } from './server.ts';

export interface BoardRules {
  readonly name: string;
  readonly columns: number;
  readonly rows: number;
  /** From cell to cell; ladders lead up and snakes down. */
  readonly jumps: Readonly<Record<number, number>>;
  /** On single cells. */
  readonly prizes: (player: Player) => Readonly<Record<number, readonly Item[]>>;
  /** For its last cell. */
  readonly reward: (player: Player) => readonly Item[];
}
export interface BoardGameRules {
  readonly flag: Flag;
  readonly assetId: string;
  readonly boards: readonly BoardRules[];
  /** For the last board. */
  readonly challengeReward: (player: Player) => readonly Item[];
  /** What the player begins with, can earn at most, and how many coins they bet for one, in usual bets. */
  readonly dice: { readonly first: number; readonly limit: number; readonly bets: number };
}

const wedges = [1, 2, 3, 4, 5, 6].map((value) => ({ id: value, value }));
/** By how much the armed wheel may lengthen a move. */
const boosts = [2, 3];

const begin = (_: Player, { id }: Season) => ({
  challengeId: `challenge-${id}`,
  regular: 0,
  expiring: 0,
  bet: 0,
  board: 0,
  position: 0,
  shieldCount: 0,
  shieldOn: false,
  moveBoostCount: 0,
  moveBoostOn: false,
});
type State = ReturnType<typeof begin> & { readonly season: Season };
interface Running {
  readonly rules: BoardGameRules;
  readonly stateOf: (player: Player) => State;
}
const games = new Map<BoardType, Running>();
const chance = new Random();

const isRunning = (player: Player, { rules, stateOf }: Running) => isOn(player, rules.flag) && clock.now() < stateOf(player).season.endsAt;
function gameOf(player: Player, type: BoardType): Running {
  const game = games.get(type);
  return game && isRunning(player, game) ? game : refuse(404, `There is no ${type} now.`);
}
const maySpend = ({ regular, expiring }: State) => regular + expiring > 0;

function tellDice(player: Player, type: BoardType, { rules, stateOf }: Running, delta: number, source: string): void {
  const { regular, expiring, challengeId } = stateOf(player);
  const tokens = { tokens: regular + expiring, regularTokens: regular, expiringTokens: expiring, maxTokens: rules.dice.limit };
  tell(player, TokensReceived, { ...tokens, delta, type, source, sourceId: challengeId, timestamp: clock.now() }, { confirm: false });
}

export interface StandInBoardGame {
  readonly stateOf: (player: Player) => State;
  readonly giveDice: (player: Player, amount: number, source?: string) => void;
  readonly giveBooster: (player: Player, booster: BoardBooster, amount: number) => void;
}

export function playsBoardGame(type: BoardType, rules: BoardGameRules): StandInBoardGame {
  const stateOf = seasonal(`board-game.${type}`, timingOf(rules.flag), (player, season) => ({
    ...begin(player, season),
    expiring: rules.dice.first,
  }));
  const game: Running = { rules, stateOf };
  games.set(type, game);
  hears(Spun, (player, { kind, bet }) => {
    if (kind !== 'spin' || !isRunning(player, game)) return;
    const state = stateOf(player);
    if (state.regular + state.expiring >= rules.dice.limit) return;
    state.bet += bet;
    if (state.bet < goalOf(player, rules)) return;
    state.bet = 0;
    state.expiring++;
    tellDice(player, type, game, 1, 'SPIN');
  });
  return {
    stateOf,
    giveDice(player, amount, source = 'PURCHASE') {
      stateOf(player).regular += amount;
      if (isRunning(player, game)) tellDice(player, type, game, amount, source);
    },
    giveBooster(player, booster, amount) {
      stateOf(player)[booster === 'MOVE_BOOST' ? 'moveBoostCount' : 'shieldCount'] += amount;
    },
  };
}
const goalOf = (player: Player, { dice }: BoardGameRules) => dice.bets * usualBet(player);

const boostersOf = ({ shieldCount, shieldOn, moveBoostCount, moveBoostOn }: State) => ({
  shieldCount,
  shieldOn,
  moveBoostCount,
  moveBoostOn,
});

export const boardGamesStandIn = standIn(BoardGameServer, {
  info(player, { boardType }) {
    const game = games.get(boardType);
    if (!game || !isRunning(player, game)) return undefined;
    const { season, challengeId } = game.stateOf(player);
    return { timeLeft: season.endsAt - clock.now(), challengeId };
  },

  state(player, { boardType }) {
    const { rules, stateOf } = gameOf(player, boardType);
    const state = stateOf(player);
    const { columns, rows, jumps, prizes } = rules.boards[Math.min(state.board, rules.boards.length - 1)]!;
    return {
      challengeId: state.challengeId,
      expiration: state.season.endsAt - clock.now(),
      boards: rules.boards.map((board, i) => ({
        boardName: board.name,
        stageNumber: i + 1,
        cellsQuantity: board.columns * board.rows,
        rewards: board.reward(player),
        boardCompleteMultiplierPercent: 100,
        movesLeft: 0,
        state: i < state.board ? ('COMPLETED' as const) : i === state.board ? ('ACTIVE' as const) : ('LOCKED' as const),
      })),
      userState: {
        position: state.position,
        regularTokens: state.regular,
        expiringTokens: state.expiring,
        maxTokens: rules.dice.limit,
      },
      challengeCoinsRewards: rules.challengeReward(player)[0]?.skuData.amount ?? 0,
      assetId: rules.assetId,
      boosters: { ...boostersOf(state), shieldUsed: false, moveMultiplier: 1 },
      boardStructure: {
        columns,
        rows,
        jumps: Object.entries(jumps).map(([from, to]) => ({ from: Number(from), to })),
        prizes: Object.entries(prizes(player)).map(([cell, rewards]) => ({ cell: Number(cell), rewards })),
        wedges,
      },
    };
  },

  progress(player, { boardType }) {
    const game = games.get(boardType);
    if (!game || !isRunning(player, game)) return undefined;
    const { regular, expiring, bet } = game.stateOf(player);
    return {
      regularTokens: regular,
      expiringTokens: expiring,
      totalTokens: regular + expiring,
      maxTokens: game.rules.dice.limit,
      goal: { amount: goalOf(player, game.rules), minSpinAmount: 0 },
      state: { total: bet },
    };
  },

  play(player, { boardType }) {
    const { rules, stateOf } = gameOf(player, boardType);
    const state = stateOf(player);
    const board = rules.boards[state.board] ?? refuse(409, 'All boards are completed.');
    if (!maySpend(state)) refuse(402, 'There are no dice left.');
    if (state.expiring > 0) state.expiring--;
    else state.regular--;

    const { position: startPosition, shieldOn, moveBoostOn } = state;
    const wedge = chance.pick(wedges)!;
    const moveMultiplier = moveBoostOn ? chance.pick(boosts)! : 1;
    const last = board.columns * board.rows - 1;
    const landed = clamp(startPosition + wedge.value * moveMultiplier, 0, last);
    const jump = board.jumps[landed] ?? landed;
    const shieldUsed = shieldOn && jump < landed;
    state.position = shieldUsed ? landed : jump;
    Object.assign(state, { moveBoostOn: false, shieldOn: shieldOn && !shieldUsed });

    const won = (source: 'CELL' | 'BOARD' | 'CHALLENGE', items: readonly Item[]) =>
      grant(player, items).map(({ skuId, skuData }) => ({ source, sku: { id: skuId, data: skuData } }));
    const rewards = won('CELL', board.prizes(player)[state.position] ?? []);
    if (state.position === last) {
      rewards.push(...won('BOARD', board.reward(player)));
      Object.assign(state, { board: state.board + 1, position: 0 });
      if (state.board === rules.boards.length) rewards.push(...won('CHALLENGE', rules.challengeReward(player)));
    }
    return {
      startPosition,
      wedge,
      regularTokens: state.regular,
      expiringTokens: state.expiring,
      rewards: rewards as never, // each with the fields of an older form
      boosters: { ...boostersOf(state), shieldUsed, moveMultiplier },
    };
  },

  activateBooster(player, { boardType, booster }) {
    const state = gameOf(player, boardType).stateOf(player);
    const [count, on] = booster === 'MOVE_BOOST' ? (['moveBoostCount', 'moveBoostOn'] as const) : (['shieldCount', 'shieldOn'] as const);
    if (state[count] <= 0 || state[on]) refuse(409, `${booster} cannot be activated.`);
    state[count]--;
    state[on] = true;
    return {};
  },
});
