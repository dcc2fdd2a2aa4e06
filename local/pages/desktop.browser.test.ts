/*
 * Drives the desktop page from outside and reads the outcome from the page itself: its full-screen
 * element, its clipboard, and its title, where the replaced `open` leaves the mail's address.
 */
import { expect } from 'vitest';
import { test } from '../../tools/browser-test.ts';

test('the desktop uncovers the game, and lends it full screen, clipboard and mail', async ({ page, open }) => {
  // It has to be replaced before the page's own scripts run.
  await page.addInitScript(() => (window.open = (address) => ((document.title = String(address)), null)));
  const player = await open('desktop.html?login=guest');
  await player.see('//GameButton');
  await page.locator('#backgrounCanvas').waitFor({ state: 'detached' });

  const isFull = () => page.evaluate(() => document.fullscreenElement !== null);
  const toggle = () => page.locator('#gameview').dispatchEvent('toggleFullScreen');
  await toggle();
  await expect.poll(isFull).toBe(true);
  // The listener is there before full screen ends, so the event can't be missed.
  await page.evaluate(async () => {
    // By the page, too, which may still be about to hear of the change before.
    const heard = new Promise<void>((done) => document.addEventListener('fullscreenchange', () => document.fullscreenElement ?? done()));
    await document.exitFullscreen(); // as Escape does
    await heard;
  });
  // This enters full screen again only if the page has noticed an exit that it didn't make itself.
  await toggle();
  await expect.poll(isFull).toBe(true);

  const seen = await page.evaluate(async () => {
    await window.clipboardCopy!('player 7');
    window.getTextCommunicatorInstance!().sendEmail('Come', 'and play');
    return [await window.clipboardPaste!(), document.title];
  });
  expect(seen).toEqual(['player 7', 'mailto:?subject=Come&body=and%20play']);
});
