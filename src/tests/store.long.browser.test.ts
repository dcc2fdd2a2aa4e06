import { expect } from 'vitest';
import { test } from '../../tools/browser-test.ts';

// One edition for each way to talk to a store. Galaxy, the canvas page and our own site go the way of the first two.
test.for([
  { address: '', sheet: 'success' },
  { address: 'phone.html?market=googleplay&login=guest', sheet: 'crash' },
  { address: 'phone.html?market=appstore&login=guest', sheet: 'success' },
  { address: 'phone.html?market=amazon&login=guest', sheet: 'success' },
  { address: 'phone.html?market=pras&login=guest', sheet: 'success' },
  { address: 'desktop.html?login=guest', sheet: 'success' },
])('a pack is bought, celebrated, and counted in the bar: /$address, $sheet', async ({ address, sheet: outcome }, { open, server }) => {
  const player = await open(address);
  const me = await player.me();
  await player.tap('//buyBtn');
  await player.tap('//tile[.//txtBuy[@text = "$1.99"]]//btnBuy');
  const sheet = player.page.locator('#purchase-sheet');
  await sheet.getByLabel('What happens').selectOption(outcome);
  await sheet.getByRole('button', { name: 'Pay nothing' }).click();
  await player.tap('//purchase//collectBtn');
  await player.gone('//storeScroll');
  await player.see('//coinsContainer//*[@text = "2,000,000"]');
  expect([(await server.control.status(me)).balance, player.faults]).toEqual([2_000_000, []]);
});
