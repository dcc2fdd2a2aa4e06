/** Games in which players open windows with picks that they earn by spinning: what they hold, and what is on the board. */

import { type Ask, type Host, perSession } from '../../runtime/host.ts';
import { liveBy } from '../../runtime/live.ts';
import { Signal, type SourceFor } from '../../runtime/signal.ts';
import {
  type PickGame,
  type PickGameBoard,
  PickGameChanged,
  PickGameProgressed,
  PickGameServer,
  type PickGameType,
  type PickResult,
} from './server.ts';

export type { PickGame, PickGameBoard, PickGameType, PickResult } from './server.ts';

export const totalPicksAmount = ({ freePicksAmount, extraPicksAmount }: PickGame): number => freePicksAmount + extraPicksAmount;

interface PickProgress {
  /** Of the run that it belongs to; empty where the server doesn't say. */
  readonly guid: string;
  readonly progress: number;
  readonly target: number;
}
export const progressUpdated: SourceFor<PickProgress, Host> = {
  add: (listener, host) =>
    PickGameProgressed.add((message) => message && listener({ ...message.userState, target: message.goal.target }), host),
};

interface Pick {
  readonly type: PickGameType;
  readonly pickGameId: number;
  readonly window: number;
}
const picks = perSession((session) => {
  const done = new Signal<PickGameType>();
  return {
    done,
    async make(pick: Pick): Promise<PickResult> {
      try {
        return await session.ask(PickGameServer.pick, pick);
      } finally {
        done.emit(pick.type); // a lost answer may have counted, too
      }
    },
  };
});
/** Opens a window. The pick goes on, and `pickGame` learns of it, even if the asking screen closes meanwhile. */
export const pick: Ask<Pick, PickResult> = { ask: (host, args) => host.get(picks).make(args) };

/**
 * The player's game of one type, or nothing: `await host.ask(pickGame({ type: 'DOORS_GAME' }))`. Whoever watches it also
 * sees new picks, and the end of the game.
 */
export const pickGame = liveBy(PickGameServer.getPickGameProgressInfo, ({ type }) => ({
  movedBySpins: true,
  movedByPurchases: true,
  freshUntil: (game) => game?.finishTime ?? Infinity,
  follow(game, session) {
    let reads = 0;
    const readAnew = async () => {
      reads++;
      await game.refresh().finally(() => reads--);
    };
    session.on(PickGameChanged, (changed) => changed.type === type && game.set(changed));
    session.on(session.get(picks).done, (picked) => picked === type && readAnew());
    session.on(progressUpdated, async ({ guid, progress, target }) => {
      const known = game.isKnown ? game.value : undefined;
      if (!known || (guid && known.guid !== guid)) return;
      // A value set during a read counts as newer than its answer, and the new picks in that would be lost.
      if (!guid || progress >= target || reads > 0) await readAnew();
      else game.set({ ...known, currentProgress: Math.floor((100 * progress) / target) });
    });
  },
}));

/** Nothing when it could not be loaded. */
export const getBoardInfo = (host: Host, pickGameId: number, type: PickGameType): Promise<PickGameBoard | undefined> =>
  host.attempt(host.ask(PickGameServer.getBoardInfo, { pickGameId, type }));
