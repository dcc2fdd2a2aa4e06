import { busy } from '../../../framework/popups/busy.ts';
import { sessionVisit } from '../../../framework/screen/session-visit.ts';
import { type Host, perSession } from '../../../runtime/host.ts';
import { Observable } from '../../../runtime/observable.ts';
import { Boosters } from '../../shared/boosters/api.ts';
import { type BoardGameStatus, openBoardPopup } from './board-popup.ts';
import { boardsOf, challenge, isCompleted, skipsActivityPopups, snakes, userState } from './game.ts';
import { GameOverPopup, ProgressionMapPopup } from './popups.ts';
import type { MapBoard } from './server.ts';

/** Meanwhile nothing else tells of dice. */
export const isBoardOpen = perSession(() => new Observable(false));

/** Shows all boards, and answers whether the player wants to go on at once. */
async function showProgressionMap(host: Host, boards: readonly MapBoard[], status?: BoardGameStatus): Promise<boolean> {
  const won = status?.is === 'CHALLENGE_FINISH' ? { won: status.rewards } : {};
  const result = await host.show(ProgressionMapPopup, { boards, ...won });
  // A board may have paid boosters.
  if (status?.is === 'BOARD_FINISH' || status?.is === 'CHALLENGE_FINISH') await host.ask(Boosters.getActiveBoosters);
  return result === 'PLAY_NOW';
}

/** From board to board for as long as the player likes. */
async function visitBoards(host: Host): Promise<void> {
  for (;;) {
    const found = await busy(host, (me) => Promise.all([me.get(challenge).refresh(), me.attempt(boardsOf(me))]));
    if (!found) return;
    const [info, boards] = found;
    if (!info) return void (await host.show(GameOverPopup));
    if (boards && isCompleted(boards)) return void (await showProgressionMap(host, boards));
    const status = await openBoardPopup(host);
    if (status.is === 'GAME_OVER' && !(await skipsActivityPopups(host))) await host.show(GameOverPopup);
    const hasMap = status.is === 'GO_TO_MAP' || status.is === 'BOARD_FINISH' || status.is === 'CHALLENGE_FINISH';
    const map = hasMap && (await busy(host, boardsOf));
    if (!map || !(await showProgressionMap(host, map, status))) return;
  }
}

export const openBoard = sessionVisit(async (host) => {
  const isOpen = host.get(isBoardOpen);
  isOpen.value = true;
  try {
    await visitBoards(host);
  } finally {
    isOpen.value = false;
  }
});

/** Asked anew whenever the player may have dice or boards that the client hasn't heard of. */
export const refreshState = (host: Host): Promise<unknown> =>
  Promise.allSettled([host.get(userState).refresh(), host.get(snakes.board).isKnown && host.get(snakes.board).refresh()]);
