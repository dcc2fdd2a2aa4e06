/*
 * Defines what passes between the client and its backends: the request, the answer before and
 * after its body is read, and the errors. Requests and answers check their arguments when they are
 * made. The errors form a chain through `innerError`, and the more special ones also carry the
 * request or the response they belong to.
 */
import { Arg } from '../arguments.ts';
import { HttpHeaders } from './headers.ts';

export class HttpRequest {
  constructor(
    readonly url: string,
    readonly method: string,
    readonly headers = new HttpHeaders(),
    /** A text, bytes, a blob, or a value that leaves as JSON. */
    readonly body?: unknown,
    readonly cacheControl?: string,
  ) {
    Arg.notNullOrWhitespace(url, 'url');
    Arg.notNullOrWhitespace(method, 'method');
  }
}

/** Any answer, whatever its status. */
export class HttpResponse {
  constructor(
    readonly headers: HttpHeaders,
    readonly status: number,
  ) {
    Arg.notNullOrUndefined(headers, 'headers');
    Arg.numberFiniteNotNaN(status, 'statusCode');
  }
}

/**
 * An answer with its body already read. Nothing here checks that the content really has the form
 * T.
 */
export class HttpContentResponse<T = unknown> extends HttpResponse {
  constructor(
    headers: HttpHeaders,
    statusCode: number,
    readonly content: T,
  ) {
    super(headers, statusCode);
  }
}

/**
 * Pairs each form of a body with what reading it gives; the keys match the readers of
 * `HttpBackendResponse`.
 */
export interface Content {
  text: string;
  json: unknown;
  arrayBuffer: ArrayBuffer;
  blob: Blob;
}

/** An answer whose body has not been read yet. A reader that can't deliver fails with `HttpResponseContentReadError`. */
export abstract class HttpBackendResponse extends HttpResponse {
  abstract text(): Promise<string>;
  abstract json(): Promise<unknown>;
  abstract arrayBuffer(): Promise<ArrayBuffer>;
  abstract blob(): Promise<Blob>;
}

export class HttpClientError extends Error {
  constructor(
    message: string,
    readonly innerError?: unknown,
  ) {
    super(message);
  }
}
export class HttpRequestError extends HttpClientError {
  constructor(
    message: string,
    readonly request: HttpRequest,
    innerError?: unknown,
  ) {
    super(message, innerError);
  }
}
export class HttpResponseError extends HttpClientError {
  constructor(
    message: string,
    readonly response: HttpResponse,
    innerError?: unknown,
  ) {
    super(message, innerError);
  }
}
/**
 * Adds no members, yet the class matters: `NoResponseRetryPolicy` grants another attempt for this
 * error and for no other.
 */
export class HttpResponseContentReadError extends HttpResponseError {}
