import { randomUUID } from 'node:crypto';
import { Recent } from '../../src/net/realtime/recent.ts';
import type { Life } from '../../src/runtime/life.ts';
import { every } from '../../src/runtime/signal.ts';
import type { Push } from '../../src/stand-in/storage.ts';
import { Latest } from './latest.ts';
import { inFull } from './origin.ts';
import { Denied } from './request.ts';
import { beat, goodbye, read, type Stomp, written } from './stomp.ts';

/** What carries a connection: a WebSocket, or answers that wait. */
export interface Wire {
  send(bytes: Buffer): void;
  close(): void;
}

/** A connection of which nothing is heard for so long has died without a word. */
const patience = 25_000;
const sweepMs = 5000;
/** Messages that wait for a player who is away, and receipts by which repeated ones are known. */
const mostKept = 1000;

/** A ticket opens connections for so long. */
const ticketOpensMs = 60_000;
/** So long after its last connection a ticket is still changed for a new one, and messages wait for a device although others have them. */
const absenceMs = 300_000;

/** One of those on which a player has logged in. */
export interface Device {
  readonly session: string;
  /** False once the session has ended. */
  readonly isValid: () => boolean;
}

interface Ticket {
  readonly mailbox: Mailbox;
  readonly device: Device;
  readonly issued: number;
  lastUsed: number;
}

/** What the server tells players unasked. */
export class Realtime {
  readonly #tickets = new Map<string, Ticket>();
  readonly #mailboxes = new Map<number, Mailbox>();
  readonly #links = new Map<Link, Ticket>();

  constructor(
    life: Life,
    /** What a player's new connection is told first. */
    private readonly greeting: (player: number) => Push,
  ) {
    life.on(every(sweepMs), () => {
      // By the clock, all would be dead after a sleep of this computer, although their signs of life only wait to be read.
      for (const link of this.#links.keys()) link.silentMs += sweepMs;
      this.sweep();
    });
    life.own(() => this.#links.forEach((_, link) => link.leave()));
  }

  /** Where the player's own messages come. */
  match(origin: string, player: number, device: Device): object {
    return this.endpointFor(origin, this.#mailboxOf(player), '/player', device);
  }

  endpointFor(origin: string, mailbox: Mailbox, destination: string, device: Device): object {
    mailbox.origin = origin;
    return { address: `${origin}/server/realtime`, token: this.#issue(mailbox, device), destination };
  }

  prolong(token: unknown): { token: string } {
    const ticket = this.#tickets.get(String(token));
    if (!ticket?.device.isValid()) throw new Denied(401, 'This ticket is not valid.');
    return { token: this.#issue(ticket.mailbox, ticket.device) };
  }

  /** Opens a connection for the one whose ticket it is. */
  open(token: string, wire: Wire): Link | undefined {
    const ticket = this.#tickets.get(token);
    if (!ticket?.device.isValid() || Date.now() - ticket.issued > ticketOpensMs) return undefined;
    const link: Link = new Link(wire, ticket.mailbox, ticket.device.session, () => this.#links.delete(link));
    this.#links.set(link, ticket);
    return link;
  }

  /** The player has logged in: what is said from now on waits until that device has connected. */
  expect(player: number, session: string): void {
    this.#mailboxOf(player).expect(session);
  }

  push(player: number, push: Push): void {
    this.#mailboxOf(player).put(push);
  }

  /** The players who listen now. */
  get connected(): number[] {
    return [...this.#mailboxes].flatMap(([player, { links }]) => (links.size ? player : []));
  }

  /** What the player's client has said, each message once. */
  heard(player: number): readonly Stomp[] {
    return this.#mailboxOf(player).heard.all();
  }

  /** The connections break, as when a train enters a tunnel. */
  cut(): void {
    for (const link of this.#links.keys()) link.end();
  }

  /** The connections stay open, but nothing more comes. */
  silence(): void {
    for (const link of this.#links.keys()) link.isSilent = true;
  }

  #issue(mailbox: Mailbox, device: Device): string {
    const token = randomUUID();
    this.#tickets.set(token, { mailbox, device, issued: Date.now(), lastUsed: Date.now() });
    return token;
  }

  /** Ends connections that have died or whose session is over, and forgets old tickets. */
  sweep(): void {
    const now = Date.now();
    for (const [link, ticket] of this.#links) {
      ticket.lastUsed = now;
      if (link.silentMs > patience || !ticket.device.isValid()) link.end();
    }
    for (const [token, { lastUsed }] of this.#tickets) if (now - lastUsed > absenceMs) this.#tickets.delete(token);
    for (const mailbox of this.#mailboxes.values()) mailbox.forgetAbsent(now);
  }

  #mailboxOf(player: number): Mailbox {
    const mailbox = this.#mailboxes.get(player) ?? new Mailbox({ greeting: () => this.greeting(player) });
    this.#mailboxes.set(player, mailbox);
    return mailbox;
  }
}

interface Message {
  readonly id: string;
  readonly push: Push;
  /** The sessions of the devices that have still to hear it. */
  readonly missing: Set<string>;
  /** Nobody has heard it, so that it is for whoever comes next, too. */
  isForNext: boolean;
}

/** What one player has not heard yet, each of their devices for itself, and what they have said. It outlives their connections. */
export class Mailbox {
  readonly links = new Set<Link>();
  readonly heard = new Latest<Stomp>(2 * mostKept);
  /** Their last connection has ended with a goodbye. */
  hasLeft = false;
  /** Where they have found this server. */
  origin = '';
  readonly #waiting = new Map<string, Message>();
  /** When each device was last seen, by its session. */
  readonly #devices = new Map<string, number>();
  readonly #receipts = new Recent(mostKept);

  constructor(private readonly owner: { readonly greeting?: () => Push; readonly hear?: (message: Stomp) => void }) {}

  put(push: Push): void {
    const isForAll = push.session === undefined;
    const missing = new Set(isForAll ? this.#devices.keys() : [push.session]);
    const message: Message = { id: randomUUID(), push, missing, isForNext: isForAll };
    this.#waiting.set(message.id, message);
    if (this.#waiting.size > mostKept) this.#waiting.delete(this.#waiting.keys().next().value!);
    for (const link of this.links) if (missing.has(link.session)) this.#tell(link, message);
  }

  #tell(link: Link, message: Message): void {
    this.#say(link, message.id, message.push);
    if (!message.push.confirm) this.#markHeard(message, link.session);
  }

  #say(link: Link, id: string, { type, payload, confirm }: Push): void {
    const body = inFull(JSON.stringify(payload ?? null), this.origin);
    link.say({ 'Message-Entity-Type': type, 'Requires-Confirmation': `${confirm}` }, body, id);
  }

  #markHeard(message: Message, session: string): void {
    message.isForNext = false;
    this.#release(message, session);
  }

  #release(message: Message, session: string): void {
    message.missing.delete(session);
    if (!message.isForNext && message.missing.size === 0) this.#waiting.delete(message.id);
  }

  expect(session: string): void {
    this.#devices.set(session, Date.now());
  }

  forgetAbsent(now: number): void {
    for (const { session } of this.links) this.#devices.set(session, now);
    for (const [session, seen] of this.#devices) {
      if (now - seen <= absenceMs) continue;
      this.#devices.delete(session);
      for (const message of this.#waiting.values()) this.#release(message, session);
    }
  }

  join(link: Link): void {
    this.hasLeft = false;
    this.links.add(link);
    this.expect(link.session);
    if (this.owner.greeting) this.#say(link, randomUUID(), this.owner.greeting());
    for (const message of this.#waiting.values()) if (message.isForNext || message.missing.has(link.session)) this.#tell(link, message);
  }

  /** Says whether what the client says gets its receipt. The client repeats until it has one, which may come too late. */
  take(message: Stomp, from: Link): boolean {
    if (this.#receipts.add(message.headers['receipt'] ?? randomUUID())) this.#hear(message, from);
    return true;
  }

  #hear(message: Stomp, { session }: Link): void {
    if (message.headers['Message-Entity-Type'] === 'messaging.confirmation') {
      const confirmed = this.#waiting.get((JSON.parse(message.body) as { messageId: string }).messageId);
      if (confirmed) this.#markHeard(confirmed, session);
    } else {
      this.heard.add(message);
      this.owner.hear?.(message);
    }
  }
}

/** One connection of one player. */
export class Link {
  isSilent = false;
  /** How long this server has been awake since it has heard something. */
  silentMs = 0;
  #subscription: Readonly<Record<string, string>> | undefined;
  #beats: NodeJS.Timeout | undefined;
  #waiting: Buffer[] = [];

  constructor(
    private readonly wire: Wire,
    private readonly mailbox: Mailbox,
    /** That of the device at its other end. */
    readonly session: string,
    private readonly left: () => void,
  ) {}

  /** Its client is still there, whether it says something or not. */
  showsLife(): void {
    this.silentMs = 0;
  }

  hear(bytes: Buffer): void {
    this.showsLife();
    let receipt: string | undefined;
    let isLeaving = false;
    try {
      for (const frame of read(bytes)) {
        if (frame && this.#obey(frame)) receipt = frame.headers['receipt'] ?? receipt;
        isLeaving ||= frame?.command === 'DISCONNECT';
      }
    } catch (error) {
      this.#send(written('ERROR', { message: String(error) }));
      return this.end();
    }
    if (receipt) this.#send(written('RECEIPT', { 'receipt-id': receipt })); // it stands for all before it
    if (isLeaving) this.leave();
  }

  say(headers: Readonly<Record<string, string>>, body: string, id: string = randomUUID()): void {
    const { id: subscription = '', destination = '' } = this.#subscription ?? {};
    this.#send(
      written('MESSAGE', { subscription, 'message-id': id, destination, 'content-length': Buffer.byteLength(body), ...headers }, body),
    );
  }

  leave(): void {
    this.mailbox.hasLeft = true;
    this.#send(goodbye);
    this.end();
  }

  end(): void {
    clearInterval(this.#beats);
    this.mailbox.links.delete(this);
    this.left();
    this.#flush();
    this.wire.close();
  }

  /** False for a frame that is not taken. */
  #obey(frame: Stomp): boolean {
    const { command, headers } = frame;
    if (command === 'CONNECT') {
      if (!headers['host']) throw new Error('CONNECT names no host.');
      const wanted = Number(headers['heart-beat']?.split(',')[1]) || 0;
      this.#send(written('CONNECTED', { version: '1.2', session: randomUUID(), 'heart-beat': `${wanted},10000` }));
      clearInterval(this.#beats);
      if (wanted > 0) this.#beats = setInterval(() => this.#send(beat), Math.min(Math.max(wanted / 2, 50), patience)).unref();
    }
    if (command === 'SUBSCRIBE') {
      this.#subscription = headers;
      this.mailbox.join(this);
    }
    return command !== 'SEND' || this.mailbox.take(frame, this);
  }

  /** What is said in one moment travels together, such as all that a spin has changed. */
  #send(bytes: Buffer): void {
    if (this.isSilent || this.#waiting.push(bytes) > 1) return;
    queueMicrotask(() => this.#flush());
  }
  #flush(): void {
    if (this.#waiting.length > 0) this.wire.send(Buffer.concat(this.#waiting));
    this.#waiting = [];
  }
}
