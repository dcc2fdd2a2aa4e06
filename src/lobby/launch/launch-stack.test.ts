import { expect, test } from 'vitest';
import { pushLaunch, isFromMachine, type LaunchStack } from './launch-stack.ts';

const named = (way: LaunchStack) => way.map(({ source, additionalId }) => `${source} ${additionalId}`.trim());
const from = (source: 'CLAN' | 'SLOT', additionalId = '') => ({ source, additionalId, originId: '' });

test.each([
  { why: 'from the clan, with machine 5 open', way: pushLaunch([], from('CLAN'), 5), seen: ['CLAN', 'SLOT 5'] },
  { why: 'from machine 5 itself', way: pushLaunch([], from('SLOT', '5'), 5), seen: ['SLOT 5'] },
  { why: 'no machine was open', way: pushLaunch([], from('CLAN')), seen: ['CLAN'] },
  { why: 'on from there', way: pushLaunch(pushLaunch([], from('CLAN'), 5), from('CLAN'), 7), seen: ['CLAN', 'SLOT 5', 'CLAN', 'SLOT 7'] },
])('the way to a machine is known: $why', ({ way, seen }) => {
  expect(named(way)).toEqual(seen);
});

test('only what happens in a machine goes on from there', () => {
  expect([isFromMachine('MES_ARENA'), isFromMachine('LAVA_LOBBY'), isFromMachine('WOS')]).toEqual([true, false, false]);
});
