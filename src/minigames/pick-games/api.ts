/** Games in which players open windows with picks that they earn by spinning: what they hold, and what is on the board. */

import { clock } from '../../runtime/clock.ts';
import type { Host } from '../../runtime/host.ts';
import { liveBy } from '../../runtime/live.ts';
import type { SourceFor } from '../../runtime/signal.ts';
import { type PickGame, type PickGameBoard, PickGameChanged, PickGameProgressed, PickGameServer, type PickGameType } from './server.ts';

export { type PickGame, type PickGameBoard, PickGameServer, type PickGameType, type PickResult } from './server.ts';

export const totalPicksAmount = ({ freePicksAmount, extraPicksAmount }: PickGame): number => freePicksAmount + extraPicksAmount;

interface PickProgress {
  /** Of the run that it belongs to. */
  readonly guid: string;
  readonly progress: number;
  readonly target: number;
}
export const progressUpdated: SourceFor<PickProgress, Host> = {
  add: (listener, host) =>
    PickGameProgressed.add((message) => message && listener({ ...message.userState, target: message.goal.target }), host),
};

/** How long we believe that there is no game. */
const recheckMs = 300_000;

/**
 * The player's game of one type, or nothing: `await host.ask(pickGame({ type: 'DOORS_GAME' }))`. Whoever watches it also
 * sees new picks, and the end of the game.
 */
export const pickGame = liveBy(PickGameServer.getPickGameProgressInfo, ({ type }) => ({
  freshUntil: (game) => game?.finishTime ?? clock.now() + recheckMs,
  follow(game, session) {
    session.on(PickGameChanged, (changed) => changed.type === type && game.set(changed));
    session.on(progressUpdated, async ({ guid, progress, target }) => {
      if (game.isKnown && game.value?.guid === guid && progress >= target) await game.refresh();
    });
  },
}));

/** Nothing when it could not be loaded. */
export const getBoardInfo = (host: Host, pickGameId: number, type: PickGameType): Promise<PickGameBoard | undefined> =>
  host.attempt(host.ask(PickGameServer.getBoardInfo, { pickGameId, type }));
