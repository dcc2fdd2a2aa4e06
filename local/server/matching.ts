/*
 * Maps request paths to handlers that find the player and the device behind a request, then let
 * `Realtime` or `Gateway` issue or renew the ticket.
 */
import type { Game } from './game.ts';
import type { Gateway } from './gateway.ts';
import type { Device, Realtime } from './realtime.ts';
import type { Fields } from './request.ts';

function deviceOf(game: Game, fields: Fields): Device {
  // The session may come under either spelling.
  const session = String(fields['sessionId'] ?? fields['session_id']);
  // Looks the session up at each call, so the device stops being valid once `closeSessions` has
  // removed it.
  return { session, isValid: () => game.store.people.playerIn(session) !== undefined };
}

/** The requests by which clients come by the tickets for their realtime connections, by path. */
export const matchingOf = (
  game: Game,
  realtime: Realtime,
  gateway: Gateway,
): Record<string, (fields: Fields, origin: string) => object> => ({
  'messaging_server_path/veltrane-match': (fields, origin) => realtime.match(origin, game.playerOf(fields), deviceOf(game, fields)),
  'realtime/auth': ({ token }) => realtime.prolong(token),
  'rqx_matching_path/ticket/': (fields) => gateway.ticketFor(game.playerOf(fields)),
  'rqx_matching_path/match': (fields, origin) =>
    gateway.match(origin, game.playerOf(fields), fields['ticket'], fields['matching'], deviceOf(game, fields)),
});
