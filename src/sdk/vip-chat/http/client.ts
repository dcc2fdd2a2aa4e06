import { Arg } from '../arguments.ts';
import { type CancellationToken, OperationCancelledException } from '../cancellation.ts';
import { header } from './headers.ts';
import {
  type Content,
  type HttpBackendResponse,
  HttpClientError,
  HttpContentResponse,
  HttpRequest,
  HttpRequestError,
  HttpResponseContentReadError,
  HttpResponseError,
} from './messages.ts';

type ContentResolver<T> = (response: HttpBackendResponse) => Promise<HttpContentResponse<T>>;

export interface RequestOptions<T = unknown> {
  /** Completes the request before it leaves. */
  readonly requestResolver?: (request: HttpRequest) => Promise<HttpRequest>;
  readonly responseContentResolver?: ContentResolver<T>;
  readonly cancellationToken?: CancellationToken;
}

/** Makes the exchange itself. */
export abstract class HttpBackend {
  abstract handle(request: HttpRequest, options: RequestOptions): Promise<HttpBackendResponse>;
}

const isBinary = (body: unknown) => body instanceof ArrayBuffer || ArrayBuffer.isView(body) || body instanceof Blob;

/** Names the kind of body, unless the request does. Values leave as JSON. */
export async function AutoRequestResolver(request: HttpRequest): Promise<HttpRequest> {
  const { url, method, headers, body, cacheControl } = request;
  if (headers.contains(header.ContentType.Key) || body === undefined || body === null) return request;
  const nameType = (type: string) => headers.add(header.ContentType.Key, type);
  if (typeof body === 'string') nameType('text/plain');
  else if (isBinary(body)) nameType((body as Partial<Blob>).type || 'application/octet-stream');
  else {
    nameType('application/json');
    return new HttpRequest(url, method, headers, JSON.stringify(body), cacheControl);
  }
  return request;
}

const contentResolver =
  <K extends keyof Content>(reader: K): ContentResolver<Content[K]> =>
  async (response) =>
    new HttpContentResponse(response.headers, response.status, (await response[reader]()) as Content[K]);

export const StringContentResolver = contentResolver('text');
export const JsonContentResolver = contentResolver('json');
export const ArrayBufferContentResolver = contentResolver('arrayBuffer');
export const BlobContentResolver = contentResolver('blob');

/** Every answer that can be read is a result: what its status means is the caller's business. */
export class HttpClient {
  constructor(private readonly backend: HttpBackend) {
    Arg.notNullOrUndefined(backend, 'backend');
  }

  async request<T>(request: HttpRequest, options: RequestOptions<T>): Promise<HttpContentResponse<T>> {
    Arg.notNullOrUndefined(request, 'request');
    Arg.notNullOrUndefined(options, 'options');
    Arg.notNullOrUndefined(options.responseContentResolver, 'options.responseContentResolver');
    const { requestResolver = AutoRequestResolver, responseContentResolver } = options;

    const resolved = await attempt(
      () => requestResolver(request),
      (error) => new HttpRequestError('Unable to resolve request.', request, error),
    );
    const response = await attempt(
      () => this.backend.handle(resolved, options),
      (error) => new HttpClientError('Unexpected http backend error', error),
      [HttpClientError, OperationCancelledException],
    );
    return attempt(
      () => responseContentResolver!(response),
      (error) => new HttpResponseError('Unable to resolve response', response, error),
      [HttpResponseContentReadError],
    );
  }

  requestString = this.#reading(StringContentResolver);
  requestJson = this.#reading(JsonContentResolver);
  requestArrayBuffer = this.#reading(ArrayBufferContentResolver);
  requestBlob = this.#reading(BlobContentResolver);

  #reading<T>(responseContentResolver: ContentResolver<T>) {
    return (request: HttpRequest, options: RequestOptions = {}) => this.request<T>(request, { ...options, responseContentResolver });
  }
}

type ErrorType = abstract new (...args: any[]) => Error;

/** Failures of these kinds pass as they are, all others get a new name. */
async function attempt<T>(work: () => Promise<T>, wrapped: (error: unknown) => Error, passing: readonly ErrorType[] = []): Promise<T> {
  try {
    return await work();
  } catch (error) {
    throw passing.some((type) => error instanceof type) ? error : wrapped(error);
  }
}
