import { expect, onTestFinished, test, vi } from 'vitest';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { Unreachable } from '../../../runtime/server.ts';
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

test('who has asked several times while the line was down hears the list once', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  const server = new GameServer();
  let isDown = true;
  server.answer('recovery/types', () => (isDown ? Promise.reject(new Unreachable('types')) : { recoverableTypes: ['PACHINKO:17'] }));
  const { session } = await startGame([recovery], server);
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  const heard: unknown[] = [];
  session.on(Recovery.publishRecoverableTypes, ({ recoverableTypes }) => heard.push(recoverableTypes));
  for (let times = 0; times < 3; times++) {
    session.publish(Recovery.requestRecoveryFeaturesUpdate);
    await vi.advanceTimersByTimeAsync(500);
  }
  isDown = false;
  await vi.advanceTimersByTimeAsync(60_000);
  expect(heard).toEqual([['PACHINKO:17']]);
});
