import sharp from 'sharp';
import { launch } from './browser.ts';
import { play } from './player.ts';
import { serve } from './serve.ts';

/** Takes the pictures of the README from the running game. */
const pictures = [
  { name: 'lobby', at: '?screen=rich', when: '//collectBtn' },
  { name: 'machine', at: '?screen=rich&gameid=585', when: '//spinBtn' },
];

const game = await serve({ forTests: true });
const browser = await launch();
for (const { name, at, when } of pictures) {
  const page = await browser.newPage({ viewport: { width: 1280, height: 720 } });
  const player = await play(page, game.url + at);
  await player.see(when);
  await page.waitForTimeout(12_000); // until all that comes in has come to rest
  await sharp(await page.screenshot())
    .webp({ quality: 82 })
    .toFile(`docs/${name}.webp`);
  await page.close();
}
await browser.close();
await game.close();
