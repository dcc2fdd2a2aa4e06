import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { answered } from './script.ts';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

test('who puts the phone away while something loads finds no error when they come back', async () => {
  let state = 'appResumed';
  vi.stubGlobal('window', { getAppState: () => state });
  let outcome = 'waits';
  answered(new Promise(() => {}), 'the game', 5000).catch(({ message }: Error) => (outcome = message));
  const after = async (seconds: number) => {
    await vi.advanceTimersByTimeAsync(seconds * 1000);
    return outcome;
  };
  const seen = [await after(3)];
  state = 'appPaused';
  seen.push(await after(3600));
  state = 'appResumed';
  seen.push(await after(1), await after(1));
  expect([seen, vi.getTimerCount()]).toEqual([['waits', 'waits', 'waits', 'Nothing was heard for 5 s of the game.'], 0]);
});
