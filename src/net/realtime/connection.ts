import { deflateSync, inflateSync } from 'fflate';
import { Life } from '../../runtime/life.ts';
import type { LogLevel } from '../../runtime/log.ts';
import { after, ReplaySignal, Signal } from '../../runtime/signal.ts';
import type { Endpoint } from './endpoint.ts';
import { decode, encode, type Frame, frameTypes } from './frames.ts';
import type { RealtimeLog } from './log.ts';
import { type Heartbeat, heartbeatText, isHeartbeat, negotiated, parsed, parsedHeartbeat, printed, type Stomp } from './stomp.ts';
import type { OpenTransport, Transport } from './transport.ts';

/** Some networks neither let a connection through nor refuse it. */
const transportTimeout = 10_000;
const handshakeFrameTimeout = 5000;
const stopHandshakeTimeout = 2000;
/** The part of the interval after which a sign of life may go early, together with something else. */
const nearlyDue = 0.75;
const farewell = 'disconnect';

export interface RealtimeMessage {
  readonly headers: Readonly<Record<string, string>>;
  readonly body: string;
}

export interface ConnectionSettings {
  readonly heartbeat: Heartbeat;
  /** A sign of life may be late by this part of its interval. */
  readonly heartbeatTolerance: number;
  /** Silence is noticed at the next multiple of so many ms. */
  readonly heartbeatCheckInterval: number;
  readonly log: RealtimeLog;
  /** Compresses what is longer, in bytes. */
  readonly compressFrom: number;
}

/** Why a connection has ended, if nobody here wanted that. */
export type End =
  | { readonly reason: 'GRACEFUL' }
  | { readonly reason: 'TRANSPORT_STOPPED' | 'PROTOCOL_ERROR_OCCURRED'; readonly error: Error };

const states = { Starting: 1, Connected: 2, Stopped: 3 };

let made = 0;

/** One attempt at a live link to the realtime server: it lasts until it is stopped or something breaks, and is never used again. */
export class Connection {
  readonly connectionId = String(++made);
  readonly messageReceived = new Signal<RealtimeMessage>();
  /** By the receipt that the message has asked for. */
  readonly messageDelivered = new Signal<string>();
  /** Again for each further interval of silence. */
  readonly heartbeatLost = new Signal();
  readonly heartbeatRestored = new Signal();
  readonly ended = new ReplaySignal<End>();
  /** As the server calls this connection, if it says so. */
  sessionId: string | undefined;
  readonly #greeted = new Signal<Stomp>();
  readonly #life = new Life();
  #state: keyof typeof states = 'Starting';
  #transport: Transport | undefined;
  readonly #lastTraffic = { send: Date.now(), receive: Date.now() };
  #isSilent = false;
  /** After so many ms without a word of ours, we answer whatever comes. */
  #answersAfter = Infinity;
  #waiting: Frame[] = [];

  private constructor(
    private readonly endpoint: Endpoint,
    private readonly settings: ConnectionSettings,
  ) {}

  /** `life` bounds the start only. What has started lasts until `stop`, which may take a moment to say goodbye. */
  static async start(life: Life, open: OpenTransport, endpoint: Endpoint, settings: ConnectionSettings): Promise<Connection> {
    const connection = new Connection(endpoint, settings);
    try {
      await life.wait(connection.#start(open));
      return connection;
    } catch (error) {
      if (life.ended) for (const line of ['Try cancel by CancelationToken', 'Canceled by CancelationToken']) connection.#log('DEBUG', line);
      void connection.stop(false);
      throw error;
    }
  }

  /** With a receipt, the server says when it has the message. */
  send({ headers, body }: RealtimeMessage, receipt?: string): void {
    if (this.#state !== 'Connected')
      throw new Error(
        `ConnectionId ${this.connectionId}: Cannot send messages when the connection is not in the 'Connected' state, actual state value ${states[this.#state]}.`,
      );
    this.#log('DEBUG', 'Sending');
    const length = `${utf8.encode(body).length}`;
    this.#send('SEND', { destination: this.endpoint.destination, 'content-length': length, ...headers, ...(receipt && { receipt }) }, body);
    this.#log('DEBUG', 'Message sent');
  }

  get isConnected(): boolean {
    return this.#state === 'Connected';
  }

  /** When the server has last given a sign of life, by the device's clock. */
  get heardAt(): number {
    return this.#lastTraffic.receive;
  }

  /** A graceful stop lets the server finish what it has got, and tells it that nobody will come back. */
  async stop(graceful: boolean): Promise<void> {
    const was = this.#state;
    this.#log('INFO', `Stop(graceful = ${graceful}) called`);
    if (was === 'Stopped') return this.#log('DEBUG', `State value is ${states[was]}. No need to clean up`);
    this.#state = 'Stopped';
    if (graceful && was === 'Connected') {
      this.#send('DISCONNECT', { receipt: farewell });
      await this.#life.choice({ ended: this.ended, late: after(stopHandshakeTimeout) }).catch(() => {});
    }
    this.#log('DEBUG', 'Stopping transport');
    this.#life.end();
    this.#log('DEBUG', 'Stopped');
  }

  async #start(open: OpenTransport): Promise<void> {
    const life = this.#life;
    const late = life.child();
    const tooLate = late.delay(transportTimeout).then(() => Promise.reject(new Error(`No transport within ${transportTimeout} ms`)));
    const transport = (this.#transport = await Promise.race([open(life, this.endpoint), tooLate]).finally(() => late.end()));
    life.on(transport.stopped, (error) => this.#end(error ? { reason: 'TRANSPORT_STOPPED', error } : { reason: 'GRACEFUL' }));
    life.on(transport.received, (bytes) => this.#hear(bytes));
    try {
      await this.#shakeHands(life);
    } catch (error) {
      if (life.ended) this.#log('INFO', 'Protocol start cancelled');
      else this.#log('ERROR', 'Failed to start protocol', error);
      throw error;
    }
    this.#log('INFO', 'Connection established');
  }

  async #shakeHands(life: Life): Promise<void> {
    const { heartbeat, heartbeatTolerance } = this.settings;
    const { address, destination } = this.endpoint;
    this.#send('CONNECT', { 'accept-version': '1.2', host: new URL(address).hostname, 'heart-beat': heartbeatText(heartbeat) });
    const [what, answer] = await life.choice({ greeted: this.#greeted, ended: this.ended.replayed, late: after(handshakeFrameTimeout) });
    if (what === 'ended') throw answer.reason === 'GRACEFUL' ? new Error('The server answered CONNECT with a goodbye') : answer.error;
    if (what === 'late') throw new Error(`The server did not answer CONNECT within ${handshakeFrameTimeout} ms`);

    const { send, receive } = negotiated(heartbeat, parsedHeartbeat(answer.headers.get('heart-beat')));
    if (send) {
      this.#answersAfter = nearlyDue * send;
      this.#whenSilent('send', send, () => this.#sendHeartbeat());
    }
    if (receive) this.#whenSilent('receive', receive * (1 + heartbeatTolerance), () => this.#missHeartbeat());
    this.sessionId = answer.headers.get('session');
    this.#send('SUBSCRIBE', { id: '0', destination, ack: 'auto' });
    this.#state = 'Connected';
  }

  /** Acts each time when nothing has gone that way for so many ms. It sleeps through the checks that could find nothing. */
  #whenSilent(way: 'send' | 'receive', silenceMs: number, act: () => void): void {
    const step = Math.max(1, this.settings.heartbeatCheckInterval);
    const ms = Math.ceil(silenceMs / step) * step;
    this.#life.own(() => this.#log('INFO', `Stopping ${way} heartbeat`));
    this.#life.start(async (life) => {
      for (;;) {
        const left = this.#lastTraffic[way] + ms - Date.now();
        if (left <= 0) act();
        await life.delay(left > 0 ? left : ms);
      }
    });
  }

  #sendHeartbeat(): void {
    this.#write('\n');
    this.#log('DEBUG', 'Client heartbeat sent');
  }

  #missHeartbeat(): void {
    this.#isSilent = true;
    this.heartbeatLost.emit();
  }

  #send(command: string, headers: Readonly<Record<string, string>>, body = ''): void {
    this.#write(printed({ command, headers: new Map(Object.entries(headers)), body }));
  }

  /** Frames of one moment travel together. */
  #write(text: string): void {
    this.#lastTraffic.send = Date.now();
    const payload = utf8.encode(text);
    const isLong = payload.length > this.settings.compressFrom;
    const frame = isLong ? { type: frameTypes.compressed, payload: deflateSync(payload) } : { type: frameTypes.text, payload };
    if (this.#waiting.push(frame) > 1) return;
    queueMicrotask(() => {
      const bytes = encode(this.#waiting);
      this.#waiting = [];
      if (!this.#life.ended) this.#transport?.send(bytes);
    });
  }

  #hear(bytes: Uint8Array): void {
    this.#lastTraffic.receive = Date.now();
    if (this.#isSilent) this.heartbeatRestored.emit();
    this.#isSilent = false;
    // In a tab in the background, browsers wake timers once a minute only, but messages come in time.
    if (Date.now() - this.#lastTraffic.send >= this.#answersAfter) this.#sendHeartbeat();
    try {
      for (const { type, payload } of decode(bytes)) {
        const text = utf8Back.decode(type === frameTypes.compressed ? inflateSync(payload) : payload);
        if (type === frameTypes.close) this.#end({ reason: 'GRACEFUL' });
        else if (!isHeartbeat(text)) this.#take(parsed(text));
      }
    } catch (error) {
      this.#end({ reason: 'PROTOCOL_ERROR_OCCURRED', error: error as Error });
    }
  }

  #take(frame: Stomp): void {
    const { command, headers, body } = frame;
    if (command === 'ERROR') throw new Error(`The realtime server reports an error: ${headers.get('message')}`);
    if (command === 'CONNECTED') this.#greeted.emit(frame);
    else if (headers.get('receipt-id') === farewell) this.#end({ reason: 'GRACEFUL' });
    else if (command === 'RECEIPT') this.messageDelivered.emit(headers.get('receipt-id')!);
    else if (command !== 'MESSAGE') this.#log('WARN', `The command ${command.slice(0, 40)} is unknown`);
    else this.#raise({ headers: Object.fromEntries(headers), body });
  }

  /** A listener's failure is no failure of the protocol. */
  #raise(message: RealtimeMessage): void {
    if (!this.isConnected) return this.#log('WARN', "Message received, but connection is not connected. Skipping raising 'Received' event");
    this.#log('DEBUG', "Raising 'MessageReceived' event.");
    try {
      this.messageReceived.emit(message);
    } catch (error) {
      this.#log('ERROR', "Exception thrown from 'Received' event handler", error);
    }
  }

  #end(end: End): void {
    if (end.reason === 'TRANSPORT_STOPPED' && this.isConnected) this.#log('ERROR', 'Transport stopped', end.error);
    this.ended.emit(end);
  }

  #log(level: LogLevel, message: string, error?: unknown): void {
    this.settings.log(level, 'Connection', `ConnectionId ${this.connectionId}: ${message}`, error);
  }
}
const utf8 = new TextEncoder();
const utf8Back = new TextDecoder();
