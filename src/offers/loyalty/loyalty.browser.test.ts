import { expect } from 'vitest';
import { test } from '../../../tools/browser-test.ts';

test('a player links their account in the loyalty programme and goes back to the game; messages of others change nothing', async ({
  open,
  page,
}) => {
  const player = await open();
  await player.tap('//iconBtn[.//iconTxt[@text = "REWARDS"]]');
  const frame = page.frameLocator('#kestruneiframe');
  await frame.getByRole('button', { name: 'PROMOTIONS' }).click();

  // Another frame on the page, of the partner's origin even, is not the partner's page.
  await page.evaluate(async () => {
    const other = document.createElement('iframe');
    other.srcdoc = `<script>for (const word of ['close', 'closeByGdprAccept', 'popupdata?KestrunePopupEvent.close']) parent.postMessage(word, '*')</script>`;
    document.body.append(other);
    await new Promise((done) => other.addEventListener('load', done));
    await new Promise((done) => setTimeout(done, 200));
    other.remove();
  });
  await frame.getByRole('button', { name: 'LINK' }).click();
  await frame.getByText('Account MR').waitFor();

  await frame.getByRole('button', { name: 'Close' }).click();
  await page.locator('#kestruneiframe').waitFor({ state: 'detached' });
  expect([await page.locator('#overlay').count(), player.faults]).toEqual([0, []]);
  await player.see('//games//*[@text]');
});
