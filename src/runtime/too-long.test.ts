import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { tooLong } from './too-long.ts';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

test.each([
  { device: 'a phone', away: { getAppState: () => 'appPaused' } },
  { device: 'a browser', away: { document: { hidden: true } } },
])('who puts $device away while something loads finds no error when they come back', async ({ away }) => {
  let hasFailed = false;
  tooLong(5000).add(() => (hasFailed = true));
  const after = async (seconds: number) => {
    await vi.advanceTimersByTimeAsync(seconds * 1000);
    return hasFailed;
  };
  const seen = [await after(3)];
  for (const [name, value] of Object.entries(away)) vi.stubGlobal(name, value);
  seen.push(await after(3600));
  vi.unstubAllGlobals();
  seen.push(await after(1), await after(1));
  expect([seen, vi.getTimerCount()]).toEqual([[false, false, false, true], 0]);
});
