import type { BrowserContext } from 'playwright-core';
import { afterEach, expect, test, vi } from 'vitest';
import { WebSocket } from 'ws';
import { shareConnection } from './shared-connection.ts';

afterEach(() => {
  vi.unstubAllGlobals();
  Reflect.deleteProperty(globalThis, 'getAppState');
});

test('the game loses no patience while it waits for an answer, in an app either; that it listens for news is no wait', async () => {
  vi.stubGlobal('location', new URL('http://game.test/'));
  vi.stubGlobal('fetch', fetch);
  vi.stubGlobal('WebSocket', WebSocket);
  const page = { addInitScript: async (script: (port: number) => void, port: number) => script(port) } as unknown as BrowserContext;
  const asked: string[] = [];
  const answers: (() => void)[] = [];
  const end = await shareConnection(page, ({ url }, response) => {
    asked.push(url!);
    answers.push(() => response.writeHead(200, {}).end('{}'));
  });
  const state = () => (globalThis as { getAppState?(): string }).getAppState!();
  Object.assign(globalThis, { getAppState: () => 'appResumed' }); // as an app does when it starts
  const news = fetch('http://game.test/server/realtime/poll/1');
  await expect.poll(() => asked).toEqual(['/server/realtime/poll/1']);
  expect(state()).toBe('appResumed');
  const answer = fetch('http://game.test/server/lobby');
  await expect.poll(() => asked).toHaveLength(2);
  expect(state()).toBe('appPaused');
  for (const tell of answers) tell();
  await Promise.all([news, answer]);
  expect(state()).toBe('appResumed');
  end();
});
