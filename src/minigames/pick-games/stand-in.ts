/** The server's side of every pick game. A game declares its boards with `playsPickGame` in its own stand-in. */

import { clock } from '../../runtime/clock.ts';
import { Random } from '../../runtime/random.ts';
import type { Flag } from '../../runtime/server/flags.ts';
import { hears, Spun } from '../../stand-in/events.ts';
import { isOn } from '../../stand-in/flags.ts';
import { grant, grants, type Item } from '../../stand-in/inventory.ts';
import { tell } from '../../stand-in/people.ts';
import type { Player } from '../../stand-in/player.ts';
import { refuse } from '../../stand-in/refusal.ts';
import { standIn } from '../../stand-in/stand-in.ts';
import { seasonal, type Timing } from '../../stand-in/time.ts';
import { PickGameChanged, PickGameProgressed, PickGameServer, type PickGameType, type PickResult } from './server.ts';

/** What lies behind one window; without items it is empty. */
export interface Hidden {
  readonly items?: readonly Item[];
  readonly result?: PickResult['realPickResult'];
}
export interface PickGameRules {
  readonly pickGameId: number;
  readonly assetId: string;
  readonly flag: Flag;
  readonly runs: Timing;
  /** The reward item that brings picks. */
  readonly tickets: string;
  readonly maxFreePicks: number;
  /** Paid spins for a free pick. */
  readonly spins: number;
  /** One cycle. Whoever finds the first thing of a board completes it; that of the last board is the reward of the cycle. */
  readonly boards: (player: Player) => readonly (readonly Hidden[])[];
}

const rewardInfo = (item: Item) => ({ ...item, gameConfigId: item.skuData['gameConfigId'] as string | undefined });

/** The row of cabins that a player sees begins anew after so many boards. */
const cabinsInRow = 10;

const begin = () => ({ free: 3, extra: 0, spins: 0, board: 0, opened: {} as Record<number, number> });
type State = ReturnType<typeof begin> & { readonly season: { readonly id: number; readonly endsAt: number } };
interface Running {
  readonly rules: PickGameRules;
  readonly stateOf: (player: Player) => State;
}
const games = new Map<PickGameType, Running>();

const isRunning = (player: Player, { rules, stateOf }: Running) => isOn(player, rules.flag) && clock.now() < stateOf(player).season.endsAt;

const guidOf = ({ rules, stateOf }: Running, player: Player) => `${rules.assetId}-${stateOf(player).season.id}`;

function progressOf(player: Player, type: PickGameType, game: Running) {
  const { pickGameId, assetId, maxFreePicks, spins } = game.rules;
  const state = game.stateOf(player);
  return {
    type,
    pickGameId,
    assetId,
    extraPicksAmount: state.extra,
    freePicksAmount: state.free,
    maxFreePicksAmount: maxFreePicks,
    finishTime: state.season.endsAt - clock.now(),
    guid: guidOf(game, player),
    status: state.free >= maxFreePicks ? ('COMPLETED' as const) : ('ACTIVE' as const),
    currentProgress: Math.floor((100 * state.spins) / spins),
  };
}

export function playsPickGame(type: PickGameType, rules: PickGameRules): void {
  const game: Running = { rules, stateOf: seasonal(`pickGame.${type}`, rules.runs, begin) };
  games.set(type, game);

  grants(rules.tickets, (player, { amount = 1 }) => {
    game.stateOf(player).extra += amount;
    if (isRunning(player, game)) tell(player, PickGameChanged, progressOf(player, type, game));
  });

  hears(Spun, (player, { kind }) => {
    if (kind !== 'spin' || !isRunning(player, game)) return;
    const state = game.stateOf(player);
    if (state.free >= rules.maxFreePicks) return;
    const progress = ++state.spins;
    if (progress === rules.spins) Object.assign(state, { spins: 0, free: state.free + 1 });
    tell(player, PickGameProgressed, {
      packageId: rules.assetId,
      laneId: 0,
      // Texts of JSON, as the service of all such goals writes them.
      userState: JSON.stringify({ guid: guidOf(game, player), progress }) as never,
      goal: JSON.stringify({ target: rules.spins }) as never,
    });
  });
}

function gameOf(player: Player, type: PickGameType, pickGameId: number): Running {
  const game = games.get(type);
  return game?.rules.pickGameId === pickGameId && isRunning(player, game) ? game : refuse(404, `There is no pick game ${pickGameId} now.`);
}

export const pickGamesStandIn = standIn(PickGameServer, {
  getPickGameProgressInfo(player, { type }) {
    const game = games.get(type);
    return game && isRunning(player, game) ? progressOf(player, type, game) : undefined;
  },

  getBoardInfo(player, { type, pickGameId }) {
    const { rules, stateOf } = gameOf(player, type, pickGameId);
    const { board, opened } = stateOf(player);
    const boards = rules.boards(player);
    const hidden = boards[board]!;
    const found = Object.values(opened);
    const isLastBoard = board === boards.length - 1;
    return {
      pickGameId,
      currentBoardId: board + 1,
      isLastBoard,
      cycleReward: boards.at(-1)![0]!.items?.map(rewardInfo)[0],
      currentActiveCabin: board % cabinsInRow,
      isLastActiveCabinInSubCycle: isLastBoard || board % cabinsInRow === cabinsInRow - 1,
      windowsAmount: hidden.length,
      rewards: hidden.flatMap(({ items = [] }, i) => (found.includes(i) ? [] : items.map(rewardInfo))),
      opened: Object.entries(opened).map(([window, i]) => ({ window: Number(window), rewards: (hidden[i]!.items ?? []).map(rewardInfo) })),
    };
  },

  pick(player, { type, pickGameId, window }) {
    const { rules, stateOf } = gameOf(player, type, pickGameId);
    const state = stateOf(player);
    const boards = rules.boards(player);
    const hidden = boards[state.board]!;
    if (!(window in hidden) || window in state.opened) refuse(409, `Window ${window} cannot be opened.`);
    if (state.free > 0) state.free--;
    else if (state.extra > 0) state.extra--;
    else refuse(402, 'There are no picks left.');

    const found = Object.values(state.opened);
    const left = hidden.flatMap((_, i) => (found.includes(i) ? [] : i));
    const index = new Random().pick(left)!;
    const { items = [], result = items.length > 0 ? 'REWARD' : 'EMPTY' } = hidden[index]!;
    const isCompleted = index === 0;
    if (isCompleted) Object.assign(state, { board: (state.board + 1) % boards.length, opened: {} });
    else state.opened[window] = index;
    const rewardInfoList = grant(player, items).map(rewardInfo);
    const picks = state.free + state.extra; // the reward may have brought some
    return {
      outcome: isCompleted ? 'BOARD_COMPLETED' : picks > 0 ? 'SESSION_CONTINUED' : 'SESSION_COMPLETED',
      itemsLeft: left.length - 1,
      totalPicksAmount: picks,
      realPickResult: result,
      rewardInfoList,
    };
  },
});
