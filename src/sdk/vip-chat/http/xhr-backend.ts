/*
 * Sends a request through XMLHttpRequest and turns its events into a promise. The request is
 * opened, given its headers and sent, in that order, and the answer is built once the load event
 * has come, when the whole body is there. The readers therefore take from the finished request and
 * can be called repeatedly.
 */
import { Arg } from '../arguments.ts';
import { HttpBackend, type RequestOptions } from './client.ts';
import { readContent } from './content-read.ts';
import { header, HttpHeaders } from './headers.ts';
import { HttpBackendResponse, HttpClientError, type HttpRequest, HttpResponseContentReadError } from './messages.ts';

export function setXHRHeaders(xhr: XMLHttpRequest, headers: HttpHeaders): void {
  // Setting a name again adds to its value instead of replacing it, so ['a', 'b'] leaves as 'a,
  // b'.
  for (const [name, values] of headers.entries) for (const value of values) xhr.setRequestHeader(name, value);
}

/** The parts of a value keep the blanks around them. */
export function fromXHRHeaders(xhr: XMLHttpRequest): HttpHeaders {
  const headers = new HttpHeaders();
  for (const line of xhr.getAllResponseHeaders().split(/[\r\n]+/)) {
    const [name = '', ...value] = line.trim().split(':');
    // Joining with ':' restores colons inside the value. 'content-type: text/html; charset=utf-8'
    // gives [' text/html', ' charset=utf-8']; the empty piece after the last line break has no
    // name and is skipped.
    if (name) headers.add(name, value.join(':').split(';'));
  }
  return headers;
}

export class XHRHttpResponse extends HttpBackendResponse {
  constructor(private readonly xhr: XMLHttpRequest) {
    Arg.notNullOrUndefined(xhr, 'xhr');
    super(fromXHRHeaders(xhr), xhr.status);
  }
  text = () => readContent(this, 'text', () => this.xhr.responseText);
  json = () => readContent<unknown>(this, 'JSON', () => JSON.parse(this.xhr.responseText));
  arrayBuffer = () => this.#delivered(ArrayBuffer);
  blob = () => this.#delivered(Blob);

  /**
   * Converts nothing: the body is given if the request holds it as an instance of the type, and
   * otherwise the promise rejects.
   */
  async #delivered<T>(type: new () => T): Promise<T> {
    const { response } = this.xhr as { response: unknown };
    if (response instanceof type) return response;
    throw new HttpResponseContentReadError(`Unable to read the content (${type.name}) of the response`, this);
  }
}

export class XHRHttpBackend extends HttpBackend {
  async handle({ url, method, headers, body, cacheControl }: HttpRequest, { cancellationToken }: RequestOptions): Promise<XHRHttpResponse> {
    const xhr = new XMLHttpRequest();
    // An answer that is there already stays readable.
    void cancellationToken?.onCancel.then(() => xhr.readyState < xhr.DONE && xhr.abort());
    // Headers can't be set before this call. Nothing is awaited until the request is sent, so even
    // an earlier cancel aborts it only afterwards, when the abort event ends the wait.
    xhr.open(method, url, true);
    if (cacheControl !== undefined && cacheControl !== null) xhr.setRequestHeader(header.CacheControl.Key, cacheControl);
    setXHRHeaders(xhr, headers);
    await new Promise<void>((done, fail) => {
      const failed = (...more: readonly string[]) =>
        fail(new HttpClientError(`Request XHR error: ${[xhr.status, xhr.statusText, ...more].join(', ')}`));
      // Comes for any status, so a 404 or a 500 is an answer and no error.
      xhr.addEventListener('load', () => done());
      xhr.addEventListener('error', () => failed());
      xhr.addEventListener('abort', () => fail(new DOMException('The user aborted a request.', 'AbortError')));
      try {
        xhr.send(body as XMLHttpRequestBodyInit | undefined);
      } catch (error) {
        failed(String(error));
      }
    });
    return new XHRHttpResponse(xhr);
  }
}
