import type { Game } from './game.ts';
import type { Gateway } from './gateway.ts';
import type { Realtime } from './realtime.ts';
import type { Fields } from './request.ts';

/** The requests by which clients come by the tickets for their realtime connections, by path. */
export const matchingOf = (
  game: Game,
  realtime: Realtime,
  gateway: Gateway,
): Record<string, (fields: Fields, origin: string) => object> => ({
  'messaging_server_path/veltrane-match'(fields, origin) {
    const session = String(fields['sessionId'] ?? fields['session_id']);
    return realtime.match(origin, game.playerOf(fields), () => game.store.people.playerIn(session) !== undefined);
  },
  'realtime/auth': ({ token }) => realtime.prolong(token),
  'rqx_matching_path/ticket/': (fields) => gateway.ticketFor(game.playerOf(fields)),
  'rqx_matching_path/match': (fields, origin) => gateway.match(origin, game.playerOf(fields), fields['ticket'], fields['matching']),
});
