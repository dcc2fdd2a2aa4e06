import type { FrameLocator } from 'playwright-core';
import { expect } from 'vitest';
import { test } from '../../../../tools/browser-test.ts';
import type { Player } from '../../../../tools/player.ts';

test.override({ isOnline: true });

async function openPortal(player: Player): Promise<void> {
  await player.tap('//menuBtn');
  await player.tap('//itemBtn[.//captionTxt[@text = "SUPPORT"]]');
}
async function write(portal: FrameLocator): Promise<void> {
  await portal.getByRole('button', { name: 'Coins and bonuses' }).click();
  await portal.getByPlaceholder('Write to us').fill('Where is my <b>bonus</b>?');
  await portal.getByRole('button', { name: 'SEND' }).click();
}

test('a player writes to the support, plays on and reads the answer; other frames change nothing', async ({ open, page }) => {
  const player = await open();
  await openPortal(player);
  const portal = page.frameLocator('iframe[allow]');
  await write(portal);
  await portal.getByText('Where is my <b>bonus</b>?').waitFor();
  await page.evaluate(async () => {
    const other = document.createElement('iframe');
    const end = { action: 'EXIT_CODE', sender: 'support-portal-widget', payload: { status: 'success', code: 0 } };
    other.srcdoc = `<script>parent.postMessage(${JSON.stringify(end)}, '*')</script>`;
    document.body.append(other);
    await new Promise((done) => other.addEventListener('load', done));
    await new Promise((done) => setTimeout(done, 200));
    other.remove();
  });
  await portal.getByRole('button', { name: 'Put aside' }).click();
  await page.locator('iframe').waitFor({ state: 'detached' });

  await openPortal(player);
  await portal.getByText('Your balance is safe').waitFor();
  await portal.getByRole('button', { name: 'Close' }).click();
  await page.locator('iframe').waitFor({ state: 'detached' });

  await page.route('**/support/tickets', (route) => route.fulfill({ status: 503 }));
  await openPortal(player);
  await player.tap('//okBtn'); // of the popup that leads to the form on the web
  await player.tap('//menuBtn');
  expect([await page.locator('iframe').count(), player.faults.filter((line) => !line.includes('503'))]).toEqual([0, []]);
});

test('on a phone the portal opens in the web view, and gives the game back', async ({ open, page }) => {
  const player = await open('phone.html?login=guest');
  await openPortal(player);
  const portal = page.frameLocator('iframe').frameLocator('iframe');
  await write(portal);
  await portal.getByText('Your balance is safe').waitFor();
  await portal.getByRole('button', { name: 'Close' }).click();
  await page.locator('iframe').waitFor({ state: 'hidden' });
  expect(player.faults).toEqual([]);
  await player.see('//menuBtn');
});
