import type { Worker } from 'playwright-core';
import { expect } from 'vitest';
import { test } from '../../tools/browser-test.ts';
import type { Player } from '../../tools/player.ts';

/** The screens before the game can't be asked for their buttons: this is where a player sees "Play as guest". */
async function playAsGuest({ page }: Player): Promise<void> {
  const screen = async () => {
    const places = [page, ...page.workers()] as Worker[]; // on phones the game runs in one
    const all = await Promise.all(places.map((place) => place.evaluate('globalThis.__nativePreloader?.current').catch(() => {})));
    return all.find(Boolean);
  };
  await expect.poll(screen, { timeout: 50_000 }).toBe('login');
  await page.mouse.click(320, 326);
}

test.for(['phone.html', 'desktop.html'])(
  'from the icon to the lobby, and the next time without a question: %s',
  async (address, { open }) => {
    const player = await open(address);
    await playAsGuest(player);
    await player.see('//games//*[@text]');
    await player.page.reload({ waitUntil: 'commit' });
    expect(await player.see('//games//*[@text]')).toMatchObject({ visible: true });
  },
);

test('a page on the web leads straight to the lobby', async ({ open }) => {
  const player = await open('web.html?edition=guest');
  expect(await player.see('//games//*[@text]')).toMatchObject({ visible: true });
});

test.for([
  ['web.html', 'web.ts'],
  ['web.html', 'game.js'],
  ['desktop.html', 'late/main.ts'],
])('%s without %s has a button that leads on', async ([address, file], { page, open }) => {
  await page.route(`**/${file}`, (route) => route.abort(), { times: 1 });
  await open(address);
  await page.getByRole('button', { name: 'Try again' }).click();
  await page.locator('#splash').waitFor({ state: 'detached', timeout: 60_000 });
  expect(await page.getByRole('dialog').isVisible()).toBe(false);
});
