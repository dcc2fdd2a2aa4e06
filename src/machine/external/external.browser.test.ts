import { expect } from 'vitest';
import { test } from '../../../tools/browser-test.ts';
import { loseContext } from '../../../tools/graphics-card.ts';
import { tile } from '../../../tools/player.ts';

test.override({ isOnline: true }); // a machine stops at the first picture that the graphics card doesn't take

test.for(['', 'phone.html?login=guest'])('a tap on its tile opens a machine from outside, which plays (%s)', async (address, { open }) => {
  const player = await open(address);
  await player.tap(tile('LANTERN LAGOON'));
  await player.see('//spinLook[@state = "spin"]');
  const spin = async () => {
    await player.touch('//spinBtn'); // while the machine loads, a press counts for nothing
    return player.read('//coinsTxt');
  };
  await expect.poll(spin, { interval: 2000 }).not.toBe('1,000,000');
  expect(player.faults).toEqual([]);
});

test('when the graphics card has forgotten everything, a machine from outside starts anew', async ({ open }) => {
  const player = await open();
  await player.tap(tile('LANTERN LAGOON'));
  let starts = 0;
  player.page.on('worker', () => starts++);
  for (const times of [1, 2, 3]) {
    await player.see('//spinLook[@state = "spin"]'); // the machine still loads, and does so for a while
    if (times === 3) await player.page.waitForTimeout(3000);
    await expect.poll(() => starts).toBe(times);
    await loseContext(player.page, 300);
  }
  await expect.poll(() => starts).toBe(4);
  expect(player.faults).toEqual([]);
});
