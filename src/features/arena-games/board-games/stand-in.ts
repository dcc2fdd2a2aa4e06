/** The server's side of the dice boards. A game declares its challenge with `playsBoardGame` in its own stand-in. */

import { clock } from '../../../runtime/clock.ts';
import { clamp } from '../../../runtime/numbers.ts';
import { Random } from '../../../runtime/random.ts';
import type { Flag } from '../../../runtime/server/flags.ts';
import { usualBet } from '../../../stand-in/economy.ts';
import { hears, Spun } from '../../../stand-in/events.ts';
import { canStillPlay, isRunning, timingOf } from '../../../stand-in/flags.ts';
import { coinsWorthBets, grant, grants, type Item } from '../../../stand-in/inventory.ts';
import { keptForSeason, nowOrNextSeason } from '../../../stand-in/next-season.ts';
import { tell } from '../../../stand-in/people.ts';
import type { Player } from '../../../stand-in/player.ts';
import { refuse } from '../../../stand-in/refusal.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { type Season, seasonal } from '../../../stand-in/time.ts';
import { type BoardBooster, BoardGameServer, type BoardType, TokensReceived } from './server.ts';

/**
 * A board's cells run from 0 to `columns * rows - 1`, and the keys of `jumps` and `prizes` are
 * such cells. `rollDie` pays the prize of the cell where the player ends, after a jump, so one at
 * the foot of a ladder isn't paid.
 */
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
/**
 * Boards are played in the order of the list, and `challengeReward` comes together with the last
 * board's own reward.
 */
export interface BoardGameRules {
  readonly flag: Flag;
  readonly assetId: string;
  readonly boards: readonly BoardRules[];
  /** For the last board. */
  readonly challengeReward: (player: Player) => readonly Item[];
  /** What the player begins with, can earn at most, and how many coins they bet for the next, in usual bets; `atOnce` come then, or one. */
  readonly dice: { readonly first: number; readonly limit: number; readonly bets: number; readonly atOnce?: number };
  /** The reward items that bring dice and boosters. */
  readonly items?: { readonly dice: string } & Readonly<Partial<Record<BoardBooster, string>>>;
  /** For a client of the first generation, which asks and hears by methods and messages of its own. */
  readonly older?: {
    readonly tellDice: (player: Player, delta: number, source: string) => void;
    /**
     * Called for each spin that counts, before the goal is checked, so it still sees the full bet
     * in the state.
     */
    readonly tellProgress: (player: Player) => void;
  };
}

const wedges = [1, 2, 3, 4, 5, 6].map((value) => ({ id: value, value }));
/** What the wheel may bring: a longer move, and with the longest something on top. */
const boosts = (player: Player): readonly { readonly multiplier: number; readonly rewards: readonly Item[] }[] => [
  { multiplier: 2, rewards: [] },
  { multiplier: 3, rewards: [] },
  { multiplier: 4, rewards: [coinsWorthBets(player, 1)] },
];

/**
 * A fresh state for one season. `playsBoardGame` puts the first dice into `expiring` on top of
 * this. A `moveMultiplier` of 1 means no boost, and matches none of `boosts`.
 */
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
  /** Of the next move, once the wheel has turned. */
  moveMultiplier: 1,
});
export type BoardGameState = ReturnType<typeof begin> & { readonly season: Season };
type State = BoardGameState;
interface Running {
  readonly rules: BoardGameRules;
  readonly stateOf: (player: Player) => State;
}
/**
 * Kept apart from `olderGames`, so that one board type can run in both forms. `gameOf` and
 * `progress` look only here, while `info` looks in both.
 */
const games = new Map<BoardType, Running>();
const olderGames = new Map<BoardType, Running>();
const chance = new Random();

/**
 * For calls that need an open game; others are refused with 404. It asks `canStillPlay` with the
 * season of the player's own state, whereas `info`, `progress` and spins ask `isRunning`.
 */
function gameOf(player: Player, type: BoardType): Running {
  const game = games.get(type);
  const isOpen = game && canStillPlay(player, game.rules.flag, game.stateOf(player).season);
  return isOpen ? game : refuse(404, `There is no ${type} now.`);
}
const maySpend = ({ regular, expiring }: State) => regular + expiring > 0;

/**
 * Reads the counts from the state, so the state must be changed before this is called; `delta`
 * only goes along in the message. A game with `older` tells it in its own way, and
 * `TokensReceived` isn't sent.
 */
function tellDice(player: Player, type: BoardType, { rules, stateOf }: Running, delta: number, source: string): void {
  if (rules.older) return rules.older.tellDice(player, delta, source);
  const { regular, expiring, challengeId } = stateOf(player);
  const tokens = { tokens: regular + expiring, regularTokens: regular, expiringTokens: expiring, maxTokens: rules.dice.limit };
  tell(player, TokensReceived, { ...tokens, delta, type, source, sourceId: challengeId, timestamp: clock.now() }, { confirm: false });
}

export interface StandInBoardGame extends Running {
  readonly isOpen: (player: Player) => boolean;
  /** Nothing is left to roll for, so nothing should be sold for it. */
  readonly isCompleted: (player: Player) => boolean;
  readonly giveDice: (player: Player, amount: number, source?: string) => void;
  readonly giveBooster: (player: Player, booster: BoardBooster, amount: number) => void;
}

/**
 * Registers the game under its type, starts counting the bets of spins towards dice, and ties the
 * reward items, if there are any, to the counts in the state. The result lets other features open,
 * check and fill the same state.
 */
export function playsBoardGame(type: BoardType, rules: BoardGameRules): StandInBoardGame {
  const name = `board-game.${rules.older ? 'older.' : ''}${type}`;
  /** Only dice from spins end with the challenge. */
  const lasting = { regular: name, moveBoostCount: `${name}.MOVE_BOOST`, shieldCount: `${name}.PERSIST_SHIELD` } as const;
  type Lasting = keyof typeof lasting;
  // Each season starts from `begin`. The last callback then carries over only the counts named in
  // `lasting`, so dice from spins, the gathered bet, the board and the position start anew.
  const stateOf = seasonal(
    name,
    timingOf(rules.flag),
    (player, season) => ({ ...begin(player, season), expiring: rules.dice.first }),
    undefined,
    (player, last, next) => {
      for (const [count, what] of Object.entries(lasting) as [Lasting, string][])
        next[count] = keptForSeason(player, what, next.season, last[count]);
    },
  );
  function put(player: Player, count: Lasting, amount: number): void {
    // Adds what `nowOrNextSeason` returns for the season of this state, which is why `amount`
    // isn't added directly.
    const state = stateOf(player);
    state[count] += nowOrNextSeason(player, lasting[count], state.season, amount);
  }
  const game: Running = { rules, stateOf };
  (rules.older ? olderGames : games).set(type, game);
  hears(Spun, (player, { kind, bet }) => {
    if (kind !== 'spin' || !isRunning(player, game.rules.flag)) return;
    const state = stateOf(player);
    // With the dice at their limit or all boards completed, a bet isn't counted at all, so
    // progress stands still until a die is spent.
    if (state.regular + state.expiring >= rules.dice.limit || state.board >= rules.boards.length) return;
    state.bet += bet;
    rules.older?.tellProgress(player);
    if (state.bet < goalOf(player, rules)) return;
    // What goes beyond the goal is dropped: with a goal of 500, bets of 450 and 100 bring one win,
    // and the next starts from 0, not 50. However large a bet is, it brings no second win.
    state.bet = 0;
    // Never beyond the limit: with 8 dice of 10 and `atOnce` 3, the player gets 2. The check above
    // has made sure that there is room.
    const won = Math.min(rules.dice.atOnce ?? 1, rules.dice.limit - state.regular - state.expiring);
    state.expiring += won;
    tellDice(player, type, game, won, 'SPIN');
  });
  const given: StandInBoardGame = {
    ...game,
    isOpen: (player) => canStillPlay(player, rules.flag, stateOf(player).season),
    isCompleted: (player) => stateOf(player).board >= rules.boards.length,
    // Given dice are `regular`, so they outlast the season, and `limit` doesn't cap them: only
    // dice from spins stop there. Outside a running challenge they are still put away, but no
    // message is sent.
    giveDice(player, amount, source = 'PURCHASE') {
      put(player, 'regular', amount);
      if (isRunning(player, game.rules.flag)) tellDice(player, type, game, amount, source);
    },
    giveBooster: (player, booster, amount) => put(player, booster === 'MOVE_BOOST' ? 'moveBoostCount' : 'shieldCount', amount),
  };
  if (rules.items) {
    // Once `dice` is taken out, the keys that are left are the names of boosters, which the loop
    // passes on to `giveBooster`. An item without an amount counts as one.
    const { dice, ...boosters } = rules.items;
    grants(dice, (player, { amount = 1 }) => given.giveDice(player, amount));
    for (const [booster, skuId] of Object.entries(boosters))
      grants(skuId, (player, { amount = 1 }) => given.giveBooster(player, booster as BoardBooster, amount));
  }
  return given;
}
/** In coins that are bet. */
export const goalOf = (player: Player, { dice }: BoardGameRules) => dice.bets * usualBet(player);

/**
 * Leaves out `shieldUsed`, which isn't kept in the state: `state` answers `false`, and `play`
 * takes it from the roll.
 */
const boostersOf = ({ shieldCount, shieldOn, moveBoostCount, moveBoostOn, moveMultiplier }: State) => ({
  shieldCount,
  shieldOn,
  moveBoostCount,
  moveBoostOn,
  moveMultiplier,
});

/** Spends a die, moves the player, and pays what they find. */
export function rollDie(player: Player, { rules, stateOf }: Running) {
  const state = stateOf(player);
  // Both refusals come before the first change, so a refused roll costs no die and leaves the
  // boosters armed.
  const board = rules.boards[state.board] ?? refuse(409, 'All boards are completed.');
  if (!maySpend(state)) refuse(402, 'There are no dice left.');
  // Expiring dice go first, since they are lost with the season while regular ones are carried
  // over.
  if (state.expiring > 0) state.expiring--;
  else state.regular--;

  // Taken before the state changes: the multiplier and the shield are reset below, but the rewards
  // and the answer still need those of this move.
  const { position: startPosition, shieldOn, moveMultiplier } = state;
  const wedge = chance.pick(wedges)!;
  const last = board.columns * board.rows - 1;
  // No exact roll is needed to finish. On a board of 5 by 6 the last cell is 29, so from 26 a 5
  // would lead to 31 and stops at 29.
  const landed = clamp(startPosition + wedge.value * moveMultiplier, 0, last);
  // Looked up once, so a jump that ends where another begins isn't followed further.
  const jump = board.jumps[landed] ?? landed;
  // Only a jump downwards uses up the shield. If 17 leads to 4, a shielded player stays on 17;
  // after a ladder or a plain cell the shield stays on for later moves.
  const shieldUsed = shieldOn && jump < landed;
  state.position = shieldUsed ? landed : jump;
  Object.assign(state, { moveBoostOn: false, moveMultiplier: 1, shieldOn: shieldOn && !shieldUsed });

  // Grants the items at once and returns them in the form in which the client reads rewards, with
  // `id` and `data` instead of `skuId` and `skuData`.
  const won = (source: 'CELL' | 'BOARD' | 'CHALLENGE', items: readonly Item[]) =>
    grant(player, items).map(({ skuId, skuData }) => ({ source, sku: { id: skuId, data: skuData } }));
  const boost = boosts(player).find(({ multiplier }) => multiplier === moveMultiplier);
  // The wheel's extra comes first, then the prize of the final cell. Both need `state.position`
  // and must be worked out before a completed board sets it back to 0.
  const rewards = won('CELL', [...(boost?.rewards ?? []), ...(board.prizes(player)[state.position] ?? [])]);
  const isCompleted = state.position === last;
  if (isCompleted) {
    rewards.push(...won('BOARD', board.reward(player)));
    Object.assign(state, { board: state.board + 1, position: 0 });
    // Compared after the step to the next board: with three boards, completing the one at index 2
    // makes `board` 3, and the challenge is paid. Later rolls find no board and are refused, so it
    // is paid once a season.
    if (state.board === rules.boards.length) rewards.push(...won('CHALLENGE', rules.challengeReward(player)));
  }
  return { startPosition, wedge, landed, jump, shieldUsed, moveMultiplier, rewards, isCompleted };
}

export const boardGamesStandIn = standIn(BoardGameServer, {
  info(player, { boardType }) {
    // The first running game wins, so one in `games` hides one of the same type in `olderGames`.
    const game = [games, olderGames].map((all) => all.get(boardType)).find((one) => one && isRunning(player, one.rules.flag));
    if (!game) return undefined;
    const { season, challengeId } = game.stateOf(player);
    // The time that is left, not the moment of the end.
    return { timeLeft: season.endsAt - clock.now(), challengeId };
  },

  state(player, { boardType }) {
    const { rules, stateOf } = gameOf(player, boardType);
    const state = stateOf(player);
    // After the last board `state.board` points past the list, so the structure of the last one is
    // shown again.
    const { columns, rows, jumps, prizes } = rules.boards[Math.min(state.board, rules.boards.length - 1)]!;
    // With `state.board` at 1 of three, the boards are COMPLETED, ACTIVE and LOCKED. Once it
    // reaches 3, all are COMPLETED and none is ACTIVE.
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
      boosters: { ...boostersOf(state), shieldUsed: false },
      moveBoostSegments: boosts(player).map((segment) => ({ ...segment, rewards: [...segment.rewards] })),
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
    if (!game || !isRunning(player, game.rules.flag)) return undefined;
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
    const game = gameOf(player, boardType);
    const { rewards, startPosition, wedge, shieldUsed, moveMultiplier } = rollDie(player, game);
    // Read after the roll, so the dice are those that remain. The roll has already reset the
    // multiplier in the state to 1, so the values of this move must be spread over `boostersOf`,
    // not under it.
    const state = game.stateOf(player);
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
    // A booster that is already on is refused too, as arming it again would cost another one for
    // the same move.
    if (state[count] <= 0 || state[on]) refuse(409, `${booster} cannot be activated.`);
    state[count]--;
    state[on] = true;
    // The wheel turns on activation, not on the roll: the multiplier of 2, 3 or 4 waits in the
    // state, where `state` already shows it, until `rollDie` uses it.
    if (booster === 'MOVE_BOOST') state.moveMultiplier = chance.pick(boosts(player))!.multiplier;
    return true;
  },
});
