import { expect } from 'vitest';
import { test } from '../../../../tools/browser-test.ts';
import { countTextures } from '../../../../tools/graphics-card.ts';

test.override({ isOnline: true });

test('an album brings the pictures of the sets that the player sees, and keeps none in the lobby', async ({ page, open }) => {
  const textures = await countTextures(page);
  const player = await open('?screen=feature&story=features/albums/glim-cards/album');
  await page.waitForFunction(() => globalThis.told);
  await page.evaluate(async () => (await told!).rest());
  const setsInMemory = () => page.evaluate(() => tessaron!.game.content.opened.filter((id) => /^GlimCards\/\w+\/(small|large)$/.test(id)));
  const [seen, drawn] = [(await setsInMemory()).length, await textures()];
  expect(seen).toBeGreaterThan(0);
  expect(seen).toBeLessThan(10);

  await player.until('to close the album', async () => {
    if (!(await player.sees('//placeSetsContainer'))) return true;
    await page.keyboard.press('Escape');
    return false;
  });
  await expect.poll(setsInMemory).toEqual([]);
  // The graphics card keeps them a little longer, in case that the album opens again.
  await expect.poll(textures).toBeLessThan(drawn);
});
