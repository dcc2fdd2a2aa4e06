import { afterEach, expect, test, vi } from 'vitest';
import { trackTimePeriod } from './periods.ts';

afterEach(() => vi.unstubAllGlobals());

test('a phone that knows only the time measures, too', () => {
  vi.stubGlobal('performance', { now: () => 5 });
  expect(() => trackTimePeriod('start').dispose()).not.toThrow();
});
