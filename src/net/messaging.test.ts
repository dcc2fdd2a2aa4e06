import { expect, test } from 'vitest';
import type { Replay } from '../runtime/server.ts';
import { Messaging } from './messaging.ts';

const gift = (body: string) => ({
  headers: { 'Message-Entity-Type': 'gift', 'Requires-Confirmation': 'false' },
  body,
});

test.each<{ replay?: Replay; heard: number[]; why: string }>([
  { replay: 'UNHEARD', heard: [2, 3, 4], why: 'what nobody has heard, and what comes' },
  { replay: 'REPLAY_LAST', heard: [3, 4], why: 'the last one, and what comes' },
  { heard: [1, 2, 3, 4], why: 'everything' },
])('a late listener hears $why', ({ replay, heard }) => {
  const messaging = new Messaging({ isConnected: true });
  const first = messaging.on('gift', () => {});
  messaging.hear(gift('1'));
  first.dispose();
  messaging.hear(gift('2'));
  messaging.hear(gift('3'));

  const numbers: unknown[] = [];
  messaging.on('gift', ({ payload }) => void numbers.push(payload), replay);
  messaging.hear(gift('4'));
  expect(numbers).toEqual(heard);
});

test('a message that says only that something has happened is heard', () => {
  const messaging = new Messaging({ isConnected: true });
  const heard: unknown[] = [];
  messaging.on('gift', ({ payload }) => void heard.push(payload));
  messaging.hear(gift(''));
  expect(heard).toEqual([null]);
});
