import { afterEach, expect, test, vi } from 'vitest';

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

test('on a page that is being left nobody hears of requests that have ended, unless it stays after all', async () => {
  vi.useFakeTimers();
  const page = new EventTarget();
  vi.stubGlobal('addEventListener', page.addEventListener.bind(page));
  const { stillHere } = await import('./leaving.ts');
  const told: string[] = [];
  const tell = async (what: string) => void stillHere().then(() => told.push(what));

  await tell('here');
  page.dispatchEvent(new Event('beforeunload'));
  await tell('leaving');
  await vi.advanceTimersByTimeAsync(4000);
  const before = told.splice(0);
  await vi.advanceTimersByTimeAsync(1000);
  await tell('still here');
  await vi.advanceTimersByTimeAsync(0);
  expect([before, told]).toEqual([['here'], ['leaving', 'still here']]);
});
