import { GameServer } from '../../../framework/testkit.ts';
import { clock } from '../../../runtime/clock.ts';
import type { StandIn } from '../../../stand-in/stand-in.ts';
import { seasonAt } from '../../../stand-in/time.ts';
import { passDays } from './pass/stand-in.ts';

/** A server on which a season of the pass has just begun: in its last days, fewer tracks and prizes are to be had. */
export function serverInNewSeason(...parts: readonly StandIn[]): GameServer {
  const server = new GameServer(...parts);
  server.skip(seasonAt({ days: passDays }).endsAt - clock.now());
  return server;
}
