import { expect } from 'vitest';
import type { Game } from '../../src/engine/game/game.ts';
import { test } from '../../tools/browser-test.ts';
import { loseContext } from '../../tools/graphics-card.ts';

declare const game: Game;

test.override({ isDrawn: true, device: { viewport: { width: 1280, height: 720 } } });

test('texts and pictures come back when the graphics card has lost them, and the first tap is heard', async ({ page }) => {
  const heard: (number | undefined)[] = [];
  await page.exposeFunction('hear', (seconds?: number) => void heard.push(seconds));
  await page.addInitScript(() => {
    const { start } = AudioBufferSourceNode.prototype;
    AudioBufferSourceNode.prototype.start = function (...when) {
      void Reflect.get(globalThis, 'hear')(this.buffer?.duration);
      start.apply(this, when);
    };
  });
  await page.goto(`/?screen=words`);
  await page.waitForFunction(() => 'game' in globalThis && game.screen.find('sizes')?.width);

  // These never rest. Without a graphics card, that took the time of forty stories, and it would draw anew whatever has been lost.
  await page.evaluate(() => ['counters', 'video'].forEach((id) => (game.screen.find(id)!.hidden = true)));

  const clips = await page.evaluate(() => ['sizes', 'sounds'].map((id) => game.screen.find(id)!.bounds()));
  const looksNow = async () => Buffer.concat(await Promise.all(clips.map((clip) => page.screenshot({ clip })))).toString('base64');
  /** Waits until it looks the same twice in a row. */
  const look = async () => {
    for (let last = ''; ;) {
      await page.waitForTimeout(200);
      const now = await looksNow();
      if (now === last) return now;
      last = now;
    }
  };
  const before = await look();
  await loseContext(page, 300);
  await expect.poll(async () => (await look()) === before).toBe(true); // on a busy computer it may stay black for some looks

  const button = await page.evaluate(() => game.screen.find(game.content.sounds[0]!)!.bounds());
  await page.mouse.click(button.x + button.width / 2, button.y + button.height / 2);
  await expect.poll(() => heard).toHaveLength(2); // the click, and what the button plays
});
