import { feature } from '../../../framework/feature.ts';
import { interrupt } from '../../../framework/screen/interrupt.ts';
import type { Host } from '../../../runtime/host.ts';
import { playTapsGame } from './game.ts';
import { TapsGameServer } from './server.ts';

/** A game that was won in a machine, or left, begins in the lobby. */
async function playWaitingGame(host: Host): Promise<void> {
  const { roundType } = await host.ask(TapsGameServer.current);
  if (roundType === 'NONE') return;
  await interrupt(host, { rank: roundType === 'PLAY_PREMIUM' ? 'recovery' : 'reward' }, async (me) => {
    const start = await me.ask(TapsGameServer.current); // it may have been played while the lobby was busy
    if (start.roundType !== 'NONE') await playTapsGame(me, start);
  });
}

export default feature({ lobby: [playWaitingGame] });
