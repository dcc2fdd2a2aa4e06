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
  vi.stubGlobal('navigator', { userAgent: 'Android' });
  vi.stubGlobal('document', documentOf(body));
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

async function start(startData: string): Promise<void> {
  vi.stubGlobal('WebApp', { getInitData: () => startData, postMessage: (text: string) => told.push(text) });
  await import('./host-page.ts');
  await vi.advanceTimersByTimeAsync(0);
}
const startData = JSON.stringify({ portalUrl: 'https://help.example', apiGatewayUrl: 'https://api.example', sessionToken: 'secret' });

function say(action: string, payload: object): void {
  const message = { data: { action, sender: 'support-portal-widget', payload }, source: body.find('iframe')!.contentWindow };
  window.dispatchEvent(Object.assign(new Event('message'), message, { origin: 'https://help.example' }));
}

test.each<[string, () => void, string[]]>([
  ['the player closes it', () => say('EXIT_CODE', { status: 'canceled', code: 0 }), ['SupportPortalEvent.close']],
  [
    'the conversation is put aside',
    () => say('MINIMIZE', { topic: 'coins', supportSessionId: '1', target: 'chat', endTime: 5 }),
    ['SupportPortalEvent.minimize:{"topic":"coins","supportSessionId":"1","target":"chat","endTime":5}'],
  ],
  [
    'the page never comes',
    () => vi.advanceTimersByTime(30_000),
    ['SupportPortalEvent.close', 'SupportPortalEvent.error OpenFrameSupportPortalError: Failed to open Support Portal.'],
  ],
])('the host hears that %s', async (_, happens, expected) => {
  await start(startData);
  happens();
  await vi.advanceTimersByTimeAsync(0);
  expect(told).toEqual(expected);
});

test('start data that is cut off opens nothing, and is not told on', async () => {
  await start(startData.slice(0, -2));
  expect([told, body.children]).toEqual([['SupportPortalEvent.error SyntaxError: The start data is not JSON.'], []]);
});

test('an iPhone is asked for the start data, and hears of the end in its own way', async () => {
  const asked: unknown[] = [];
  const into = (list: unknown[]) => ({ postMessage: (message: unknown) => list.push(message) });
  vi.stubGlobal('navigator', { userAgent: 'iPhone' });
  vi.stubGlobal('webkit', { messageHandlers: { getInitData: into(asked), postMessageListener: into(told) } });
  await import('./host-page.ts');
  expect([asked, body.children]).toEqual([[{}], []]);
  (Reflect.get(globalThis, '__main__') as (startData: string) => void)(startData);
  await vi.advanceTimersByTimeAsync(0);
  say('EXIT_CODE', { status: 'canceled', code: 0 });
  await vi.advanceTimersByTimeAsync(0);
  expect(told).toEqual(['SupportPortalEvent.close']);
});
