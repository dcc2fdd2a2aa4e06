/** Capsules with toys: the player picks one stage after the other, and takes home what was in them. */

import { feature } from '../../framework/feature.ts';
import { interrupt } from '../../framework/screen/interrupt.ts';
import { showErrorPopup } from '../../framework/toolkit/popups.ts';
import { answer } from '../../runtime/bus.ts';
import type { Host } from '../../runtime/host.ts';
import { shared } from '../../runtime/turns.ts';
import { recoveredPayments } from '../../store/api.ts';
import { GachaGame } from './api.ts';
import { GachaPickScreen } from './pick-screen.ts';
import { GachaGameServer, GachaGameWon } from './server.ts';

/** False when there is no such game to go on with. It comes by itself, so that nothing is covered while the server is asked. */
async function playGame(host: Host, gameId: string): Promise<boolean> {
  const { games } = await host.ask(GachaGameServer.games);
  if (games.every((game) => game.gameId !== gameId)) return false;
  const state = await host.ask(GachaGameServer.state, { gameId });
  try {
    return (await host.show(GachaPickScreen, { gameId, state })) === 'COLLECTED';
  } catch (error) {
    if (host.ended) throw error;
    await showErrorPopup(host, { err: error });
    return false;
  }
}

/** Two calls for one game open it once. */
function gachaGame(host: Host): void {
  const play = shared(
    host,
    (me, gameId: string) => interrupt(me, { rank: 'reward' }, (place) => playGame(place, gameId)),
    (gameId) => gameId,
  );
  answer(GachaGame, { play: async (_, { gameId }) => (await play(gameId)) ?? false })(host);
  host.on(GachaGameWon, ({ gameId }) => play(gameId));
  // A pick that was paid has come, maybe after its game was left.
  host.on(host.get(recoveredPayments).replayed, ({ extra: { pageType, gameId } }) => {
    if (pageType !== 'GACHA_GAME_EXTRA_PICKS') return;
    host.start(async (me) => {
      // Not every server says of a game that its pick is paid, and it would be for sale again.
      if (gameId) await me.attempt(me.ask(GachaGameServer.confirmPurchase, { gameId }));
      const ids = gameId ? [gameId] : (await me.ask(GachaGameServer.games)).games.map((game) => game.gameId);
      // In a turn of its own: the game may just be closing, since its pick was on its way.
      for (const id of ids) await interrupt(me, { rank: 'recovery' }, (place) => playGame(place, id));
    });
  });
}

/** A game that was won or left opens again at the next visit to the lobby. */
async function playHeldGames(host: Host): Promise<void> {
  const { games } = await host.ask(GachaGameServer.games);
  for (const { gameId } of games) await host.ask(GachaGame.play, { gameId });
}

export default feature({ always: [gachaGame], lobby: [playHeldGames] });
