import { type Host, perSession, type Place } from '../../runtime/host.ts';
import { shared } from '../../runtime/turns.ts';

/**
 * Lets the session visit a screen where somebody asks for it, so that it stays open when their own life ends.
 * Who asks meanwhile joins that visit.
 */
export function sessionVisit<A extends unknown[], R = void>(
  visit: (host: Host, ...how: A) => Promise<R>,
): (host: Host, ...how: A) => Promise<R | undefined> {
  const visits = perSession((session) => shared(session, (me, place: Place | undefined, ...how: A) => visit(me.at(place), ...how)));
  return (host, ...how) => host.get(visits)(host.place, ...how);
}
