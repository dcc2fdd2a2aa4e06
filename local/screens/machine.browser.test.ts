import { afterAll, beforeAll, expect, inject, test } from 'vitest';
import type { Browser } from 'playwright-core';
import { steer } from '../server/control.ts';
import { launch } from '../../tools/browser.ts';
import { play, type Player } from '../../tools/player.ts';

const server = steer(inject('server'));
const numberOf = (text: string) => Number(text.replaceAll(',', ''));

let browser: Browser;
beforeAll(async () => {
  browser = await launch();
});
afterAll(() => browser.close());

async function open(machine: number): Promise<{ player: Player; id: number }> {
  const player = await play(
    await browser.newPage({ viewport: { width: 480, height: 270 } }),
    `${inject('url')}?screen=machine&id=${machine}`,
  );
  await player.see('//spinBtn');
  const id = await player.page.evaluate(() => localStorage.getItem('dod_nullSettings:lastLoginUserId'));
  return { player, id: Number(JSON.parse(id!)) };
}

test('a spin takes the bet, and a win shows what the server has paid', async () => {
  const { player, id } = await open(7);
  const before = await server.status(id);
  const bet = numberOf(await player.read('//betTxt'));
  await server.force(id, 'win');
  await player.tap('//spinBtn');
  await player.see('//winTxt[@text != "0"]');
  await expect
    .poll(async () => before.balance - bet + numberOf(await player.read('//winTxt')), { timeout: 20_000 })
    .toBe((await server.status(id)).balance);
  expect(player.complaints).toEqual([]);
}, 120_000);

test('who closes the page between free spins comes back to them', async () => {
  const { player, id } = await open(7);
  await server.force(id, 'freeSpins');
  await player.tap('//spinBtn');
  await player.see('//freeTxt[@text != ""]');
  await player.page.reload();
  expect(Number(await player.read('//freeTxt[@text != ""]'))).toBeLessThan(10);
}, 120_000);
