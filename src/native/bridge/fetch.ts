import { withoutQuery } from '../../runtime/base/uri.ts';
import { XMLHttpRequest } from './request.ts';

type Options = Pick<RequestInit, 'method' | 'signal'> & {
  readonly body?: Parameters<XMLHttpRequest['send']>[0];
  readonly headers?: Readonly<Record<string, string>>;
};

export class Request {
  readonly url: string;

  constructor(
    address: string | URL,
    readonly options: Options = {},
  ) {
    this.url = String(address);
  }
}

export class Response {
  readonly status: number;
  readonly ok: boolean;
  readonly headers: Pick<Headers, 'get'>;
  readonly #body: ArrayBuffer;

  constructor(request: XMLHttpRequest) {
    this.status = request.status;
    this.ok = request.status >= 200 && request.status < 300;
    this.headers = { get: (name) => request.getResponseHeader(name) };
    this.#body = (request.response as ArrayBuffer | null) ?? new ArrayBuffer();
  }
  async arrayBuffer(): Promise<ArrayBuffer> {
    return this.#body;
  }
  async blob(): Promise<Blob> {
    return new Blob([this.#body]);
  }
  async text(): Promise<string> {
    return new TextDecoder().decode(this.#body);
  }
  async json(): Promise<unknown> {
    return JSON.parse(await this.text());
  }
}

/** What the game uses of the web's `fetch`. */
export const fetch = (target: string | URL | Request, options?: Options): Promise<Response> =>
  new Promise((answer, fail) => {
    const { url, options: own } = target instanceof Request ? target : new Request(target, options);
    const { method = 'GET', body = null, headers = {}, signal } = own;
    const request = new XMLHttpRequest();
    const stop = () => {
      request.abort();
      fail(signal!.reason);
    };
    if (signal?.aborted) return stop();
    signal?.addEventListener('abort', stop);
    request.responseType = 'arraybuffer';
    request.addEventListener('load', () => answer(new Response(request)));
    const unanswered = () => fail(Object.assign(new TypeError(`${withoutQuery(url)} was not answered`), { errorCode: request.errorCode }));
    for (const trouble of ['error', 'timeout']) request.addEventListener(trouble, unanswered);
    request.addEventListener('loadend', () => signal?.removeEventListener('abort', stop));
    request.open(method, url);
    for (const [name, value] of Object.entries(headers)) request.setRequestHeader(name, value);
    request.send(body);
  });
