/*
 * Carries messages between one realtime connection at a time and the handlers that are registered
 * by message type. Each `connect` opens a child host that owns the client and the listeners on its
 * link, so ending that host drops the whole connection at once. What arrives goes through `#hear`
 * to `messageReceived` and then to the subscriptions of its type; what leaves goes through `send`.
 * Subscriptions are kept apart from the connection, so they may be made before `connect` and
 * outlast a change of game.
 */
import type { Host } from '../../runtime/host.ts';
import { Ended, type Life } from '../../runtime/life.ts';
import { Category, logger } from '../../runtime/log.ts';
import { type Form, type Of, reader } from '../../runtime/record.ts';
import type { Message } from '../../runtime/server.ts';
import { Signal } from '../../runtime/signal.ts';
import { typeHeader } from '../messaging.ts';
import type { RealtimeMessage } from '../realtime/connection.ts';
import { RqxClient } from './client.ts';

const log = logger('RqxService', Category.MESSAGING);

interface Subscription {
  readonly type: string;
  readonly handler: unknown;
  readonly hear: (payload: unknown) => void;
}

/**
 * The messaging gateway, over which the players of one room talk. It ends with its host.
 *
 *   const gateway = new RqxService(host);
 *   gateway.subscribe(host, 'room.moved', Move, showMove);
 *   await gateway.connect({ room: 3 });
 *   await gateway.send('room.move', { to: 12 });
 */
export class RqxService {
  readonly connected = new Signal();
  readonly connectionInterrupted = new Signal();
  readonly connectionRetried = new Signal();
  readonly connectionResumed = new Signal();
  /** For good; only another `connect` helps. */
  readonly connectionLost = new Signal();
  readonly disconnected = new Signal();
  readonly disposing = new Signal();
  readonly messageReceived = new Signal<Message>();
  /**
   * Becomes CONNECTED only when the join has succeeded, so it stays DISCONNECTED while `connect`
   * is waiting. Interruptions and retries of the link do not change it.
   */
  state: 'DISCONNECTED' | 'CONNECTED' | 'DISCONNECTING' = 'DISCONNECTED';
  readonly #subscriptions = new Set<Subscription>();
  #stay: { readonly host: Host; readonly client: RqxClient } | undefined;

  constructor(private readonly host: Host) {
    host.own(() => this.disposing.emit());
  }

  /** Leaves the game that it is in, and joins one that fits. Gives its destination. */
  async connect(matching: object): Promise<string> {
    // Ends the former connection without emitting `disconnected` or `connectionLost`.
    this.#leave();
    const host = this.host.child();
    const client = new RqxClient(host);
    const { link } = client;
    // Stored before the wait below, so that a loss or another `connect` during the join can
    // already end this host.
    this.#stay = { host, client };
    host.on(client.received, (message) => this.#hear(message));
    host.on(link.connectionInterrupted, () => this.connectionInterrupted.emit());
    host.on(link.reconnecting, () => this.connectionRetried.emit());
    host.on(link.reconnected, () => this.connectionResumed.emit());
    host.on(link.reconnectFailed, () => this.#lose());
    host.on(link.errorOccurred, () => this.#lose());
    host.on(link.gracefullyDisconnected, () => this.#lose());
    try {
      const destination = await client.connect(matching);
      this.state = 'CONNECTED';
      this.connected.emit();
      return destination;
    } catch (error) {
      host.end();
      throw error;
    }
  }

  /** Until `life` ends. A handler that listens to the type already is not called twice. */
  subscribe<F extends Form>(life: Life, type: string, form: F, handler: (payload: Of<F>) => unknown): void {
    // Handlers are compared by reference, so two identical arrow functions count as two. A
    // repeated call changes nothing: the subscription still ends with the first `life`, not with
    // the later one.
    if ([...this.#subscriptions].some((known) => known.type === type && known.handler === handler)) return;
    const heard = new Signal<unknown>();
    const subscription = { type, handler, hear: (payload: unknown) => heard.emit(payload) };
    this.#subscriptions.add(subscription);
    life.own(() => void this.#subscriptions.delete(subscription));
    // The payload is read by the form of each subscription separately, so one message can serve
    // handlers with different forms.
    life.on(heard, (payload) => handler(reader(form)(payload, type)));
  }

  /** Never fails. Says whether the gateway has got it. */
  async send(type: string, payload: unknown, sender: Life = this.host): Promise<boolean> {
    const client = this.#stay?.client;
    // Asks the link itself rather than `state`, and covers the time before the first `connect`,
    // when there is no client.
    if (!client?.link.isConnected) {
      log.info(`Message ${type} can not be send because rqx client is disconnected`);
      return false;
    }
    try {
      log.info(`Message ${type} send`);
      // Serialising happens inside the `try`, so a payload that JSON cannot express, such as a
      // cyclic one, also gives false instead of throwing.
      await client.send(sender, { headers: { [typeHeader]: type }, body: JSON.stringify(payload) });
      return true;
    } catch (error) {
      if (error instanceof Ended) log.info(`Message ${type} sending was cancelled dy token`);
      else log.warn(`Message ${type} could not be sent`, error);
      return false;
    }
  }

  async disconnect(): Promise<void> {
    if (this.state !== 'CONNECTED') return;
    log.info('Disconnecting');
    this.state = 'DISCONNECTING';
    // Remembered to notice after the wait whether `#stay` has been replaced; without that check,
    // `#leave` would end the newer game.
    const stay = this.#stay!;
    await stay.client.link.disconnect();
    if (this.#stay !== stay) return; // another game has been joined meanwhile
    this.#leave();
    this.disconnected.emit();
    if (this.#subscriptions.size > 0) log.info(`Still subscribed to ${[...this.#subscriptions].map(({ type }) => type).join(', ')}`);
  }

  #leave(): void {
    this.#stay?.host.end();
    this.#stay = undefined;
    this.state = 'DISCONNECTED';
  }

  #lose(): void {
    this.#leave();
    // Emitted after leaving, so a listener can call `connect` at once without its new connection
    // being torn down here.
    this.connectionLost.emit();
  }

  #hear({ headers, body }: RealtimeMessage): void {
    // An empty body becomes the payload null, because parsing an empty text would throw. A missing
    // type header becomes an empty type.
    const message = {
      messageId: headers['Rqx-Message-Id']!,
      messageType: headers[typeHeader] ?? '',
      payload: JSON.parse(body || 'null') as unknown,
    };
    // Comes before the typed handlers, with the unread payload, and also for types that nobody has
    // subscribed to.
    this.messageReceived.emit(message);
    for (const { type, hear } of this.#subscriptions) if (type === message.messageType) hear(message.payload);
  }
}
