import { afterEach, expect, test, vi } from 'vitest';
import { phoneFiles } from './phone-files.ts';

afterEach(() => void vi.useRealTimers());

test.each([
  { answers: [0, 502, 200], asks: 3, gives: '7' },
  { answers: [0, 0, 0], asks: 3, gives: 'Error: a.webp could not be loaded: Request failed, http status code: 0' },
  { answers: [404], asks: 1, gives: 'Error: a.webp could not be loaded: Request failed, http status code: 404' },
])('after $answers the host was asked for a picture $asks times', async ({ answers, asks, gives }) => {
  vi.useFakeTimers();
  const canvas = { getContext: () => ({}) } as unknown as HTMLCanvasElement;
  vi.stubGlobal('document', { createElement: () => canvas });
  let asked = 0;
  const host = {
    preloadResource: (_address: string, _type: number, done: (status: number) => void) => done(answers[asked++]!),
    openResource: () => ({ id: '7', width: 1, height: 1 }),
  };
  const picture = phoneFiles(host as never, canvas).picture('a.webp', () => Promise.reject(new Error('not on phones')));
  const result = picture.then((source) => 'data' in source && source.data, String);
  await vi.runAllTimersAsync();
  expect([await result, asked]).toEqual([gives, asks]);
});
