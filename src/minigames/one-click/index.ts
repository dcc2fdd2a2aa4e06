import { MiniGameInfo, type MiniGameParams, MiniGames, MiniGameServer } from '../../bonus/mini-games/api.ts';
import { feature } from '../../framework/feature.ts';
import { aboveAll } from '../../framework/screen/place.ts';
import { showErrorPopup } from '../../framework/toolkit/popups.ts';
import type { Host } from '../../runtime/host.ts';
import { inTurn, shared } from '../../runtime/turns.ts';
import { type OneClickGame, oneClickGames, oneClickMiniGameResourceContainer, resourceIdOf } from './api.ts';
import { requestOf } from './request.ts';

/** The first that is made for the type and the machine. */
function activatorOf(host: Host, { type, gameId }: MiniGameParams): OneClickGame {
  const found = host.get(oneClickGames).value.find(({ type: own, skinId = gameId }) => own === type && skinId === gameId);
  if (!found) throw new Error(`Nobody plays the one-click game "${type}" for machine ${gameId}.`);
  return found;
}

/** A game that is known by its type alone is the one that the player holds for the machine. */
async function guidOf(host: Host, { guid, type, gameId }: MiniGameParams): Promise<string | undefined> {
  if (guid) return guid;
  const { games = [] } = await host.ask(MiniGameServer.getMiniGameInfos, { type });
  return games.find(({ info }) => MiniGameInfo(info)?.featureId === String(gameId))?.gameId;
}

/**
 * Plays one game at a time, in the order in which they were started. One at an open table goes first: whatever runs besides waits
 * for that table. A game that is cut short is told as cancelled, and waits on the server.
 */
function oneClickMiniGames(host: Host): void {
  const resources = host.get(oneClickMiniGameResourceContainer);

  async function playMiniGame(me: Host, asked: MiniGameParams): Promise<void> {
    const resourceId = resourceIdOf(asked.gameId);
    let game = asked;
    let outcome: 'PLAYED' | 'CANCELED' | 'NOT_HELD' = 'CANCELED';
    try {
      const guid = await guidOf(me, asked);
      if (guid === undefined) outcome = 'NOT_HELD';
      else {
        game = { ...asked, guid };
        const { play } = activatorOf(me, game);
        const lent = resources.find(resourceId);
        const isPlayed = await me.run((one) => {
          const player = lent ? one.within(lent.owner) : one;
          return play(player, game, requestOf(player, game), lent);
        });
        if (isPlayed) outcome = 'PLAYED';
      }
    } catch (error) {
      if (!me.ended) {
        me.report(error);
        await showErrorPopup(aboveAll(me)); // the open table waits for this game
      }
    } finally {
      if (outcome === 'CANCELED') resources.removeResourceHandler(resourceId);
      host.publish(outcome === 'CANCELED' ? MiniGames.canceled : MiniGames.finished, game);
    }
  }

  const playInTurn = inTurn(host, playMiniGame);
  const startMiniGame = shared(
    host,
    (me, asked: MiniGameParams) => (resources.find(resourceIdOf(asked.gameId)) ? playMiniGame(me, asked) : playInTurn(asked)),
    ({ guid, type, gameId }) => `${type} ${guid} ${gameId}`,
  );
  host.on(MiniGames.startByType, startMiniGame);
  host.on(MiniGames.startByGuid, startMiniGame);
}

export default feature({ always: [oneClickMiniGames] });
