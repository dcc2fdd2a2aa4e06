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
    const reopen = (rounds: number) =>
      page.evaluate(async (rounds) => {
        for (let i = 0; i < rounds; i++) await (await told!).reopen();
        await (await told!).rest();
      }, rounds);
    const countNow = async () => {
      await debug.send('HeapProfiler.collectGarbage');
      return leaks.evaluate((count) => count());
    };
    await reopen(2);
    const [first, rounds] = [await countNow(), 5];
    await reopen(rounds);
    // What is there now may hold the last of what it has shown. On a busy computer, answers that are still on their way hold more, until they come.
    await expect.poll(async () => (await countNow()) - first, { interval: 1000 }).toBeLessThan(rounds);
    await debug.detach();
    expect(await close()).toEqual([]);
  });
