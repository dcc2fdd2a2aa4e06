/*
 * Plays one external payment in a browser as a guest on a phone, from the shop through the
 * checkout page to the coins in the lobby.
 */
import { expect } from 'vitest';
import { test } from '../../../tools/browser-test.ts';

test('a phone pays on the checkout page, and its return address brings the coins', async ({ page, open, server }) => {
  await server.control.flags({ ExternalPayments: true });
  const player = await open('phone.html?market=appstore&login=guest');
  await player.tap('//buyBtn');
  await player.tap('//tile[.//txtBuy[@text = "$1.99"]]//btnBuy');
  await player.tap('//optionBtn[.//optionTxt[@text = "On our website"]]');
  // The wait for the new page starts before the tap that opens it, or the event could be missed.
  const opening = page.context().waitForEvent('page');
  await player.tap('//payBtn');
  const checkout = await opening;
  await player.see('//cancelBtn');
  await checkout.getByRole('button', { name: 'Pay nothing' }).click();
  await page.bringToFront();
  await player.tap('//purchase//collectBtn'); // the lobby has one, too
  expect(await player.see('//coinsContainer//*[@text = "2,000,000"]')).toMatchObject({ type: 'TEXT' });
});
