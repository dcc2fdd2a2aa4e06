/*
 * Checks runsInPortrait against one slim phone, with each row changing only what sets its device
 * apart.
 */
import { expect, test } from 'vitest';
import { runsInPortrait } from './orientation.ts';

/**
 * 19.5 / 9 is about 2.17, above the 1.6 limit that the 16:10 row meets exactly and so fails.
 */
const phone = { platform: 'android', agent: 'Linux; Android 14; Mobile', aspectRatio: 19.5 / 9, isInstalled: true };

test.each([
  ['a slim phone', {}, true],
  ['the same in its browser', { isInstalled: false }, false],
  ['a 16:10 screen', { aspectRatio: 1.6 }, false],
  ['a slim tablet', { agent: 'Android; Tablet' }, false],
  ['an iPad', { agent: 'iPad', aspectRatio: 4 / 3 }, true],
  ['a Chromebook', { agent: 'X11; CrOS x86_64' }, false],
  ['Windows', { platform: 'windows' }, false],
])('machines stand upright on %s: %j', (_, other, isPortrait) => {
  expect(runsInPortrait({ ...phone, ...other })).toBe(isPortrait);
});
