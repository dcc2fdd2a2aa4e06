import { expect } from 'vitest';
import { test } from '../../tools/browser-test.ts';

const numberOf = (text: string) => Number(text.replaceAll(',', ''));

test('a spin takes the bet, and a win shows what the server has paid', async ({ open, server }) => {
  const player = await open('?screen=machine&id=7');
  await player.see('//spinBtn');
  const id = await player.me();
  const before = await server.control.status(id);
  const bet = numberOf(await player.read('//betTxt'));
  await server.control.force(id, 'win');
  await player.tap('//spinBtn');
  await player.see('//WinValueTxt[@text != "0"]');
  await expect
    .poll(async () => before.balance - bet + numberOf(await player.read('//WinValueTxt')))
    .toBe((await server.control.status(id)).balance);
  expect(player.faults).toEqual([]);
});

test('who closes the page between free spins comes back to them', async ({ open, server }) => {
  const player = await open('?screen=machine&id=7');
  await player.see('//spinBtn');
  const id = await player.me();
  await server.control.force(id, 'freeSpins');
  await player.tap('//spinBtn');
  await player.see('//freeTxt[@text != ""]');
  await player.page.reload();
  expect(Number(await player.read('//freeTxt[@text != ""]'))).toBeLessThan(10);
});
