import { clock } from '../runtime/clock.ts';
import type { Host } from '../runtime/host.ts';
import type { SourceFor } from '../runtime/signal.ts';
import { asker } from './asker.ts';
import { transaction } from './current-transaction.ts';
import { declareOnce } from './declare-once.ts';
import { hears, TimePassed } from './events.ts';
import { overTheWire } from './over-the-wire.ts';
import { keeps, type Person, type Player } from './player.ts';
import { residentWith, seeded } from './residents.ts';
import type { Sent } from './stand-in.ts';
import { everybody } from './storage.ts';
import { hours } from './time.ts';

export interface Telling {
  readonly confirm?: boolean;
  readonly inRoom?: boolean;
  /** For what is said again after each login: on the player's other devices it is no news. */
  readonly onlyToAsker?: boolean;
}

/** Pushes a message to a player, once the request is saved: `tell(player, QuestProgress, { points })`. Residents don't listen. With `inRoom` only their `RqxService` hears it. */
export function tell<P>(
  to: Pick<Person, 'id'>,
  { type }: SourceFor<P, Host> & { readonly type: string },
  payload: NoInfer<Sent<P>>,
  { confirm = true, inRoom = false, onlyToAsker = false }: Telling = {},
): void {
  const { session } = asker();
  const only = onlyToAsker && session !== undefined && { session };
  transaction().push(to.id, { type, payload: overTheWire(payload ?? null), confirm, ...(inRoom && { inRoom }), ...only });
}

/**
 * What belongs to all players, saved with the request that changes it: `const clans = shared('clans', () => [])`, then `clans()`,
 * or `clans.peek()` to look only.
 */
export function shared<T extends object>(name: string, first: () => T) {
  const partOf = keeps(name, first);
  return Object.assign(() => partOf(transaction().player(everybody)!), { peek: () => partOf.peek(transaction().player(everybody)!) });
}

/** The same in many pieces of which each is saved apart: `const walls = sharedBy('wall', () => ({ lines: [] }))`, then `walls(clan.id)`. */
export function sharedBy<T extends object>(name: string, first: () => T): (id: string) => T {
  declareOnce('part of the player', name);
  return (id) => {
    const { kept } = transaction().player(everybody)!;
    const part = (kept.get(`${name}: ${id}`) as T | undefined) ?? first();
    kept.set(`${name}: ${id}`, part);
    return part;
  };
}

/** Another real player. What is done to them is saved with this request. */
export const playerWith = (id: number): Player | undefined => (id === everybody ? undefined : transaction().player(id));

/** What others may see of a player or resident. */
export function personWith(id: number): Person | undefined {
  const person = residentWith(id) ?? playerWith(id);
  return person && { id, name: person.name, avatar: person.avatar, level: person.level };
}

/** When each player was last seen with the game open. It is true for seconds, so nobody saves it. */
const seenAt = new Map<number, number>();
hears(TimePassed, ({ id }) => void seenAt.set(id, clock.now()));

/** Whether they play now. Residents come and go by the hour. */
export const isOnline = ({ id }: Pick<Person, 'id'>): boolean =>
  residentWith(id)
    ? seeded('online', id, Math.floor(clock.now() / hours(1))).chance(0.4)
    : clock.now() - (seenAt.get(id) ?? -Infinity) < 10_000;
