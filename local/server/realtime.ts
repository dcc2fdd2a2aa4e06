import { randomUUID } from 'node:crypto';
import { Recent } from '../../src/net/realtime/recent.ts';
import type { Life } from '../../src/runtime/life.ts';
import { every, Signal } from '../../src/runtime/signal.ts';
import type { Push } from '../../src/stand-in/row.ts';
import { beat, goodbye, read, type Stomp, written } from './stomp.ts';

/** What carries a connection: a WebSocket, or answers that wait. */
export interface Wire {
  send(bytes: Buffer): void;
  close(): void;
}

/** A connection of which nothing is heard for so long has died without a word. */
const patience = 25_000;
const most = 1000;

/** What the server tells players unasked. */
export class Realtime {
  /** What a player's client says, each message once. */
  readonly said = new Signal<readonly [player: number, Stomp]>();
  readonly #tickets = new Map<string, number>();
  readonly #mailboxes = new Map<number, Mailbox>();
  readonly #links = new Set<Link>();

  constructor(
    private readonly life: Life,
    /** What a new connection is told first. */
    private readonly greeting: (player: number) => Push,
  ) {
    life.on(every(5000), () => {
      for (const link of this.#links) if (Date.now() - link.lastHeard > patience) link.end();
    });
    life.own(() => this.#links.forEach((link) => link.leave()));
  }

  /** Good for one connection. */
  ticketFor(player: number): string {
    const ticket = randomUUID();
    this.#tickets.set(ticket, player);
    this.life.start((me) => me.delay(patience).then(() => this.#tickets.delete(ticket)));
    return ticket;
  }

  /** Opens the connection of the player whose ticket it is. */
  open(ticket: string, wire: Wire): Link | undefined {
    const player = this.#tickets.get(ticket);
    if (player === undefined) return undefined;
    this.#tickets.delete(ticket);
    const link: Link = new Link(
      wire,
      this.#mailboxOf(player),
      () => this.greeting(player),
      () => this.#links.delete(link),
    );
    this.#links.add(link);
    return link;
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
    return this.#mailboxOf(player).heard;
  }

  /** The connections break, as when a train enters a tunnel. */
  cut(): void {
    for (const link of this.#links) link.end();
  }

  /** The connections stay open, but nothing more comes. */
  silence(): void {
    for (const link of this.#links) link.isSilent = true;
  }

  #mailboxOf(player: number): Mailbox {
    const mailbox = this.#mailboxes.get(player) ?? new Mailbox((message) => this.said.emit([player, message]));
    this.#mailboxes.set(player, mailbox);
    return mailbox;
  }
}

/** What one player has not heard yet, and what they have said. It outlives their connections. */
class Mailbox {
  readonly links = new Set<Link>();
  readonly heard: Stomp[] = [];
  readonly #waiting = new Map<string, Push>();
  readonly #receipts = new Recent(most);

  constructor(private readonly said: (message: Stomp) => void) {}

  put(push: Push): void {
    const id = randomUUID();
    if (push.confirm || this.links.size === 0) this.#waiting.set(id, push);
    if (this.#waiting.size > most) this.#waiting.delete(this.#waiting.keys().next().value!);
    for (const link of this.links) link.tell(id, push);
  }

  join(link: Link): void {
    this.links.add(link);
    for (const [id, push] of this.#waiting) {
      link.tell(id, push);
      if (!push.confirm) this.#waiting.delete(id);
    }
  }

  /** Takes what the client says. It repeats until it has a receipt, which may come too late. */
  take(message: Stomp): void {
    if (!this.#receipts.add(message.headers['receipt'] ?? randomUUID())) return;
    if (message.headers['Message-Entity-Type'] === 'messaging.confirmation')
      this.#waiting.delete((JSON.parse(message.body) as { messageId: string }).messageId);
    else {
      if (this.heard.push(message) > 2 * most) this.heard.splice(0, most);
      this.said(message);
    }
  }
}

/** One connection of one player. */
export class Link {
  isSilent = false;
  lastHeard = Date.now();
  #subscription: Readonly<Record<string, string>> | undefined;
  #beats: NodeJS.Timeout | undefined;

  constructor(
    private readonly wire: Wire,
    private readonly mailbox: Mailbox,
    private readonly greeting: () => Push,
    private readonly left: () => void,
  ) {}

  hear(bytes: Buffer): void {
    this.lastHeard = Date.now();
    let receipt: string | undefined;
    try {
      for (const frame of read(bytes)) {
        if (frame) this.#obey(frame);
        receipt = frame?.headers['receipt'] ?? receipt;
      }
    } catch (error) {
      this.#send(written('ERROR', { message: String(error) }));
      return this.end();
    }
    if (receipt) this.#send(written('RECEIPT', { 'receipt-id': receipt })); // it stands for all before it
  }

  tell(id: string, { type, payload, confirm }: Push): void {
    const body = JSON.stringify(payload);
    const { id: subscription = '', destination = '' } = this.#subscription ?? {};
    const headers = { subscription, 'message-id': id, destination, 'content-length': Buffer.byteLength(body) };
    this.#send(written('MESSAGE', { ...headers, 'Message-Entity-Type': type, 'Requires-Confirmation': `${confirm}` }, body));
  }

  leave(): void {
    this.#send(goodbye);
    this.end();
  }

  end(): void {
    clearInterval(this.#beats);
    this.mailbox.links.delete(this);
    this.left();
    this.wire.close();
  }

  #obey({ command, headers, body }: Stomp): void {
    if (command === 'CONNECT') {
      const wanted = Number(headers['heart-beat']?.split(',')[1]) || 0;
      this.#send(written('CONNECTED', { version: '1.2', session: randomUUID(), 'heart-beat': `${wanted},10000` }));
      clearInterval(this.#beats);
      if (wanted) this.#beats = setInterval(() => this.#send(beat), wanted / 2).unref();
    }
    if (command === 'SUBSCRIBE') {
      this.#subscription = headers;
      this.tell(randomUUID(), this.greeting());
      this.mailbox.join(this);
    }
    if (command === 'SEND') this.mailbox.take({ command, headers, body });
  }

  #send(bytes: Buffer): void {
    if (!this.isSilent) this.wire.send(bytes);
  }
}
