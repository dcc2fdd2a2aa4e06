import { expect, inject, test } from 'vitest';
import { steer } from '../local/server/control.ts';
import { launch } from '../tools/browser.ts';
import { play } from '../tools/player.ts';
import { commas } from './runtime/words.ts';

test('a stranger plays, and finds his coins again', { timeout: 180_000 }, async () => {
  const browser = await launch();
  const player = await play(await browser.newPage({ viewport: { width: 640, height: 360 } }), inject('url'));
  const server = steer(inject('server'));
  /** What the bar shows when it has counted up to what the server says. */
  const coins = async () => {
    const { balance } = await server.status(await player.me());
    await player.see(`//coinsTxt[@text = "${commas(balance)}"]`);
    return balance;
  };

  await player.tap('//collectBtn');
  await player.see('//timerTxt');
  const withBonus = await coins();

  await player.tap('//sceneIconRoot[.//nameTxt[@text = "OLD TOWN CLASSIC"]]/GameButton');
  await player.see('//spinLook[@state = "spin"]');
  await player.hurry(30);
  await server.force(await player.me(), 'win', 'freeSpins');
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
  await browser.close();
});
