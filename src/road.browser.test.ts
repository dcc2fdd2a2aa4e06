import { expect } from 'vitest';
import { test } from '../tools/browser-test.ts';
import { commas } from './runtime/words.ts';

test('a stranger plays, and finds his coins again', { timeout: 180_000 }, async ({ open, server }) => {
  const player = await open();
  /** What the bar shows when it has counted up to what the server says. */
  const coins = async () => {
    const { balance } = await server.control.status(await player.me());
    await player.see(`//coinsTxt[@text = "${commas(balance)}"]`);
    return balance;
  };

  await player.tap('//collectBtn');
  await player.see('//timerTxt');
  const withBonus = await coins();

  await player.tap('//sceneIconRoot[.//nameTxt[@text = "OLD TOWN CLASSIC"]]/GameButton');
  await player.see('//spinLook[@state = "spin"]');
  await player.hurry(30);
  await server.control.force(await player.me(), 'win', 'freeSpins');
  await player.tap('//spinBtn');
  await player.see('//winTxt[@text != "0"]');
  await player.see('//spinLook[@state = "spin"]');
  await player.tap('//spinBtn');
  await player.see('//spinLook[@state = "free"]');
  await player.see('//freeTxt[@text = "0"]');
  await player.see('//spinLook[@state = "spin"]');
  const withWins = await coins();

  await player.tap('//homeBtn');
  await player.see('//collectBtn | //timerTxt');
  await player.page.reload();
  expect([withBonus > 1_000_000, withWins !== withBonus, await coins(), player.complaints]).toEqual([true, true, withWins, []]);
});
