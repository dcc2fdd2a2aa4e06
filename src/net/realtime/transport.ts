/*
 * Moves bytes between client and realtime server over a WebSocket or over plain HTTP requests,
 * behind one abstract class, so that callers use the same send and the same two signals either
 * way. An opener resolves only when the way is usable: the socket has opened, or the server has
 * answered the opening request with an id. From then on incoming bytes come out of `received`, and
 * a failure comes out of `stopped`. The life passed to the opener bounds everything: its end
 * closes the socket or aborts the running requests.
 */
import { anyOf } from '../../runtime/base/abort.ts';
import type { Life } from '../../runtime/life.ts';
import { Category, logger } from '../../runtime/log.ts';
import { Signal } from '../../runtime/signal.ts';
import { addressOf, type Endpoint } from './endpoint.ts';

const socketLog = logger('WebSocketObserver', Category.MESSAGING);
const pollingLog = logger('LongPollingObserver', Category.MESSAGING);

/** A server answers a poll after some time even without news. Networks drop such a request without a word. */
const pollTimeoutMs = 60_000;

/** Carries whole frames to and fro, until its life ends or something breaks. */
export abstract class Transport {
  /**
   * One emission is one WebSocket message or one poll answer, so it may hold several frames.
   */
  readonly received = new Signal<Uint8Array>();
  /** It has ended although nobody here wanted that: with a failure, or gracefully. */
  readonly stopped = new Signal<Error | undefined>();
  abstract send(bytes: Uint8Array<ArrayBuffer>): void;
}
export type OpenTransport = (life: Life, endpoint: Endpoint) => Promise<Transport>;

export class TransportException extends Error {
  override name = 'TransportException';
  constructor(
    readonly transportType: 'WEB_SOCKET' | 'HTTP_LONG_POLLING',
    message: string,
    options?: ErrorOptions,
  ) {
    super(message, options);
  }
}

const closeReasons: Readonly<Record<number, string>> = {
  1000: 'Nomral closure',
  1001: 'The endpoint is going away',
  1002: 'Protocol error',
  1003: 'The endpoint cannot accept this type of data',
  1005: 'No status code was present',
  1006: 'The connection was closed abnormally',
  1007: 'A message held data that does not fit its type',
  1008: 'A message violated the policy',
  1009: 'A message was too big',
  1010: 'The server did not negotiate an extension that is needed',
  1011: 'The server met an unexpected condition',
  1012: 'The service restarts',
  1013: 'The service is overloaded, try again later',
  1014: 'The gateway got an invalid answer',
  1015: 'The TLS handshake failed',
};

class Socket extends Transport {
  constructor(
    life: Life,
    private readonly socket: WebSocket,
  ) {
    super();
    socket.binaryType = 'arraybuffer';
    socket.addEventListener('message', ({ data }: MessageEvent<ArrayBuffer>) => this.received.emit(new Uint8Array(data)));
    socket.addEventListener('close', ({ code, reason }) => {
      // The server's own words win over the table. Code 1001 without a reason gives "The WebSocket
      // closed with code 1001: The endpoint is going away".
      const why = `The WebSocket closed with code ${code}: ${reason || (closeReasons[code] ?? 'Unknown')}`;
      // Only 1000 counts as graceful and is passed on as undefined.
      const failure = code === 1000 ? undefined : new TransportException('WEB_SOCKET', why);
      if (failure && !life.ended) socketLog.error(`Error occurred CLOSED -> ${why}`, failure);
      this.stopped.emit(failure);
    });
  }
  send(bytes: Uint8Array<ArrayBuffer>): void {
    if (this.socket.readyState >= WebSocket.CLOSING) return; // it would lose them, and complain; the news of its end is on its way
    this.socket.send(bytes);
  }
}

const socketTo = (endpoint: Endpoint) => new WebSocket(addressOf(endpoint, '/socket').replace(/^http/, 'ws'));

export const webSocket: OpenTransport = async (life, endpoint) => opened(life, endpoint, socketTo(endpoint));

let hasWebSockets = true;
/** Once a WebSocket could not even be made, it is long polling for the rest of the run. */
export const webSocketWhileThereIsOne: OpenTransport = (life, endpoint) => {
  try {
    // Only the constructor's own throw is caught here. The promise is returned without await, so a
    // socket that was made but fails to open rejects to the caller and leaves the flag as it is.
    if (hasWebSockets) return opened(life, endpoint, socketTo(endpoint));
  } catch (error) {
    socketLog.error(`Error occurred NOT_SUPPORTED -> ${(error as Error).name}`); // the message may quote the ticket
    hasWebSockets = false;
  }
  return longPolling(life, endpoint);
};

async function opened(life: Life, endpoint: Endpoint, socket: WebSocket): Promise<Transport> {
  life.own(() => socket.close(1000));
  const transport = new Socket(life, socket);
  // Whichever event comes first settles the promise. An error after the opening changes nothing
  // here; the close event reports that end.
  await life.wait(
    new Promise<void>((open, fail) => {
      const refuse = () => fail(new TransportException('WEB_SOCKET', `No WebSocket to ${endpoint.address}`));
      socket.addEventListener('open', () => open());
      socket.addEventListener('error', () => life.ended || refuse()); // one that we close before it is open says so, too
    }),
  );
  return transport;
}

/** Plain requests, for networks that let no WebSocket through. One always waits at the server for news. */
class Polling extends Transport {
  #waiting: Uint8Array<ArrayBuffer>[] = [];
  #isSending = false;

  constructor(
    private readonly life: Life,
    private readonly address: string,
  ) {
    super();
    void this.#untilBroken(this.#listen());
  }

  send(bytes: Uint8Array<ArrayBuffer>): void {
    this.#waiting.push(bytes);
    // #sendAll sets its flag before its first await, so a second send in the same turn only queues
    // its bytes and requests never overtake each other.
    if (!this.#isSending) void this.#untilBroken(this.#sendAll());
  }

  async #sendAll(): Promise<void> {
    this.#isSending = true;
    while (this.#waiting.length > 0) {
      // Frames stand back to back, so everything that waits fits into one body. If B and C are
      // queued while A is under way, the next request carries B followed by C.
      const body = new Blob(this.#waiting);
      // Emptied before the await, so that bytes arriving during the request are kept for the next
      // round.
      this.#waiting = [];
      await asked(this.life, this.address, { method: 'POST', body }).catch((cause: unknown) => {
        if (!this.life.ended) pollingLog.error('Message sending failed', cause);
        throw new TransportException('HTTP_LONG_POLLING', 'Message sending failed', { cause });
      });
      pollingLog.debug('Send complete');
    }
    this.#isSending = false;
  }

  async #listen(): Promise<void> {
    // The only way out is a request that throws. An empty answer means no news, and the next poll
    // starts at once.
    for (;;) {
      const news = await asked(this.life, this.address, {});
      if (news.length > 0) this.received.emit(news);
    }
  }

  #untilBroken(work: Promise<void>): Promise<void> {
    return work.catch((error: unknown) => {
      if (!this.life.ended) pollingLog.warn(`Error occurred REQUEST_FAILED -> ${(error as Error).message}`, error);
      this.stopped.emit(error as Error);
    });
  }
}

async function asked(life: Life, address: string, request: RequestInit): Promise<Uint8Array> {
  const either = anyOf(life.signal, AbortSignal.timeout(pollTimeoutMs));
  try {
    const answer = await fetch(address, { ...request, signal: either.signal });
    if (!answer.ok) throw new Error(`The server ended the polling with status ${answer.status}`);
    return new Uint8Array(await answer.arrayBuffer());
  } finally {
    // By now the body has been read or the attempt has failed. For an answer with a bad status
    // this also drops the unread body.
    either.abort();
  }
}

export const longPolling: OpenTransport = async (life, endpoint) => {
  // The ticket travels in the query of this request only; later ones are addressed by the id from
  // its answer.
  const id = await asked(life, addressOf(endpoint, '/poll/open'), { method: 'POST' });
  return new Polling(life, `${endpoint.address}/poll/${new TextDecoder().decode(id)}`);
};
