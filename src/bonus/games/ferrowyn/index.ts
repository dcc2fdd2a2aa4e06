import { feature } from '../../../framework/feature.ts';
import { interrupt } from '../../../framework/screen/interrupt.ts';
import type { Host } from '../../../runtime/host.ts';
import { playTapsGame } from './game.ts';
import { TapsGameServer } from './server.ts';

/** A game that was won in a machine, or left, begins in the lobby. */
async function playWaitingGame(host: Host): Promise<void> {
  const start = await host.ask(TapsGameServer.current);
  if (start.roundType === 'NONE') return;
  await interrupt(host, { rank: start.roundType === 'PLAY_PREMIUM' ? 'recovery' : 'reward' }, (me) => playTapsGame(me, start));
}

export default feature({ lobby: [playWaitingGame] });
