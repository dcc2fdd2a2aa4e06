import { interrupt } from '../../../framework/screen/interrupt.ts';
import { Machines } from '../../../machine/api.ts';
import { at, clock } from '../../../runtime/clock.ts';
import { type Host, perSession } from '../../../runtime/host.ts';
import { Observable, stateSwitch } from '../../../runtime/observable.ts';
import { reader } from '../../../runtime/record.ts';
import { idle, inTurn } from '../../../runtime/turns.ts';
import { BoardMovesUpdate, isReachedMaximumMoves } from '../board-games/api.ts';
import { isBoardOpen, openBoard } from './entrance.ts';
import { boardsOf, challenge, isCompleted, log, skipsActivityPopups, userState } from './game.ts';
import { GameOverPopup, MovesReceivedPopup, SnakesAreYouSurePopup } from './popups.ts';
import { type BoardProgressMessage, MovesReceived, ProgressReceived } from './server.ts';

/** The way to the next die as the bar shows it, and the dice below. */
interface ProgressBar {
  readonly current: number;
  readonly goal: number;
  readonly dice: number;
  readonly maxDice: number;
}
/** Nothing while there is no challenge. */
export const progressBar = perSession(() => new Observable<ProgressBar | undefined>(undefined));

const readMoves = reader(BoardMovesUpdate);
/** Milliseconds in which a message and the state that it changes have both been heard. */
const settleMs = 100;
/** So long the bar runs. */
const runMs = 400;

/** Counts dice. Messages may overtake each other: an older one changes nothing. */
export function boardMovesCounter() {
  let [count, heardAt] = [0, -Infinity];
  return {
    get count() {
      return count;
    },
    tryUpdateCount(next: number, timestamp: number): boolean {
      if (timestamp < heardAt) return false;
      [count, heardAt] = [next, timestamp];
      return true;
    },
    reset: (next: number): void => void (count = next),
  };
}

/** Asks a player who has put off their new dice, though there is no room for more. */
async function showAreYouSurePopup(host: Host, diceAmount: number): Promise<void> {
  if ((await host.show(SnakesAreYouSurePopup, diceAmount)) === 'ROLL_NOW') await openBoard(host);
}

export async function handleMovesReceivedPopup(host: Host, message: BoardMovesUpdate): Promise<void> {
  if (await skipsActivityPopups(host)) return;
  const boards = await host.attempt(boardsOf(host));
  if (boards && isCompleted(boards)) return; // there is nothing to roll for
  await interrupt(host, { rank: 'reward', in: ['GAME'] }, async (place) => {
    log.info(`moves received: ${message.movesCount}. creating movesReceivedController`);
    const action = (await place.show(MovesReceivedPopup, message)) ?? 'CLOSE';
    log.info(`movesReceivedController completed with result: ${action}`);
    if (action === 'OPEN_BOARD') await openBoard(place);
    else if (isReachedMaximumMoves(message)) await showAreYouSurePopup(place, message.movesCount);
  });
}

/** Follows the player's spins in a machine. While the board is open nothing is heard, and afterwards all is asked anew. */
export async function followProgress(host: Host): Promise<void> {
  const bar = host.get(progressBar);
  const counter = boardMovesCounter();
  const spun = idle(host, Machines.spinStarted, Machines.spinEnded);
  const info = await host.ask(challenge);
  if (!info || info.expiresAt <= clock.now()) return void (bar.value = undefined); // of what was over before, nobody says goodbye in every machine

  /** True while there is a challenge. */
  async function refreshView(me: Host): Promise<boolean> {
    const state = await me.wait(me.get(userState).refresh());
    if (!state) {
      log.error('After refresh progress bar BoardUserStateModel is empty.');
      bar.value = undefined;
      return false;
    }
    counter.reset(state.currentMovesCount);
    bar.value = { current: state.currentProgress, goal: state.goal, dice: counter.count, maxDice: state.maxMovesCount };
    return true;
  }
  async function startMiddleAnimation(me: Host, { currentAmount: current, goalAmount: goal }: BoardProgressMessage): Promise<void> {
    if (!bar.value) return;
    bar.value = { ...bar.value, current, goal };
    await me.delay(runMs);
  }
  /** The bar fills up, and begins anew once the player has heard of the dice. */
  async function startFinishAnimation(me: Host, message: BoardMovesUpdate): Promise<void> {
    if (!bar.value) return;
    counter.tryUpdateCount(message.movesCount, message.timestamp); // a message that comes late brings new dice all the same
    bar.value = { ...bar.value, current: bar.value.goal };
    await me.delay(runMs);
    // Dice that were given or bought leave the way to the next one as it was.
    const now = await me.wait(me.get(userState).refresh());
    if (!now) return; // the challenge has ended meanwhile
    bar.value = { current: now.currentProgress, goal: now.goal, dice: counter.count, maxDice: message.maxMovesCount };
    // The board may open from there, and `me` ends with that.
    await me.wait(handleMovesReceivedPopup(host, message));
  }

  stateSwitch(host, host.get(isBoardOpen), async (me, isOpen) => {
    if (isOpen) return;
    const inOrder = inTurn(me, async (one, show: (one: Host) => Promise<void>) => {
      await spun(one);
      await show(one);
    });
    let isTold = false;
    me.on(ProgressReceived, (message) => ((isTold = true), inOrder((one) => startMiddleAnimation(one, message))));
    me.on(MovesReceived, (message) => ((isTold = true), inOrder((one) => startFinishAnimation(one, message))));
    // Not every server sends messages: then the state itself says that there are more dice.
    me.get(userState).watch(me, () => {}); // only what is watched is asked for again after spins
    me.on(me.get(userState).changed, async (state) => {
      await me.delay(settleMs);
      if (!state || !bar.value || isTold) return undefined;
      const { currentMovesCount: movesCount, maxMovesCount, currentProgress: current, goal } = state;
      const moves = readMoves({ movesCount, maxMovesCount, movesDelta: movesCount - counter.count });
      if (movesCount <= counter.count) return inOrder(async () => void (bar.value = bar.value && { ...bar.value, current, goal }));
      return inOrder((one) => startFinishAnimation(one, { ...moves, timestamp: clock.now() }));
    });
    await refreshView(me);
  });

  host.on(at(info.expiresAt), async () => {
    if (host.get(isBoardOpen).value) return; // the board says goodbye by itself, after the last move
    bar.value = undefined;
    if (!(await skipsActivityPopups(host))) await interrupt(host, { rank: 'news', in: ['GAME'] }, (place) => place.show(GameOverPopup));
  });
}
