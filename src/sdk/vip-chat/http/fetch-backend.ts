/*
 * Sends a request through the platform's fetch and wraps the answer, with the headers turned from
 * the client's form into fetch's and back. The answer is given as soon as its status and headers
 * have come; its body is read when one of the readers is called. A read that fails becomes an
 * `HttpResponseContentReadError`, while a failure of fetch itself passes on unchanged.
 */
import { Arg } from '../arguments.ts';
import { HttpBackend, type RequestOptions } from './client.ts';
import { readContent } from './content-read.ts';
import { HttpHeaders } from './headers.ts';
import { HttpBackendResponse, type HttpRequest } from './messages.ts';

export function toFetchHeaders(headers: HttpHeaders): [name: string, value: string][] {
  Arg.notNullOrUndefined(headers, 'headers');
  return Array.from(headers.entries, ([name, values]) => [name, values.join(',')]);
}

export function fromFetchHeaders(headers: Headers): HttpHeaders {
  Arg.notNullOrUndefined(headers, 'headers');
  const read = new HttpHeaders();
  // A list in one line is taken apart: 'gzip, br' is added as ['gzip', 'br'].
  headers.forEach((value, name) => read.add(name, value.includes(',') ? value.split(',').map((part) => part.trim()) : [value]));
  return read;
}

export class FetchHttpResponse extends HttpBackendResponse {
  constructor(private readonly response: Response) {
    Arg.notNullOrUndefined(response, 'response');
    super(fromFetchHeaders(response.headers), response.status);
  }
  /**
   * A body of fetch can be consumed once, so a second reader on the same answer rejects.
   */
  text = () => readContent(this, 'text', () => this.response.text());
  json = () => readContent<unknown>(this, 'JSON', () => this.response.json());
  arrayBuffer = () => readContent(this, 'ArrayBuffer', () => this.response.arrayBuffer());
  blob = () => readContent(this, 'Blob', () => this.response.blob());
}

export class FetchHttpBackend extends HttpBackend {
  async handle(
    { url, method, headers, body, cacheControl }: HttpRequest,
    { cancellationToken }: RequestOptions,
  ): Promise<FetchHttpResponse> {
    const settings: RequestInit = { method, headers: toFetchHeaders(headers) };
    if (cancellationToken) {
      const abort = new AbortController();
      settings.signal = abort.signal;
      // The signal also covers the body: a cancel after the headers have come makes a running read
      // fail.
      void cancellationToken.onCancel.then(() => abort.abort());
    }
    if (cacheControl) settings.cache = cacheControl as RequestCache;
    if (body !== undefined && body !== null) settings.body = body as BodyInit;
    return new FetchHttpResponse(await fetch(url, settings));
  }
}
