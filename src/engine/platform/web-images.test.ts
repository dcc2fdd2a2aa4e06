/*
 * Checks that reading from the image cache ends although the database stays silent, with fake
 * timers and bare event targets as requests.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { webImageCache } from './web-images.ts';

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

test('a picture that the database never gives counts as not there, so that it is downloaded', async () => {
  vi.useFakeTimers();
  const images = { get: () => new EventTarget() };
  const opening = Object.assign(new EventTarget(), { result: { transaction: () => ({ objectStore: () => images }) } });
  vi.stubGlobal('indexedDB', { open: () => opening });
  const kept = webImageCache('pictures').get('coin');
  opening.dispatchEvent(new Event('success'));
  // The database has opened, so what runs out here is the 5000 ms for reading.
  await vi.advanceTimersByTimeAsync(10_000);
  expect(await kept).toBeUndefined();
});
