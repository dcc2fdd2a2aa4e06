import { deflateSync, inflateSync } from 'fflate';
import { Category, logger } from '../../runtime/log.ts';
import type { Life } from '../../runtime/life.ts';
import { after, ReplaySignal, Signal } from '../../runtime/signal.ts';
import { decode, encode, type Frame, frameTypes } from './frames.ts';
import { type Heartbeat, heartbeatText, negotiated, parsed, parsedHeartbeat, printed, type Stomp } from './stomp.ts';
import type { Endpoint, OpenTransport, Transport } from './transport.ts';

const log = logger('Connection', Category.MESSAGING);

/** A sign of life may be late by this part of its interval. */
const tolerance = 0.75;
const handshakeTimeout = 5000;

/** What the client says. */
export interface Message {
  readonly headers: Readonly<Record<string, string>>;
  readonly body: string;
}

/** How the client behaves on its connections. */
export interface Manners {
  /** Tells the server who is calling. */
  readonly client: string;
  readonly heartbeat: Heartbeat;
  /** Compresses what is longer, in bytes. */
  readonly compressFrom: number;
}

/** One attempt at a live link to the realtime server: it lasts until its life ends or something breaks, and is never used again. */
export class Connection {
  /** Frames of the server, in their order. */
  readonly received = new Signal<Stomp>();
  /** Why there will be no more, if nobody here wanted that. */
  readonly broken = new ReplaySignal<Error>();
  #lastSent = Date.now();
  #lastHeard = Date.now();
  #waiting: Frame[] = [];

  private constructor(
    private readonly transport: Transport,
    private readonly destination: string,
    private readonly manners: Manners,
  ) {}

  static async open(life: Life, openTransport: OpenTransport, endpoint: Endpoint, manners: Manners): Promise<Connection> {
    const transport = await openTransport(life, endpoint, manners.client);
    const connection = new Connection(transport, endpoint.destination, manners);
    life.on(transport.stopped, (error) => connection.broken.emit(error));
    life.on(transport.received, (bytes) => connection.#hear(bytes));
    await connection.#shakeHands(life);
    return connection;
  }

  /** The server answers with the receipt as soon as it has the message. */
  deliver(receipt: string, { headers, body }: Message): void {
    const length = `${utf8.encode(body).length}`;
    this.#send('SEND', { destination: this.destination, 'content-length': length, ...headers, receipt }, body);
  }

  #send(command: string, headers: Readonly<Record<string, string>>, body = ''): void {
    this.#write(printed({ command, headers: new Map(Object.entries(headers)), body }));
  }

  /** Frames of one moment travel together. */
  #write(text: string): void {
    this.#lastSent = Date.now();
    const payload = utf8.encode(text);
    const isLong = payload.length > this.manners.compressFrom;
    const frame = isLong ? { type: frameTypes.compressed, payload: deflateSync(payload) } : { type: frameTypes.text, payload };
    if (this.#waiting.push(frame) > 1) return;
    queueMicrotask(() => {
      const bytes = encode(this.#waiting);
      this.#waiting = [];
      this.transport.send(bytes);
    });
  }

  async #shakeHands(life: Life): Promise<void> {
    const { heartbeat } = this.manners;
    this.#send('CONNECT', { 'accept-version': '1.2', 'heart-beat': heartbeatText(heartbeat) });
    const [what, answer] = await life.choice({ answer: this.received, broken: this.broken.replayed, late: after(handshakeTimeout) });
    if (what === 'broken') throw answer;
    if (what === 'late') throw new Error(`The server did not answer CONNECT within ${handshakeTimeout} ms`);
    if (answer.command !== 'CONNECTED') throw new Error(`The server answered CONNECT with ${answer.command}`);
    const { send, receive } = negotiated(heartbeat, parsedHeartbeat(answer.headers.get('heart-beat')));
    if (send) whenSilent(life, { ms: send, since: () => this.#lastSent, act: () => this.#write('\n') });
    const silence = new Error('The server is silent');
    if (receive) whenSilent(life, { ms: receive * (1 + tolerance), since: () => this.#lastHeard, act: () => this.broken.emit(silence) });
    this.#send('SUBSCRIBE', { id: '0', destination: this.destination, ack: 'auto' });
  }

  #hear(bytes: Uint8Array): void {
    this.#lastHeard = Date.now();
    try {
      for (const { type, payload } of decode(bytes)) {
        const text = utf8Back.decode(type === frameTypes.compressed ? inflateSync(payload) : payload);
        if (type === frameTypes.close) this.broken.emit(new Error('The server says goodbye'));
        else if (text !== '\n') this.#take(parsed(text));
      }
    } catch (error) {
      log.error('Nobody can read this', error);
      this.broken.emit(error as Error);
    }
  }

  #take(frame: Stomp): void {
    if (frame.command !== 'ERROR') return this.received.emit(frame);
    const error = new Error(`The realtime server reports an error: ${frame.headers.get('message')}`);
    log.error(error.message);
    this.broken.emit(error);
  }
}
const utf8 = new TextEncoder();
const utf8Back = new TextDecoder();

interface Silence {
  readonly ms: number;
  readonly since: () => number;
  readonly act: () => void;
}

/** Acts each time when nothing has happened for so long. */
function whenSilent(life: Life, { ms, since, act }: Silence): void {
  life.start(async () => {
    for (;;) {
      const left = since() + ms - Date.now();
      if (left <= 0) act();
      await life.delay(left > 0 ? left : ms);
    }
  });
}
