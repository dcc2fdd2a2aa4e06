import { expect } from 'vitest';
import { test } from '../../tools/browser-test.ts';

test('a pack is bought in the store, celebrated, and counted in the bar', async ({ open, server }) => {
  const player = await open();
  const me = await player.me();
  await player.tap('//buyBtn');
  await player.tap('//tile[.//txtBuy[@text = "$1.99"]]//btnBuy');
  await player.page.locator('#purchase-sheet').getByRole('button', { name: 'Pay nothing' }).click();
  await player.tap('//collectBtn');
  await player.gone('//storeScroll');
  await player.see('//coinsContainer//*[@text = "2,000,000"]');
  expect([(await server.control.status(me)).balance, player.complaints]).toEqual([2_000_000, []]);
});
