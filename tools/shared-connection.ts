import { once } from 'node:events';
import type { IncomingMessage, RequestListener, ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { Readable } from 'node:stream';
import type { BrowserContext, CDPSession, Page } from 'playwright-core';
import { WebSocketServer } from 'ws';

type Question = readonly [id: number, method: string, path: string, headers: Record<string, string>, body: string | undefined];
/** Without a status when the server has broken the connection. */
type Answer = readonly [id: number, body?: string, status?: number, headers?: Record<string, string>];

/**
 * Sends what the pages of a window ask the game server through one WebSocket, and asks only once for each picture and sound.
 * On its own, each request passes through four processes, and a new player makes two hundred: they took 40 % of a story's time.
 * So those of one moment travel together, too, and the server of this process hears them without a connection of its own. Nobody
 * loses patience with it. Gives what ends it.
 */
export async function shareConnection(window: BrowserContext, ask: RequestListener): Promise<() => void> {
  const sockets = new WebSocketServer({ port: 0, host: '127.0.0.1' });
  await once(sockets, 'listening');
  sockets.on('connection', (socket) => {
    const answers: Answer[] = [];
    const tell = (...answer: Answer) => {
      if (answers.push(answer) === 1) setImmediate(() => socket.send(JSON.stringify(answers.splice(0))));
    };
    socket.on('message', (data: Buffer) => {
      for (const [id, method, url, headers, body] of JSON.parse(data.toString()) as Question[]) {
        const request = Object.assign(Readable.from(body ? [Buffer.from(body)] : []), {
          method,
          url,
          headers,
          socket: { destroy: () => tell(id) },
        });
        const response = {
          writeHead(status: number, sent: Record<string, string>) {
            const end = (text = '') => tell(id, String(text), status, sent);
            return { end };
          },
        };
        ask(request as unknown as IncomingMessage, response as unknown as ServerResponse);
      }
    });
  });
  await window.addInitScript(fetchThrough, (sockets.address() as AddressInfo).port);
  return () => {
    for (const socket of sockets.clients) socket.terminate();
    sockets.close();
  };
}

/** How Playwright's own session of a page is reached. Another version may keep it elsewhere. */
interface Driven {
  readonly _connection?: {
    toImpl?(page: unknown): { readonly delegate?: { readonly _mainFrameSession?: { readonly _client?: CDPSession } } } | undefined;
  };
}

/**
 * Playwright always lets the browser report each request and message with all that it holds. Nobody reads that here, and it took an
 * eighth of a story's time. What fails still comes to the console. Where that session is not found, tests are only slower.
 */
export async function reportNoRequests(page: Page): Promise<void> {
  const client = (page as unknown as Driven)._connection?.toImpl?.(page)?.delegate?._mainFrameSession?._client;
  await client?.send?.('Network.disable');
}

/** Runs in the page, before the game. */
function fetchThrough(port: number): void {
  const { fetch } = globalThis;
  const questions: Question[] = [];
  const waiting = new Map<number, (answer: Answer) => void>();
  const files = new Map<string, readonly [ArrayBuffer, ResponseInit]>();
  let opening: Promise<WebSocket> | undefined;
  let last = 0;

  // However busy the computer is, what has been asked for comes. Until then the game takes the player for away, and gives up nothing.
  let underWay = 0;
  let stateOfApp = () => 'appResumed';
  Object.defineProperty(globalThis, 'getAppState', {
    get: () => () => (underWay > 0 ? 'appPaused' : stateOfApp()),
    // Apps bring one of their own.
    set(own: typeof stateOfApp) {
      stateOfApp = own;
    },
    configurable: true,
  });

  const open = () =>
    new Promise<WebSocket>((done, fail) => {
      const socket = new WebSocket(`ws://127.0.0.1:${port}`);
      socket.addEventListener('open', () => done(socket));
      socket.addEventListener('error', fail);
      socket.addEventListener('message', ({ data }) => {
        for (const answer of JSON.parse(data as string) as Answer[]) {
          waiting.get(answer[0])?.(answer);
          waiting.delete(answer[0]);
        }
      });
    });

  async function ask(asked: Request, path: string): Promise<Response> {
    const { method, headers, signal } = asked;
    const body = method === 'GET' ? undefined : await asked.text();
    const socket = await (opening ??= open());
    signal.throwIfAborted();
    const id = ++last;
    const [, text, status, sent] = await new Promise<Answer>((done, fail) => {
      waiting.set(id, done);
      signal.addEventListener('abort', () => fail(signal.reason as Error));
      const question: Question = [id, method, path, { ...Object.fromEntries(headers), host: location.host }, body];
      if (questions.push(question) === 1) setTimeout(() => socket.send(JSON.stringify(questions.splice(0))));
    });
    if (!status) throw new TypeError('Failed to fetch');
    // As the browser does.
    if (status >= 400) console.error(`Failed to load resource: the server responded with a status of ${status} (${asked.url})`);
    return new Response(text, { status, headers: sent! });
  }

  async function file(address: string, init?: RequestInit): Promise<Response> {
    const known = files.get(address);
    if (known) return new Response(...known);
    const answer = await fetch(address, init);
    if (!answer.ok) return answer;
    const kept = [await answer.arrayBuffer(), { headers: answer.headers }] as const;
    files.set(address, kept);
    return new Response(...kept);
  }

  const route: typeof fetch = async (input, init) => {
    const { host, pathname, search, href } = new URL(input instanceof Request ? input.url : input, location.href);
    if (host !== location.host) return fetch(input, init);
    if (/\/assets\/(\d+W|sounds)\//.test(pathname)) return file(href, init); // apps ask for them by way of the server
    const isText = pathname.startsWith('/server/') && !/\.(png|webp)$/.test(pathname) && typeof (init?.body ?? '') === 'string';
    return isText ? ask(new Request(input, init), pathname + search) : fetch(input, init);
  };
  globalThis.fetch = (input, init) => {
    const address = input instanceof Request ? input.url : String(input);
    if (address.includes('/realtime/poll/')) return route(input, init); // one always waits for news, and the game doesn't wait for it
    underWay++;
    return route(input, init).finally(() => underWay--);
  };
}
