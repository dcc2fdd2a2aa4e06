import { expect, test } from 'vitest';
import { assetGroupsFor, type Strength } from './asset-groups.ts';
import { getKey } from './config-keys.ts';

test.each([
  { keys: { coins: 1, '-Google-coins': 2, '-JS-coins': 3, '-Google-JS-coins': 4 }, is: 4, why: 'most conditions' },
  { keys: { '-JS-coins': 3, '-Google-coins': 2 }, is: 3, why: 'of equals the first' },
  { keys: { coins: 1, '-Google-JS-IOS-coins': 2 }, is: 1, why: 'one tag that is not ours' },
  { keys: { coins: 1, '-(6.150.0-)-(-6.150.0)-coins': 2, '-JS-coins': 3 }, is: 2, why: 'bounds belong to a range' },
  { keys: { coins: 1, '-(6.149.9)-coins': 2, '-(6.151.0-)-coins': 3, '-(6.150)-coins': 4 }, is: 1, why: 'other versions' },
  { keys: { coins: 1, '-JS-coins': null }, is: 1, why: 'an empty value leaves the plain one' },
  { keys: { '-JS-gems': 1 }, is: undefined, why: 'it is not there' },
])('a value of the configuration is $is: $why', ({ keys, is }) => {
  expect(getKey(keys, 'coins', { tags: ['Google', 'JS'], version: '6.150.0' })).toBe(is);
});

const phone: Strength = {
  market: 'galaxy',
  platform: 'android',
  memory: 1025,
  threshold: 1024,
  densityBucket: 'xxhdpi',
  embedded: [480, 640],
  chosen: undefined,
};
test.each<{ readonly why: string; readonly device: Partial<Strength>; readonly gets: readonly unknown[] }>([
  { why: 'a fine screen', device: {}, gets: [false, 640, 640] },
  { why: 'an unknown one', device: { densityBucket: '' }, gets: [false, 480, 480] },
  { why: 'little memory', device: { memory: 1024 }, gets: [true, 640, 480] },
  { why: 'memory that it does not tell', device: { memory: 0 }, gets: [false, 640, 640] },
  { why: 'the small set from its store', device: { market: 'googleplay' }, gets: [true, 640, 480] },
  { why: 'the large one', device: { market: 'googleplay', embedded: [720], memory: 512 }, gets: [false, 720, 720] },
  { why: 'a build for one size', device: { chosen: 720 }, gets: [false, 720, 720] },
  { why: 'a desk under it', device: { platform: 'windows', densityBucket: '', memory: 512 }, gets: [false, 640, 640] },
])('the pictures for a device with $why', ({ device, gets }) => {
  expect(Object.values(assetGroupsFor({ ...phone, ...device }))).toEqual(gets);
});
