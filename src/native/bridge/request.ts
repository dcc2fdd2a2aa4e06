/*
 * Gives scripts an XMLHttpRequest that rests on the app's own calls. open() notes method and
 * address, then send() picks the way: a data: address is answered on the spot, versioned JSON
 * files come through the app's cache, and the rest goes to the app's HTTP function, with forms and
 * blobs first turned into bytes. Answers come back through #head, #progress and #complete, which
 * fill the fields before they change readyState and raise events. After abort() these three drop
 * whatever still arrives.
 */
import { withoutQuery } from '../../runtime/base/uri.ts';
import { host, ResourceType, ResponseKind } from '../api.ts';
import { Event, EventTarget, ProgressEvent } from './events.ts';

const states = { UNSENT: 0, OPENED: 1, HEADERS_RECEIVED: 2, LOADING: 3, DONE: 4 } as const;
const timedOut = 28; // the app's number for it
const responseTypes = ['', 'arraybuffer', 'blob', 'json', 'text'] as const;

type ProgressType = 'loadstart' | 'progress' | 'load' | 'error' | 'timeout' | 'abort' | 'loadend';
type Body = string | ArrayBuffer | ArrayBufferView<ArrayBuffer> | Blob | FormData | null;
/** A line without a name stands alone. */
type Header = readonly [name: string, value: string] | string;
type Handler = ((this: XMLHttpRequest, event: ProgressEvent) => void) | null;

/**
 * Thrown by send() and by the withCredentials setter. The code is 0 unless given; 11 is the number
 * DOMException has for an invalid state.
 */
class InvalidStateError extends Error {
  override readonly name = 'InvalidStateError';

  constructor(readonly code = 0) {
    super("The object's state must be OPENED.");
  }
  get [Symbol.toStringTag](): string {
    return this.name;
  }
}

/** A request to a server, as browsers have it. One object serves one request. */
export class XMLHttpRequest extends EventTarget {
  static readonly CURLE_OPERATION_TIMEDOUT = timedOut;
  static {
    // Puts the state numbers on the class and on its prototype, so XMLHttpRequest.DONE and
    // request.DONE both give 4.
    for (const target of [this, this.prototype]) Object.assign(target, states);
  }

  onloadstart: Handler = null;
  onprogress: Handler = null;
  onload: Handler = null;
  onerror: Handler = null;
  ontimeout: Handler = null;
  onabort: Handler = null;
  onloadend: Handler = null;
  onreadystatechange: ((this: XMLHttpRequest) => void) | null = null;

  readyState: number = states.UNSENT;
  /** Milliseconds. */
  timeout = 0;
  method = '';
  url = '';
  status = 0;
  statusText = '';
  response: unknown = '';
  readonly responseXML = null;
  readonly headers = new Map<string, string>();
  responseHeaders: readonly Header[] = [];
  data: Body = null;
  /** The app's number for what went wrong on the way. */
  errorCode: number | undefined;
  #isAsync = true;
  #isSent = false;
  #isAborted = false;
  #withCredentials = false;
  #responseType: (typeof responseTypes)[number] = 'text';
  #loaded = 0;
  #total = 0;

  get [Symbol.toStringTag](): string {
    return 'XMLHttpRequest';
  }
  get responseURL(): string {
    return this.url;
  }
  get responseType(): string {
    return this.#responseType;
  }
  set responseType(type: string) {
    // An unknown type leaves the former one in place instead of throwing: after 'json', setting
    // 'document' still reads back 'json'.
    this.#responseType = responseTypes.find((known) => known === type) ?? this.#responseType;
  }
  get responseText(): string {
    if (this.#responseType === 'text' || this.#responseType === '') return String(this.response ?? '');
    throw new Error(
      "Failed to read the 'responseText' property from 'XMLHttpRequest': The value is only accessible if the object's 'responseType' is '' or 'text'.",
    );
  }
  get withCredentials(): boolean {
    return this.#withCredentials;
  }
  set withCredentials(withCredentials: boolean) {
    if (this.readyState > states.OPENED || this.#isSent) throw new InvalidStateError(11);
    this.#withCredentials = withCredentials;
  }

  open(method: string, url: string | URL, isAsync = true, user?: string | null, password?: string | null): void {
    if (user || password) throw new Error("XMLHttpRequest::open() doesn't support 'user' and 'password'");
    host.log('XMLHttpRequest::open', method, withoutQuery(String(url)));
    this.#isAsync = isAsync;
    this.method = method;
    this.url = String(url);
    this.#enter(states.OPENED);
  }
  setRequestHeader(name: string, value: string): void {
    this.headers.set(name, value);
  }

  send(body: Body = null): void {
    if (this.readyState !== states.OPENED || this.#isSent) throw new InvalidStateError();
    // Set before loadstart is told, so a handler that calls send() again gets the error and no
    // second request. Nothing sets it back.
    this.#isSent = true;
    this.#tell('loadstart');
    const inline = /^data:[^;,]*(?:;base64)?,(.+)$/.exec(this.url);
    // All events come before send() returns here, so handlers must be in place by then. With type
    // 'json', `data:application/json,{"a":1}` ends with status 200 and an object whose a is 1.
    if (inline) return this.#complete(200, inline[1]!);
    if (body instanceof FormData) {
      // The header must name the very boundary that separates the parts, so both are made from one
      // value.
      const boundary = `--------FormData${Math.random()}`;
      this.setRequestHeader('Content-Type', `multipart/form-data; boundary=${boundary}`);
      body = multipart(body, boundary);
    }
    this.data = body;
    // Files with a version in their name never change, so the app's cache has them.
    if (this.#kind === ResponseKind.TEXT && /assets\/cid_.*\.json$/s.test(this.url)) this.#open();
    else if (body instanceof Blob)
      body
        .arrayBuffer()
        .then((bytes) => this.#ask((this.data = bytes)))
        .catch((error: unknown) => {
          // An exception thrown by #ask lands here too. Status 0 turns it into an error event
          // followed by loadend.
          host.log('Failed to convert Blob to ArrayBuffer:', error);
          this.#complete(0, null);
        });
    else this.#ask(body);
  }

  /** The app goes on with it, but nobody hears what comes. */
  abort(): void {
    // Goes first, so that late answers are ignored even if a handler below throws. It is never set
    // back: the object stays deaf to the app from then on.
    this.#isAborted = true;
    this.#enter(states.DONE);
    this.#tell('abort');
    this.#enter(states.UNSENT);
  }

  getResponseHeader(name: string): string | null {
    // #head stores names in lower case, so the wanted name is lowered too. Repeated headers are
    // joined, 'a' and 'b' giving 'a, b'; lines without a name are passed over.
    const values = this.responseHeaders.flatMap((line) => (typeof line !== 'string' && line[0] === name.toLowerCase() ? [line[1]] : []));
    return values.length > 0 ? values.join(', ') : null;
  }
  getAllResponseHeaders(): string {
    return this.responseHeaders.map((line) => (typeof line === 'string' ? line : line.join(': '))).join('\r\n');
  }

  overrideMimeType(): never {
    throw new Error('XMLHttpRequest::overrideMimeType() is not implemented');
  }
  sendAsBinary(): never {
    throw new Error('XMLHttpRequest::sendAsBinary() is not implemented');
  }
  get upload(): never {
    throw new Error('XMLHttpRequest::upload() is not implemented');
  }

  get #kind(): ResponseKind {
    // Only 'arraybuffer' travels as bytes. JSON and blobs come as text, and #converted makes them
    // from it.
    return this.#responseType === 'arraybuffer' ? ResponseKind.BYTES : ResponseKind.TEXT;
  }

  #ask(body: Exclude<Body, Blob | FormData>): void {
    host.__httpRequest(
      this.url,
      this.method,
      body,
      this.#kind,
      Array.from(this.headers, (header) => header.join(': ')),
      (status, response, _, error) => this.#complete(status, response, error),
      (loaded, total) => this.#progress(loaded, total),
      (status, headers) => this.#head(status, headers),
      this.timeout,
      this.#isAsync,
    );
  }

  #open(): void {
    const { __native } = host;
    __native!.preloadResource(this.url, ResourceType.TEXT, (status) => {
      host.log('XMLHttpRequest::cached', withoutQuery(this.url));
      this.#complete(status, __native!.openResource(this.url, ResourceType.TEXT) as string);
    });
  }

  #head(status: number, headers: string): void {
    if (this.#isAborted) return;
    if (headers) {
      const lines = headers.split(/[\r\n]+/);
      // Drops the first two words of the status line: 'HTTP/1.1 404 Not Found' leaves 'Not Found'.
      this.statusText = lines[0]!.trim().split(' ').slice(2).join(' ');
      this.responseHeaders = lines.flatMap<Header>((line) => {
        // The name ends at the first colon followed by a space, so the value may hold more of
        // them. A line that doesn't fit, such as the status line, is kept whole; cookie lines are
        // left out.
        const [, name, value] = /^(.*?): (.*)$/.exec(line) ?? [];
        if (name === undefined) return [line];
        return /^set-cookie2?$/i.test(name) ? [] : [[name.toLowerCase(), value!]];
      });
    }
    this.status = status;
    this.#enter(states.HEADERS_RECEIVED);
  }

  #progress(loaded: number, total: number): void {
    if (this.#isAborted) return;
    this.#loaded = loaded;
    this.#total = total;
    this.#enter(states.LOADING);
    this.#tell('progress');
  }

  #complete(status: number, response: string | ArrayBuffer | null, error?: number): void {
    if (this.#isAborted) return;
    // Must precede #enter, since handlers may read the response as soon as state 4 is announced.
    // Status 0 skips the conversion and leaves an empty string or null.
    this.response = status === 0 ? (this.#responseType === 'text' ? '' : null) : this.#converted(response ?? null);
    this.status = status;
    this.errorCode = error;
    this.#enter(states.DONE);
    // The timeout number wins over the status. Otherwise only status 0 is an error: a 404 raises
    // load, so callers have to look at the status themselves.
    this.#tell(error === timedOut ? 'timeout' : status === 0 ? 'error' : 'load');
    this.#tell('loadend');
  }
  #converted(response: string | ArrayBuffer | null): unknown {
    if (response === null) return null;
    if (this.#responseType === 'blob') return new Blob([response], { type: 'text/plain' });
    if (this.#responseType !== 'json') return response;
    try {
      return JSON.parse(response as string);
    } catch {
      return null;
    }
  }

  #enter(state: number): void {
    // Several progress reports in a row thus announce LOADING once, while each still raises its
    // own progress event.
    if (state === this.readyState) return;
    this.readyState = state;
    this.onreadystatechange?.();
    this.dispatchEvent(new Event('readystatechange'));
  }
  #tell(type: ProgressType): void {
    const event = new ProgressEvent(type, { loaded: this.#loaded, total: this.#total });
    this[`on${type}`]?.(event);
    this.dispatchEvent(event);
  }
}

/** A form as it travels. */
function multipart(form: FormData, boundary: string): Blob {
  // With boundary B, a field a=1 becomes the line '--B', its disposition line, an empty line and
  // '1'. Files go into the Blob as they are, so their bytes are never read as text. The closing
  // line is '--B--'.
  const parts = Array.from(form, ([name, value]) => {
    const isFile = typeof value !== 'string';
    const about = isFile ? `; filename="${value.name}"\r\nContent-Type: ${value.type || 'application/octet-stream'}` : '';
    return [`--${boundary}\r\nContent-Disposition: form-data; name="${name}"${about}\r\n\r\n`, value, '\r\n'];
  });
  return new Blob([...parts.flat(), `--${boundary}--\r\n`]);
}
