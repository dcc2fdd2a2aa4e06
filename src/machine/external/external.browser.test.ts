import { expect } from 'vitest';
import { test } from '../../../tools/browser-test.ts';
import { tile } from '../../../tools/player.ts';

test.for(['', 'phone.html?login=guest'])('a tap on its tile opens a machine from outside, which plays (%s)', async (address, { open }) => {
  const player = await open(address);
  await player.tap(tile('LANTERN LAGOON'));
  await player.see('//spinLook[@state = "spin"]');
  const spin = async () => {
    await player.touch('//spinBtn'); // while the machine loads, a press counts for nothing
    return player.read('//coinsTxt');
  };
  await expect.poll(spin, { interval: 2000, timeout: 60_000 }).not.toBe('1,000,000');
  expect(player.complaints).toEqual([]);
});
