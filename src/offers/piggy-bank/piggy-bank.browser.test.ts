import { expect } from 'vitest';
import { test } from '../../../tools/browser-test.ts';

test('a new player learns the rules, buys their piggy and breaks it', async ({ open, server }) => {
  const player = await open('?store=success');
  await player.tap('//piggyBtn');
  await player.see('//pageTxt');
  await player.tap('//closeBtn[..//pageTxt]');
  const before = (await server.control.status(await player.me())).balance;
  await player.tap('//singlePiggy//buyBtn');
  await player.see('//hammer');
  for (const crack of ['//crack1', '//crack2', '//crack3', '//loot']) {
    await player.tap('//btnPiggy');
    await player.see(crack);
  }
  await player.gone('//singlePiggy');
  expect((await server.control.status(await player.me())).balance - before).toBe(1_500_000);
});
