/** Capsules with toys: the player picks one stage after the other, and takes home what was in them. */

import { Recovery, recoverable } from '../../features/app/recovery/api.ts';
import { feature } from '../../framework/feature.ts';
import { covered } from '../../framework/popups/waiting.ts';
import { interrupt } from '../../framework/screen/interrupt.ts';
import { showErrorPopup } from '../../framework/toolkit/popups.ts';
import type { Host } from '../../runtime/host.ts';
import { shared } from '../../runtime/turns.ts';
import { GachaPickScreen } from './pick-screen.ts';
import { GachaGameServer, GachaGameWon } from './server.ts';
import { recoveryType } from './settings.ts';

/** False when there is no such game to go on with. */
async function playGame(host: Host, gameId: string): Promise<boolean> {
  const state = await covered(host, async (me) => {
    const { games } = await me.ask(GachaGameServer.games);
    return games.some((game) => game.gameId === gameId) ? me.ask(GachaGameServer.state, { gameId }) : undefined;
  });
  if (!state) return false;
  try {
    return (await host.show(GachaPickScreen, { gameId, state })) === 'COLLECTED';
  } catch (error) {
    if (host.ended) throw error;
    await showErrorPopup(host, { err: error });
    return false;
  }
}

function gachaGame(host: Host): void {
  const play = shared(
    host,
    (me, gameId: string) => interrupt(me, { rank: 'reward' }, (place) => playGame(place, gameId)),
    (gameId) => gameId,
  );
  host.on(GachaGameWon, ({ gameId }) => play(gameId));
  const broughtBack = new Set<string>();
  host.on(Recovery.publishRecoverableTypes, async ({ recoverableTypes }) => {
    const gameId = recoverable(recoverableTypes, recoveryType);
    if (!gameId || broughtBack.has(gameId)) return;
    broughtBack.add(gameId);
    await play(gameId);
  });
  host.publish(Recovery.requestRecoveryFeaturesUpdate);
}

export default feature({ always: [gachaGame] });
