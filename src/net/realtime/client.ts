import { newId } from '../../runtime/base/bytes.ts';
import { Category, logger } from '../../runtime/log.ts';
import type { Life } from '../../runtime/life.ts';
import { after, every, Signal } from '../../runtime/signal.ts';
import type { Network } from '../network.ts';
import { Connection, type Manners, type Message } from './connection.ts';
import { Recent } from './recent.ts';
import type { Stomp } from './stomp.ts';
import { type Endpoint, longPolling, type OpenTransport, webSocket } from './transport.ts';

const log = logger('Realtime', Category.MESSAGING);

interface Delivery extends Message {
  readonly delivered: () => void;
}

export interface Policy extends Partial<Manners> {
  /** Says where to connect, and with which ticket; asked before each attempt. */
  readonly match: (life: Life) => Promise<Endpoint>;
  readonly network: Network;
}

/** What is tried, one after the other, before the client takes a longer break. */
const tries: readonly OpenTransport[] = [webSocket, webSocket, webSocket, longPolling];
const betweenTries = 500;
const longestTry = 10_000; // some networks neither let a connection through nor refuse it
const longestBreak = 30_000;
/** ms without any receipt, until everything that waits for one is sent again. */
const patience = 1000;

/**
 * The one realtime link of a player. It keeps itself connected until its life ends:
 *
 *   network there ─▶ match ─▶ connect ─▶ connected ──broken, silent, network lost──▶ pause, longer each time ─┐
 *        ▲                                                                                                    │
 *        └────────────────────────────────────────────────────────────────────────────────────────────────────┘
 *
 * What is sent arrives once: it is repeated until the server has confirmed it. What is received twice is given on once.
 */
export class RealtimeClient {
  readonly received = new Signal<Pick<Stomp, 'headers' | 'body'>>();
  readonly #deliveries = new Map<string, Delivery>();
  readonly #known = new Recent(100);
  /** The server says these again until it has our confirmation, however many they are. */
  readonly #unconfirmed = new Set<string>();
  #connection: Connection | undefined;
  #waitingSince = 0;
  readonly #id = newId();
  #count = 0;

  constructor(
    life: Life,
    private readonly policy: Policy,
  ) {
    life.start((me) => this.#stayConnected(me));
  }

  get isConnected(): boolean {
    return this.#connection !== undefined;
  }

  /** Done when the server has it. */
  send(headers: Readonly<Record<string, string>>, body: string): Promise<void> {
    return new Promise((delivered) => {
      if (this.#deliveries.size === 0) this.#waitingSince = Date.now();
      const id = `${this.#id}-${++this.#count}`;
      const delivery = { headers, body, delivered };
      this.#deliveries.set(id, delivery);
      if (this.#connection) this.#connection.deliver(id, delivery);
    });
  }

  async #stayConnected(life: Life): Promise<void> {
    const { network } = this.policy;
    for (let failures = 0; ;) {
      while (!network.isThere) await life.next(network.changed);
      const began = Date.now();
      await life.run((me) => this.#talk(me)).catch((error: unknown) => log.info('The realtime connection has ended', error));
      failures = Date.now() - began > longestBreak ? 0 : failures + 1;
      await life.choice({ rested: after(Math.min(betweenTries * 2 ** failures, longestBreak)), changed: network.changed });
    }
  }

  /** Lasts as long as one connection. */
  async #talk(life: Life): Promise<never> {
    const connection = await this.#connect(life);
    life.on(connection.received, (frame) => this.#hear(frame));
    life.on(every(patience), () => {
      if (this.#deliveries.size > 0 && Date.now() - this.#waitingSince > patience) this.#deliverAll(connection);
    });
    this.#connection = connection;
    life.own(() => (this.#connection = undefined));
    this.#deliverAll(connection);
    const { network } = this.policy;
    for (;;) {
      const [why, error] = await life.choice({ broken: connection.broken.replayed, changed: network.changed });
      if (why === 'broken') throw error;
      if (!network.isThere) throw new Error('The network is gone, or the game pauses');
    }
  }

  async #connect(life: Life): Promise<Connection> {
    const { match, client = '', heartbeat = { send: 10_000, receive: 10_000 }, compressFrom = Infinity } = this.policy;
    const errors: unknown[] = [];
    for (const open of tries) {
      const endpoint = await inTime(life, match(life));
      const attempt = life.child();
      try {
        return await inTime(attempt, Connection.open(attempt, open, endpoint, { client, heartbeat, compressFrom }));
      } catch (error) {
        attempt.end();
        errors.push(error);
        await life.delay(betweenTries);
      }
    }
    throw new AggregateError(errors, 'There is no way to the realtime server');
  }

  #deliverAll(connection: Connection): void {
    this.#waitingSince = Date.now();
    for (const [id, delivery] of this.#deliveries) connection.deliver(id, delivery);
  }

  #hear({ command, headers, body }: Stomp): void {
    if (command === 'RECEIPT') this.#confirm(headers.get('receipt-id')!);
    if (command !== 'MESSAGE') return;
    const id = headers.get('message-id')!;
    const isNew = this.#known.add(id);
    if (this.#unconfirmed.has(id)) return;
    if (headers.get('Requires-Confirmation')?.toLowerCase() === 'true') void this.#tellReceived(id);
    if (isNew) this.received.emit({ headers, body });
  }

  async #tellReceived(messageId: string): Promise<void> {
    this.#unconfirmed.add(messageId);
    await this.send({ 'Message-Entity-Type': 'messaging.confirmation' }, JSON.stringify({ messageId }));
    this.#unconfirmed.delete(messageId);
  }

  /** A receipt stands for everything that was sent before, too. */
  #confirm(receipt: string): void {
    if (!this.#deliveries.has(receipt)) return log.warn(`Delivery task with id ${receipt} not present in delivery queue`);
    this.#waitingSince = Date.now();
    for (const [id, { delivered }] of this.#deliveries) {
      this.#deliveries.delete(id);
      delivered();
      if (id === receipt) return;
    }
  }
}

async function inTime<T>(life: Life, work: Promise<T>): Promise<T> {
  const meanwhile = life.child();
  const late = meanwhile.delay(longestTry).then(() => Promise.reject(new Error(`Nothing has come within ${longestTry} ms`)));
  return Promise.race([work, late]).finally(() => meanwhile.end());
}
