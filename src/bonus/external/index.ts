import { feature, hasFlag } from '../../framework/feature.ts';
import { answer } from '../../runtime/bus.ts';
import { type Host, perSession } from '../../runtime/host.ts';
import { orNothingOn, Refused, Unreachable } from '../../runtime/server.ts';
import { BonusGameServer } from '../api.ts';
import { ExternalMinigame } from './api.ts';
import { playLighthouse } from './game.ts';
import { ExternalMinigameQueue } from './queue.ts';
import { externalGameName, GameCreated } from './server.ts';

const queue = perSession(
  (session) =>
    new ExternalMinigameQueue(async (gameId) => {
      await session.ask(ExternalMinigame.start, { gameId }).catch((error: unknown) => session.ended || session.report(error));
      return !session.ended;
    }),
);

/** Nothing while the service can't be asked: the games wait there. */
async function getAvailableGames(host: Host): Promise<readonly { readonly gameId: string }[]> {
  const waiting = await orNothingOn(host.ask(BonusGameServer.infos, { type: externalGameName }), Unreachable, Refused);
  return waiting?.games ?? [];
}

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
      for (const { gameId } of await getAvailableGames(host)) void host.get(queue).enqueueGame(gameId);
    },
  ],
});
