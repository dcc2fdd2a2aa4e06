import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { documentOf, PageNode } from '../shared/testkit.ts';

let body: PageNode;
let told: string[];

beforeEach(() => {
  vi.useFakeTimers();
  vi.resetModules();
  [body, told] = [new PageNode('body'), []];
  vi.stubGlobal('window', new EventTarget());
  vi.stubGlobal('Element', PageNode);
  vi.stubGlobal('document', documentOf(body));
  vi.spyOn(console, 'error').mockImplementation(() => {});
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

const startData = JSON.stringify({
  chatUrl: 'https://chat.example',
  hostUrl: 'https://api.example',
  timerPeriod: 1000,
  authToken: 'secret',
});
const postMessage = (text: string) => void told.push(text);

async function start(text: string, answer: unknown = { unread: { messagesCount: 0 } }): Promise<void> {
  vi.stubGlobal('navigator', { userAgent: 'Android' });
  vi.stubGlobal('WebApp', { getInitData: () => text, postMessage });
  const { ServiceHttpClient } = await import('./service-http-client.ts');
  vi.spyOn(ServiceHttpClient.prototype, 'getUnreadMessages').mockResolvedValue(answer);
  await import('./host-page.ts');
  await vi.advanceTimersByTimeAsync(50);
}
function say(exitCode: string): void {
  const source = body.find('iframe')!.contentWindow;
  window.dispatchEvent(Object.assign(new Event('message'), { data: { exitCode }, source, origin: 'https://chat.example' }));
}

const success = '*********** success vipChatService ***********';
test.each([
  ['the player has left', 'USER_CANCELED', 'VipChatEvent.close'],
  ['the chat is not available', 'NOT_AVAILABLE', 'VipChatEvent.error Error: Failed to open vip chat.'],
])('the host hears once that %s', async (_, exitCode, expected) => {
  await start(startData);
  say(exitCode);
  await vi.advanceTimersByTimeAsync(5000);
  expect(told).toEqual([success, expected]);
});

test.each([
  ['whose start data is cut off', startData.slice(0, -2), {}, 'VipChatEvent.error SyntaxError: The start data is not JSON.'],
  ['whose service answers nonsense', startData, {}, 'VipChatEvent.error Error: Failed to initialize VipChat.'],
])('a chat %s is never shown', async (_, text, answer, expected) => {
  await start(text, answer);
  expect([told, body.children]).toEqual([[expected], []]);
  expect(JSON.stringify(vi.mocked(console.error).mock.calls)).not.toContain('secret');
});

test('on iOS the page asks for its start data, and waits', async () => {
  const asked: unknown[] = [];
  vi.stubGlobal('navigator', { userAgent: 'iPhone' });
  vi.stubGlobal('webkit', { messageHandlers: { getInitData: { postMessage: (question: unknown) => asked.push(question) } } });
  await import('./host-page.ts');
  expect(asked).toEqual([{}]);
  vi.stubGlobal('webkit', { messageHandlers: { postMessageListener: { postMessage } } });
  (Reflect.get(globalThis, 'onGetInitDataResponse') as (text: string) => void)('nonsense');
  await vi.advanceTimersByTimeAsync(60);
  expect(told).toEqual(['VipChatEvent.error SyntaxError: The start data is not JSON.']);
});
