import { expect, test } from 'vitest';
import { playGuests } from './guests.ts';

test('coins, gems and items add up for guests who spin, buy, give and collect on a bad network', async () => {
  const { spins, wrong } = await playGuests(10, 3000);
  expect(wrong).toEqual([]);
  expect(spins).toBeGreaterThan(0);
});
