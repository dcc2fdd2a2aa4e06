import { Life } from '../../runtime/life.ts';
import { Category, logger } from '../../runtime/log.ts';
import { after, ReplaySignal, Signal } from '../../runtime/signal.ts';
import { latest } from '../../runtime/turns.ts';
import type { Network } from '../network.ts';
import { Connection, type ConnectionSettings, type End, type RealtimeMessage } from './connection.ts';
import { type Endpoint, prolongSession } from './endpoint.ts';
import type { Outbox } from './outbox.ts';
import type { OpenTransport } from './transport.ts';

const log = logger('VeltraneClient', Category.MESSAGING);

const connectRetryDelayMilliseconds = 500;

/** SWITCH: the server has named another endpoint. */
export type ReconnectReason = 'NETWORK_LOST' | 'HEARTBEAT_LOST' | 'TRANSPORT_STOPPED' | 'PAUSED' | 'SWITCH';
type Interruption = End | { readonly reason: Exclude<ReconnectReason, 'TRANSPORT_STOPPED'>; readonly error?: undefined };

export class NoNetwork extends Error {
  override name = 'NoNetwork';
  override message = 'No network connection available';
}

export interface ConnectionObserver {
  reconnect(reason: ReconnectReason, error?: Error): void;
  reconnectFailed(reason: ReconnectReason, error: unknown): void;
  errorOccurred(kind: 'PROTOCOL_ERROR_OCCURRED', detail: string, error: unknown): void;
}

export interface VeltraneClientSettings extends ConnectionSettings {
  readonly network: Network;
  /** What one attempt tries, one after the other. */
  readonly tries: readonly OpenTransport[];
  /** Intervals of silence that are borne; at 0 and 1 the first one ends the connection. */
  readonly heartbeatLossToleranceCount: number;
  /** Pauses in ms between looks for the network, after the last of which an attempt fails. Without them it waits for ever. */
  readonly noInternetCheckDelays?: readonly number[];
  /** How long the connection is kept while the game is put away. */
  readonly pauseGraceMs: number;
  /** The pause before an attempt to reconnect, counted from 0, in ms; `undefined` gives up. */
  readonly reconnectStrategy: (reason: ReconnectReason, attempt: number, failure: unknown) => number | undefined;
  readonly observer: ConnectionObserver;
}

/**
 * Keeps one link to an endpoint. It connects once; whoever wants another try after its end makes a new one.
 *
 *   connect ─▶ connected ──broken, silent, offline, paused──▶ wait for network ─▶ prolong ticket ─▶ reconnected
 *                  │                                               └── the strategy gives up ─▶ reconnectFailed
 *                  ├── goodbye of the server ─▶ gracefullyDisconnected
 *                  └── protocol error ─▶ errorOccurred
 */
export class VeltraneClient {
  /** With the destination. */
  readonly connected = new Signal<string>();
  readonly connectionInterrupted = new Signal();
  readonly heartbeatLost = new Signal();
  readonly heartbeatRestored = new Signal();
  readonly paused = new Signal();
  readonly reconnecting = new Signal();
  readonly reconnected = new Signal();
  readonly reconnectFailed = new Signal<unknown>();
  readonly errorOccurred = new Signal<unknown>();
  readonly gracefullyDisconnected = new Signal();
  readonly disconnected = new Signal();
  readonly received = new Signal<RealtimeMessage>();
  readonly delivered = new Signal<string>();
  readonly #switched = new Signal();
  readonly #life = new Life();
  #endpoint: Endpoint | undefined;
  #connection: Connection | undefined;

  constructor(
    owner: Life,
    private readonly settings: VeltraneClientSettings,
    private readonly outbox: Outbox,
  ) {
    this.#life.own(owner.own(() => void this.disconnect()));
  }

  get isConnected(): boolean {
    return this.#connection?.isConnected ?? false;
  }

  /** Gives the destination. */
  async connect(endpoint: Endpoint): Promise<string> {
    if (this.#endpoint) throw new Error('Cannot start a connection that is not in the Initial state.');
    this.#endpoint = endpoint;
    await this.#waitForNetwork();
    this.#connection = await this.#open();
    this.#life.start(() => this.#stayConnected().finally(() => this.#connection?.stop(true))); // also one that came at the very end
    this.connected.emit(endpoint.destination);
    return endpoint.destination;
  }

  /** At once, beside the outbox and without a receipt. */
  sendPassThrough(message: RealtimeMessage): void {
    if (!this.#connection) throw new Error('There is no connection to send on');
    this.#connection.send(message);
  }

  /** Leaves the connection for one to another endpoint. */
  switchTo(endpoint: Endpoint): void {
    this.#endpoint = endpoint;
    this.#switched.emit();
  }

  async disconnect(): Promise<void> {
    if (this.#life.ended) return;
    log.info('Disconnecting');
    this.#life.end();
    await this.#connection?.stop(true);
    this.disconnected.emit();
  }

  async #stayConnected(): Promise<void> {
    const { observer } = this.settings;
    for (;;) {
      const { reason, ...details } = await this.#use(this.#connection!);
      const error = 'error' in details ? details.error : undefined;
      void this.#connection!.stop(false);
      if (reason === 'GRACEFUL') return this.gracefullyDisconnected.emit();
      if (reason === 'PROTOCOL_ERROR_OCCURRED') {
        observer.errorOccurred(reason, error?.message ?? '', error);
        return this.errorOccurred.emit(error);
      }
      this.connectionInterrupted.emit();
      if (reason === 'PAUSED') this.paused.emit();
      else observer.reconnect(reason, error);
      try {
        this.#connection = await this.#reconnect(reason);
      } catch (failure) {
        if (this.#life.ended) throw failure;
        observer.reconnectFailed(reason, failure);
        return this.reconnectFailed.emit(failure);
      }
      queueMicrotask(() => this.reconnected.emit()); // once the new connection is in use
    }
  }

  /** Passes on what a connection brings, until there is a reason to leave it. */
  async #use(connection: Connection): Promise<Interruption> {
    const { network, pauseGraceMs, heartbeatLossToleranceCount } = this.settings;
    const life = this.#life.child();
    const interrupted = new ReplaySignal<Interruption>();
    let losses = 0;
    life.on(connection.messageReceived, (message) => this.received.emit(message));
    life.on(connection.messageDelivered, (id) => this.delivered.emit(id));
    life.on(connection.ended.replayed, (end) => interrupted.emit(end));
    life.on(this.#switched, () => interrupted.emit({ reason: 'SWITCH' }));
    life.on(connection.heartbeatLost, () => {
      if (++losses === 1) this.heartbeatLost.emit();
      if (losses >= heartbeatLossToleranceCount) interrupted.emit({ reason: 'HEARTBEAT_LOST' });
    });
    life.on(connection.heartbeatRestored, () => {
      losses = 0;
      this.heartbeatRestored.emit();
    });
    const look = latest(life, async (me) => {
      if (!network.isOnline) return interrupted.emit({ reason: 'NETWORK_LOST' });
      if (network.isThere || pauseGraceMs === Infinity) return;
      if (pauseGraceMs > 0) await me.delay(pauseGraceMs);
      interrupted.emit({ reason: 'PAUSED' });
    });
    life.on(network.changed, look);
    life.start(look);
    this.outbox.attach(life, connection);
    try {
      return await life.next(interrupted.replayed);
    } finally {
      life.end();
    }
  }

  async #reconnect(reason: ReconnectReason): Promise<Connection> {
    const { reconnectStrategy, network } = this.settings;
    this.reconnecting.emit();
    let failure: unknown;
    for (let attempt = 0; ; attempt++) {
      const pause = reconnectStrategy(reason, attempt, failure);
      if (pause === undefined) throw failure;
      if (pause > 0) await this.#life.choice({ rested: after(pause), changed: network.changed });
      try {
        await this.#waitForNetwork();
        if (reason !== 'SWITCH' || attempt > 0) this.#endpoint = await prolongSession(this.#life, this.#endpoint!);
        return await this.#open();
      } catch (error) {
        if (this.#life.ended) throw error;
        failure = error;
      }
    }
  }

  async #waitForNetwork(): Promise<void> {
    const { network, noInternetCheckDelays, pauseGraceMs } = this.settings;
    const delays = noInternetCheckDelays && [...noInternetCheckDelays];
    log.info('Checking if network connection is available.');
    while (!network.isOnline || (!network.isThere && pauseGraceMs < Infinity)) {
      if (network.isOnline || !delays) await this.#life.next(network.changed);
      else if (delays.length === 0) throw new NoNetwork();
      else {
        log.debug(`${delays.length} retries left. Retrying to check network connection after ${delays[0]}ms.`);
        await this.#life.delay(delays.shift()!);
      }
    }
  }

  async #open(): Promise<Connection> {
    const failures: unknown[] = [];
    for (const open of this.settings.tries) {
      if (failures.length > 0) await this.#life.delay(connectRetryDelayMilliseconds);
      try {
        return await Connection.start(this.#life, open, this.#endpoint!, this.settings);
      } catch (error) {
        if (this.#life.ended) throw error;
        failures.push(error);
      }
    }
    throw new AggregateError(failures, 'There is no way to the realtime server');
  }
}
