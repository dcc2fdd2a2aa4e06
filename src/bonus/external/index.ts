/*
 * Shows the player's waiting minigames one at a time. Games announced during the session and those
 * listed by the lobby step go into one queue per session, which drops an id it already holds. The
 * queue starts each game through `ExternalMinigame.start`, which plays it only while the flag is
 * on.
 */
import { feature, hasFlag } from '../../framework/feature.ts';
import { answer } from '../../runtime/bus.ts';
import { perSession } from '../../runtime/host.ts';
import { insistOn } from '../../runtime/insist.ts';
import { BonusGameServer } from '../api.ts';
import { ExternalMinigame } from './api.ts';
import { playLighthouse } from './game.ts';
import { ExternalMinigameQueue } from './queue.ts';
import { externalGameName, GameCreated } from './server.ts';

const queue = perSession(
  (session) =>
    new ExternalMinigameQueue(async (gameId) => {
      // A rejection here would break the queue's loop, so a failure is reported, or ignored once
      // the session has ended.
      await session.ask(ExternalMinigame.start, { gameId }).catch((error: unknown) => session.ended || session.report(error));
      return !session.ended;
    }),
);

export default feature({
  always: [
    answer(ExternalMinigame, {
      start: async (host, { gameId }) => hasFlag(host, 'externalMinigame') && playLighthouse(host, gameId),
    }),
    (host) => void host.on(GameCreated, ({ gameId }) => host.get(queue).enqueueGame(gameId)),
  ],
  /** Also those that the player has not finished. */
  lobby: [
    async (host) => {
      const waiting = await insistOn(host, host.ask(BonusGameServer.infos, { type: externalGameName }));
      for (const { gameId } of waiting?.games ?? []) void host.get(queue).enqueueGame(gameId);
    },
  ],
});
