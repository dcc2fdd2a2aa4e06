import type { Browser, Worker } from 'playwright-core';
import { afterAll, beforeAll, expect, inject, test } from 'vitest';
import { launch } from '../../tools/browser.ts';
import { play, type Player } from '../../tools/player.ts';

let browser: Browser;
beforeAll(async () => void (browser = await launch()));
afterAll(() => browser.close());

const open = async (page: string): Promise<Player> =>
  play(await browser.newPage({ viewport: { width: 1280, height: 720 } }), `${inject('url')}${page}`);

/** The screens before the game can't be asked for their buttons: this is where a player sees "Play as guest". */
async function playAsGuest({ page }: Player): Promise<void> {
  const screen = async () => {
    const places = [page, ...page.workers()] as Worker[]; // on phones the game runs in one
    const all = await Promise.all(places.map((place) => place.evaluate('globalThis.__nativePreloader?.current').catch(() => {})));
    return all.find(Boolean);
  };
  await expect.poll(screen, { timeout: 50_000 }).toBe('login');
  await page.mouse.click(640, 653);
}

test.each(['phone.html', 'desktop.html'])(
  'from the icon to the lobby, and the next time without a question: %s',
  async (address) => {
    const player = await open(address);
    await playAsGuest(player);
    await player.see('//games//*[@text]');
    await player.page.reload({ waitUntil: 'commit' });
    expect(await player.see('//games//*[@text]')).toMatchObject({ visible: true });
  },
  120_000,
);

test('a page on the web leads straight to the lobby', async () => {
  const player = await open('web.html?edition=guest');
  expect(await player.see('//games//*[@text]')).toMatchObject({ visible: true });
});
