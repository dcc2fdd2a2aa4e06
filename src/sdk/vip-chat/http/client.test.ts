import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { CancellationTokenSource } from '../cancellation.ts';
import { Log } from '../log.ts';
import { ServiceHttpClient } from '../service-http-client.ts';
import { HttpClient } from './client.ts';
import { FetchHttpBackend } from './fetch-backend.ts';
import { HttpHeaders } from './headers.ts';
import { HttpRequest } from './messages.ts';
import { XHRHttpBackend } from './xhr-backend.ts';

interface Answer {
  readonly status: number;
  readonly body?: string;
  readonly headers?: string;
}
/** What the other side answers; without it no answer comes. */
let answer: Answer | undefined;
let sent: unknown[];

/** As much of the browser's own as is used. */
class FakeRequest extends EventTarget {
  readonly DONE = 4;
  readyState = 1;
  status = 0;
  statusText = '';
  responseText = '';
  response = '';
  open = (...what: unknown[]) => void sent.push(what);
  setRequestHeader = (name: string, value: string) => void sent.push(`${name}: ${value}`);
  getAllResponseHeaders = () => answer?.headers ?? '';
  abort = () => this.dispatchEvent(new Event('abort'));
  send(body: unknown): void {
    if (body !== undefined) sent.push(body);
    setTimeout(() => {
      const { status = 0, body: text = '' } = answer ?? {};
      Object.assign(this, { status, responseText: text, response: text, readyState: 4 });
      this.dispatchEvent(new Event(answer ? 'load' : 'error'));
    });
  }
}

beforeEach(() => {
  [answer, sent] = [{ status: 200, body: '{"unread":{"messagesCount":2}}' }, []];
  vi.stubGlobal('XMLHttpRequest', FakeRequest);
});
afterEach(() => {
  vi.unstubAllGlobals();
  Log.handler = undefined;
});

const client = new HttpClient(new XHRHttpBackend());
const address = 'https://chat.example';

test('the service is asked with the present token', async () => {
  let token = 1;
  const service = new ServiceHttpClient(address, () => `token ${token++}`);
  await service.getUnreadMessages();
  expect(await service.getUnreadMessages()).toEqual({ unread: { messagesCount: 2 } });
  const question = ['GET', `${address}/vip-chat/public/v1/players/me/chats`, true];
  expect(sent).toEqual([question, 'sessionToken: token 1', question, 'sessionToken: token 2']);
});

test.each<[string, Answer | undefined, unknown, string, string]>([
  ['no network', undefined, 'token', 'HttpClientError', 'Request XHR error: 0, '],
  ['no JSON', { status: 204 }, 'token', 'HttpResponseContentReadError', 'Unable to read the content (JSON) of the response.'],
  ['the chat fails', { status: 500, body: '{}' }, 'token', 'ChatServiceVipChatError', 'The response is not successful, status: 500.'],
  ['an old token', { status: 401, body: '{}' }, 'token', 'ServiceVipChatError', 'The response is not successful, status: 401.'],
  ['no token', { status: 200 }, () => undefined, 'NullArgumentError', 'The argument headerValue is null or undefined.'],
  ['a wrong token', { status: 200 }, 7, 'Error', "Can't get session token"],
])('%s: the caller and the log learn why', async (_, given, token, kind, message) => {
  answer = given;
  const lines: unknown[] = [];
  Log.handler = { log: (...line) => lines.push(line) };
  const failure = await new ServiceHttpClient(address, token as string).getUnreadMessages().catch((error: Error) => error);
  expect([(failure as Error).constructor.name, lines]).toEqual([kind, [[4, message, failure]]]);
});

test('bodies name their kind, and values leave as JSON', async () => {
  const headersOf = async (body: unknown, headers = new HttpHeaders()) => {
    sent = [];
    await client.requestString(new HttpRequest(address, 'POST', headers, body, 'no-cache'));
    return sent.slice(2);
  };
  const blob = new Blob(['x'], { type: 'image/png' });
  expect(await headersOf({ a: 1 })).toEqual(['content-type: application/json', '{"a":1}']);
  expect(await headersOf('')).toEqual(['content-type: text/plain', '']);
  expect(await headersOf(blob)).toEqual(['content-type: image/png', blob]);
  expect(await headersOf('<a/>', new HttpHeaders(new Map([['Content-Type', ['text/xml', 'utf-8']]])))).toEqual([
    'Content-Type: text/xml',
    'Content-Type: utf-8',
    '<a/>',
  ]);
  expect(sent[1]).toBe('cache-control: no-cache');
});

test('any status is an answer, with all of its headers', async () => {
  answer = { status: 404, body: 'gone', headers: 'content-type: text/html; charset=utf-8\r\nlocation: https://a.example/\r\n' };
  const { status, content, headers } = await client.requestString(new HttpRequest(address, 'GET'));
  expect([status, content, Object.fromEntries(headers.entries)]).toEqual([
    404,
    'gone',
    { 'content-type': [' text/html', ' charset=utf-8'], location: [' https://a.example/'] },
  ]);
  await expect(client.requestBlob(new HttpRequest(address, 'GET'))).rejects.toThrow(
    /^Unable to read the content \(Blob\) of the response$/,
  );
});

test('each step that fails has a name of its own', async () => {
  const request = new HttpRequest(address, 'GET');
  const fails = async () => {
    throw new Error('broken');
  };
  const innerError = { message: 'broken' };
  await expect(client.request(request, {})).rejects.toThrow('The argument options.responseContentResolver is null or undefined.');
  await expect(client.requestJson(request, { requestResolver: fails })).rejects.toMatchObject({
    message: 'Unable to resolve request.',
    request,
    innerError,
  });
  await expect(client.request(request, { responseContentResolver: fails })).rejects.toMatchObject({
    message: 'Unable to resolve response',
    innerError,
  });
});

test.each([
  ['XHRHttpBackend', new XHRHttpBackend()],
  ['FetchHttpBackend', new FetchHttpBackend()],
])('a cancelled request on %s ends at once', async (_, backend) => {
  vi.stubGlobal(
    'fetch',
    (_: string, { signal }: RequestInit) => new Promise((__, fail) => signal!.addEventListener('abort', () => fail(signal!.reason))),
  );
  const source = new CancellationTokenSource();
  const asked = new HttpClient(backend).requestJson(new HttpRequest(address, 'GET'), { cancellationToken: source.token });
  source.cancel();
  await expect(asked).rejects.toMatchObject({ message: 'Unexpected http backend error', innerError: { name: 'AbortError' } });
});

test('by fetch, a list in a header is one value on its way and many when it comes', async () => {
  const asked: RequestInit[] = [];
  vi.stubGlobal('fetch', async (_: string, settings: RequestInit) => {
    asked.push(settings);
    return new Response('{"a":1}', { status: 500, headers: { vary: 'accept, origin' } });
  });
  const headers = new HttpHeaders(new Map([['accept', ['text/html', 'text/plain']]]));
  const answer = await new HttpClient(new FetchHttpBackend()).requestJson(new HttpRequest(address, 'GET', headers, undefined, 'no-store'));
  expect(asked).toEqual([{ method: 'GET', headers: [['accept', 'text/html,text/plain']], cache: 'no-store' }]);
  expect([answer.status, answer.content, answer.headers.get('vary')]).toEqual([500, { a: 1 }, ['accept', 'origin']]);
});
