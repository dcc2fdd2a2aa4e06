/*
 * Opens a page in a real browser, gives its window several sizes and reads from the running game
 * how many units, page pixels and canvas pixels the screen gets.
 */
import { expect } from 'vitest';
import { test } from '../../../tools/browser-test.ts';
import type { Game } from './game.ts';

declare const game: Game;

test.override({ device: { deviceScaleFactor: 2 } });

test('the screen fits every window, as large as it goes', async ({ page }) => {
  await page.goto(`/?screen=words`);
  await page.waitForFunction(() => 'game' in globalThis);

  // In 640 × 640 the height shrinks to 640 / (960 / 720) = 480. At 2 canvas pixels each that makes
  // 960, and 960 / 720 = 1.33 for a unit.
  for (const [width, height, size] of [
    [1280, 720, '1280 × 720 units on 1280 × 720, 2.00 pixels each'],
    [2000, 720, '1600 × 720 units on 1600 × 720, 2.00 pixels each'],
    [640, 640, '960 × 720 units on 640 × 480, 1.33 pixels each'],
    [360, 780, '720 × 1560 units on 360 × 780, 1.00 pixels each'],
    [768, 1024, '720 × 1280 units on 576 × 1024, 1.60 pixels each'],
  ] as const) {
    await page.setViewportSize({ width, height });
    // Runs inside the page, where `game` and the canvas live; only the text comes back.
    const sizeNow = () =>
      page.evaluate(() => {
        const { screen, density } = game;
        const { clientWidth, clientHeight } = document.querySelector('canvas')!;
        return `${Math.round(screen.width)} × ${Math.round(screen.height)} units on ${clientWidth} × ${clientHeight}, ${density.toFixed(2)} pixels each`;
      });
    await expect.poll(sizeNow, { message: `in a window of ${width} × ${height}` }).toBe(size); // it hears of that with one of its next frames
  }
});
