import { expect, test } from 'vitest';
import { playGuests } from './guests.ts';
import { startServer } from './web.ts';

test('coins add up for guests who play on a bad network', async () => {
  const server = await startServer({ control: true });
  const { spins, wrong } = await playGuests(server.address, 10, 3000);
  expect(wrong).toEqual([]);
  expect(spins).toBeGreaterThan(0);
  await server.close();
}, 60_000);
