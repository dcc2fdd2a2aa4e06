import { expect, test } from 'vitest';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { recoverable, Recovery } from './api.ts';
import { recovery } from './module.ts';

test.each([
  { types: ['QUEST:3'], id: undefined, why: 'nothing of its own' },
  { types: ['QUEST:3', 'PACHINKO:17', 'PACHINKO:18'], id: '17', why: 'the first of its own' },
  { types: ['MINI:PACHINKO:17'], id: '17', why: 'the last of three parts' },
  { types: ['PACHINKO'], id: '', why: 'a game without an id' },
])('a feature recovers $why', ({ types, id }) => expect(recoverable(types, 'PACHINKO')).toBe(id));

test('features that start late hear of their unfinished games when they ask, and only once', async () => {
  const server = new GameServer();
  server.answer('recovery/types', () => ({ recoverableTypes: ['PACHINKO:17'] }));
  const { session } = await startGame([recovery], server);
  await new Promise((done) => setTimeout(done));
  const heard: unknown[] = [];
  session.on(Recovery.publishRecoverableTypes, ({ recoverableTypes }) => heard.push(recoverableTypes));
  session.publish(Recovery.requestRecoveryFeaturesUpdate);
  session.publish(Recovery.requestRecoveryFeaturesUpdate);
  await expect.poll(() => heard).toEqual([['PACHINKO:17']]);
});
