import { expect } from 'vitest';
import { test } from '../../../../tools/browser-test.ts';
import { countTextures } from '../../../../tools/graphics-card.ts';

test('an album brings the pictures that the player looks at, and leaves none of them in the lobby', async ({ page, open }) => {
  const textures = await countTextures(page);
  const sets = new Set<string>();
  page.on('request', (request) => {
    const [, set] = /GlimCards\/(\w+)\/small/.exec(decodeURIComponent(request.url())) ?? [];
    if (set) sets.add(set);
  });
  const player = await open('?screen=feature&story=features/albums/glim-cards/album');
  await player.see('//progressTxt');
  const [atOnce, opened] = [sets.size, await textures()];

  const leafThrough = async () => {
    const bookmarks = await player.all('//setBtn');
    for (let i = 1; i <= bookmarks.length; i++) await player.touch(`(//setBtn)[${i}]`);
    await player.tap('//album//closeBtn');
    await player.gone('//placeSetsContainer');
  };
  await leafThrough();
  await expect.poll(textures, { timeout: 30_000 }).toBeLessThan(opened);
  const inLobby = await textures();
  for (let visit = 0; visit < 3; visit++) {
    await page.evaluate(async () => (await told!).reopen());
    await leafThrough();
  }
  expect(atOnce).toBeLessThan(10);
  await expect.poll(textures, { timeout: 30_000 }).toBeLessThanOrEqual(inLobby);
});
