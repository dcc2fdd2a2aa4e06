import { randomUUID } from 'node:crypto';
import { type Link, Mailbox, type Realtime } from './realtime.ts';
import { Denied } from './request.ts';
import type { Stomp } from './stomp.ts';

const controlHeader = 'Rqx-Control';

/** One player in one room. */
class RoomMember extends Mailbox {
  /** Connections that have been told to move. */
  readonly #moving = new WeakSet<Link>();

  constructor(
    room: ReadonlyMap<number, RoomMember>,
    readonly endpoint: () => object,
  ) {
    super({
      hear: ({ headers, body }) => {
        const push = { type: headers['Message-Entity-Type'] ?? '', payload: JSON.parse(body) as unknown, confirm: false };
        for (const member of room.values()) if (member !== this && !member.hasLeft) member.put(push);
      },
    });
  }

  migrate(): void {
    for (const link of this.links) {
      this.#moving.add(link);
      link.say({ [controlHeader]: 'MIGRATION_START' }, randomUUID());
    }
  }

  override take(message: Stomp, link: Link): boolean {
    if (!this.#moving.has(link)) return super.take(message, link);
    if (message.headers[controlHeader] === 'MIGRATION_ACCEPT') {
      this.links.delete(link); // what the room says from now on waits for the new connection
      link.say({ [controlHeader]: 'MIGRATION_FINISH' }, JSON.stringify(this.endpoint()));
    } else link.say({ [controlHeader]: 'MIGRATION_REJECT' }, message.headers['receipt'] ?? '');
    return false;
  }
}

/** The messaging gateway: players who are matched with the same arguments share a room, and hear what the others say there. */
export class Gateway {
  /** The one that each player has got last. */
  readonly #tickets = new Map<number, string>();
  readonly #rooms = new Map<string, Map<number, RoomMember>>();

  constructor(private readonly realtime: Realtime) {}

  ticketFor(player: number): { ticket: string } {
    const ticket = randomUUID();
    this.#tickets.set(player, ticket);
    return { ticket };
  }

  match(origin: string, player: number, ticket: unknown, matching: unknown, isValid: () => boolean): object {
    if (ticket === undefined || this.#tickets.get(player) !== ticket) throw new Denied(403, 'This ticket is not valid.');
    const name = JSON.stringify(matching ?? {});
    for (const [other, room] of this.#rooms) if (room.delete(player) && room.size === 0) this.#rooms.delete(other);
    const room = this.#rooms.get(name) ?? new Map<number, RoomMember>();
    const member: RoomMember = new RoomMember(room, () => this.realtime.endpointFor(origin, member, '/room', isValid));
    this.#rooms.set(name, room.set(player, member));
    return member.endpoint();
  }

  /** Moves everybody to another server, which here is the same one. */
  migrate(): void {
    for (const room of this.#rooms.values()) for (const member of room.values()) member.migrate();
  }
}
