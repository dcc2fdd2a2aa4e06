/** The server's side of every pick game. A game declares its boards with `playsPickGame` in its own stand-in. */

import { clock } from '../../runtime/clock.ts';
import { range, rangeWithout } from '../../runtime/numbers.ts';
import { Random } from '../../runtime/random.ts';
import type { Flag } from '../../runtime/server/flags.ts';
import { SkuId } from '../../runtime/server/kinds.ts';
import { hears, Spun } from '../../stand-in/events.ts';
import { canStillPlay, isOn } from '../../stand-in/flags.ts';
import { grant, grants, type Item } from '../../stand-in/inventory.ts';
import { keptForSeason, nowOrNextSeason } from '../../stand-in/next-season.ts';
import { tell } from '../../stand-in/people.ts';
import type { Part, Player } from '../../stand-in/player.ts';
import { refuse } from '../../stand-in/refusal.ts';
import { standIn } from '../../stand-in/stand-in.ts';
import { type Season, seasonal, type Timing } from '../../stand-in/time.ts';
import { PickGameChanged, PickGameProgressed, PickGameServer, type PickGameType, type PickResult } from './server.ts';

/** What lies behind one window; without items it is empty. */
export interface Hidden {
  readonly items?: readonly Item[];
  /**
   * Needed only for results such as a lucky charm; otherwise the items decide between REWARD and
   * EMPTY.
   */
  readonly result?: PickResult['realPickResult'];
}
export interface PickGameRules {
  /**
   * Requests for a board or a pick must name this number together with the type, or they are
   * refused.
   */
  readonly pickGameId: number;
  readonly assetId: string;
  readonly flag: Flag;
  readonly runs: Timing | ((player: Player) => Timing);
  /** The reward item that brings picks. */
  readonly tickets: string;
  /**
   * Limits only what spins bring. Picks from tickets are counted apart and may exceed it.
   */
  readonly maxFreePicks: number;
  /** Paid spins for a free pick. */
  readonly spins: number;
  /** One cycle. Whoever finds the first thing of a board completes it; that of the last board is the reward of the cycle. */
  readonly boards: (player: Player) => readonly (readonly Hidden[])[];
  /** By how much the next jackpot wheel pays more. */
  readonly wheelMultiplier?: (player: Player) => number;
  /** When the player has got what was behind a window. */
  readonly found?: (player: Player, items: readonly Item[]) => void;
}

/** So many further windows a lucky charm opens, and never the one that completes the board. */
const charmedWindows = 2;

/**
 * Copies the wheel's name from the item's data to the place beside its id; undefined for items
 * that lead to no wheel.
 */
const rewardInfo = (item: Item) => ({ ...item, gameConfigId: item.skuData['gameConfigId'] as string | undefined });

const resultOf = ({ items = [], result = items.length > 0 ? 'REWARD' : 'EMPTY' }: Hidden) => result;
const wheelsIn = (hidden: readonly Hidden[]) =>
  hidden.flatMap(({ items = [] }) =>
    items.flatMap(({ skuId, skuData }) => (skuId === SkuId.JACKPOT_AND_WHEEL ? String(skuData['gameConfigId']) : [])),
  );

/** The row of cabins that a player sees begins anew after so many boards. */
const cabinsInRow = 10;

/**
 * `board` counts from 0. `opened` maps a window to the index of the thing found there, and the two
 * differ as a rule, because things are drawn at random.
 */
const begin = () => ({ free: 3, extra: 0, spins: 0, board: 0, opened: {} as Record<number, number> });
type State = ReturnType<typeof begin> & { readonly season: Season };
interface Running {
  readonly rules: PickGameRules;
  readonly stateOf: Part<State>;
}
/**
 * Holds one game for each type; declaring a type again replaces the entry that requests find here.
 */
const games = new Map<PickGameType, Running>();
const chance = new Random();

/**
 * The end is exclusive: at `endsAt` itself the game is already over.
 */
const isRunning = (player: Player, { rules, stateOf }: Running) =>
  isOn(player, rules.flag) && clock.now() < stateOf.peek(player).season.endsAt;

/**
 * Changes with the season, so a client can tell progress of an earlier run from that of its own.
 */
const guidOf = ({ rules, stateOf }: Running, player: Player) => `${rules.assetId}-${stateOf(player).season.id}`;

function progressOf(player: Player, type: PickGameType, game: Running) {
  const { pickGameId, assetId, maxFreePicks, spins } = game.rules;
  const state = game.stateOf(player);
  // The finish time is what remains, not a moment. Progress is in whole percent, rounded down: 1
  // of 3 spins gives 33.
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

export interface StandInPickGame {
  readonly stateOf: (player: Player) => State;
  /** False if the player has none. */
  readonly takePick: (player: Player) => boolean;
}

export function playsPickGame(type: PickGameType, rules: PickGameRules): StandInPickGame {
  const name = `pickGame.${type}`;
  // Free picks, boards and spins start anew with each season. Only the extra picks are carried
  // over, as far as `keptForSeason` grants them under the same `name` that `give` uses.
  const stateOf = seasonal(
    name,
    rules.runs,
    begin,
    undefined,
    (player, last, next) => void (next.extra = keptForSeason(player, name, next.season, last.extra)),
  );
  function give(player: Player, amount: number): void {
    const state = stateOf(player);
    state.extra += nowOrNextSeason(player, name, state.season, amount);
  }
  const game: Running = { rules, stateOf };
  games.set(type, game);

  // Silent outside a run. Tickets granted then still go through `give`, but no game is announced.
  const tellPicks = (player: Player) => isRunning(player, game) && tell(player, PickGameChanged, progressOf(player, type, game));

  grants(rules.tickets, (player, { amount = 1 }) => {
    give(player, amount);
    tellPicks(player);
  });

  hears(Spun, (player, { kind }) => {
    // At the maximum a spin is not even counted, so after a pick is spent the way to the next one
    // starts from zero.
    if (kind !== 'spin' || !isRunning(player, game) || game.stateOf.peek(player).free >= rules.maxFreePicks) return;
    const state = game.stateOf(player);
    // Kept apart from the state, which is reset on the next line. The message can thus say 2 of 2,
    // and that full value is what makes the client read the new pick; no other message tells of it
    // here.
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

  return {
    stateOf,
    // Spends a pick outside the `pick` request, so the client has to be told. The run is checked
    // first, so nothing is spent when there is none.
    takePick(player) {
      const isTaken = isRunning(player, game) && spend(stateOf(player));
      if (isTaken) tellPicks(player);
      return isTaken;
    },
  };
}

/** Free picks first. */
function spend(state: State): boolean {
  // With no free picks left this names the extra ones even if they are at zero too; the check
  // below then keeps the count from going negative.
  const from = state.free > 0 ? 'free' : 'extra';
  if (state[from] <= 0) return false;
  state[from]--;
  return true;
}

function gameOf(player: Player, type: PickGameType, pickGameId: number): Running {
  const game = games.get(type);
  // An unknown type gives undefined here, which equals no id, so the state is not touched for it.
  const isPlayed = game?.rules.pickGameId === pickGameId && canStillPlay(player, game.rules.flag, game.stateOf(player).season);
  return isPlayed ? game : refuse(404, `There is no pick game ${pickGameId} now.`);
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
    // Boards are numbered from 1 outside and from 0 inside. `rewards` leaves out what was found
    // and names no windows, so it does not give away where things lie. Cabins repeat by tens:
    // board index 12 is cabin 2, and index 9 ends its row. Wheels are listed from the current
    // board on, found or not.
    return {
      pickGameId,
      currentBoardId: board + 1,
      isLastBoard,
      cycleReward: boards.at(-1)![0]!.items?.map(rewardInfo)[0],
      currentActiveCabin: board % cabinsInRow,
      isLastActiveCabinInSubCycle: isLastBoard || board % cabinsInRow === cabinsInRow - 1,
      windowsAmount: hidden.length,
      rewards: hidden.flatMap(({ items = [] }, i) => (found.includes(i) ? [] : items.map(rewardInfo))),
      jackpotWheels: boards.flatMap((things, i) =>
        i < board ? [] : wheelsIn(things).map((gameConfigId) => ({ boardId: i + 1, gameConfigId })),
      ),
      wheelMultiplier: rules.wheelMultiplier?.(player) ?? 1,
      opened: Object.entries(opened).map(([window, i]) => ({
        window: Number(window),
        result: resultOf(hidden[i]!),
        rewards: (hidden[i]!.items ?? []).map(rewardInfo),
      })),
    };
  },

  pick(player, { type, pickGameId, window }) {
    const { rules, stateOf } = gameOf(player, type, pickGameId);
    const state = stateOf(player);
    const boards = rules.boards(player);
    const hidden = boards[state.board]!;
    // Both checks come before `spend`, so a refused window costs no pick. The numbers run from 0
    // to one less than the board has things.
    if (!(window in hidden) || window in state.opened) refuse(409, `Window ${window} cannot be opened.`);
    if (!spend(state)) refuse(402, 'There are no picks left.');

    // The indexes of things not yet found, computed anew at each call because `opened` changes
    // below.
    const closed = () => rangeWithout(hidden.length, Object.values(state.opened));
    // The thing is drawn now, whichever window was chosen. With `opened` as {0: 2} on a board of
    // three, the draw is between 0 and 1.
    const index = chance.pick(closed())!;
    const result = resultOf(hidden[index]!);
    const found = [...(hidden[index]!.items ?? [])];
    const isCompleted = index === 0;
    // Recorded before the charm draws, so that it takes neither this window nor this thing again.
    state.opened[window] = index;
    if (result === 'LUCKY_CHARM') {
      const others = chance.sample(
        range(hidden.length).filter((other) => !(other in state.opened)),
        charmedWindows,
      );
      // Leaves out index 0, as finding it would complete the board. As many windows as things are
      // still closed, so there is a window for each thing drawn: with two left, one of them index
      // 0, the charm opens a single window.
      const things = chance.sample(
        closed().filter((i) => i !== 0),
        charmedWindows,
      );
      things.forEach((thing, i) => {
        state.opened[others[i]!] = thing;
        found.push(...(hidden[thing]!.items ?? []));
      });
    }
    // Counted before the reset below, so a completed board still reports the windows that stayed
    // closed.
    const itemsLeft = closed().length;
    // After the last board the cycle starts over: with two boards, (1 + 1) % 2 is 0. Things not
    // found on the completed board are left behind.
    if (isCompleted) Object.assign(state, { board: (state.board + 1) % boards.length, opened: {} });
    const rewardInfoList = grant(player, found).map(rewardInfo);
    rules.found?.(player, found);
    const picks = state.free + state.extra; // the reward may have brought some
    // A completed board takes precedence over the count of picks, so this outcome does not tell
    // whether any are left; `totalPicksAmount` does.
    return {
      outcome: isCompleted ? 'BOARD_COMPLETED' : picks > 0 ? 'SESSION_CONTINUED' : 'SESSION_COMPLETED',
      itemsLeft,
      totalPicksAmount: picks,
      realPickResult: result,
      rewardInfoList,
    };
  },
});
