import { expect } from 'vitest';
import { test } from './testkit.ts';

/** One of each kind of screen. */
const screens = [
  'store/shop/coins',
  'features/albums/glim-cards/album',
  'features/arena-games/battleship/pond',
  'features/social/room/a room full of people',
  'features/social/inbox/gifts',
  'offers/piggy-bank/shelf',
];

for (const path of screens)
  test(`opened again and again, ${path} takes no more memory`, async ({ stories }) => {
    const { page, close } = await stories.open(path);
    const debug = await page.context().newCDPSession(page);
    const leaks = await page.evaluateHandle(async () => (await told!).countLeaks());
    const leaksAfter = async (rounds: number) => {
      await page.evaluate(async (rounds) => {
        for (let i = 0; i < rounds; i++) await (await told!).reopen();
        await (await told!).rest();
      }, rounds);
      await debug.send('HeapProfiler.collectGarbage');
      return leaks.evaluate((count) => count());
    };
    const [first, rounds] = [await leaksAfter(2), 5];
    // What is there now may hold the last of what it has shown.
    expect((await leaksAfter(rounds)) - first).toBeLessThan(rounds);
    await debug.detach();
    expect(await close()).toEqual([]);
  });
