import { expect, test, vi } from 'vitest';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { FeatureLifecycle } from './api.ts';
import { featureLifecycle } from './module.ts';
import { lifecycleStandIn } from './stand-in.ts';

test('others learn when a season ends, also after the server could not say it', async () => {
  const complaints = vi.spyOn(console, 'warn').mockReturnValue();
  const server = new GameServer(lifecycleStandIn);
  server.answer('features/lifecycle', () => Promise.reject(new Error('down')));
  const { session, say } = await startGame([featureLifecycle], server);
  await expect.poll(() => complaints.mock.calls.join()).toContain('Failed to update feature lifecycle model');

  server.answer('features/lifecycle', () => ({ features: [{ id: 'Quest', endsAt: 1000, configId: 'spring' }] }));
  say('featureLifecycle.changed', {});
  await expect.poll(() => session.ask(FeatureLifecycle.season, { id: 'Quest' })).toMatchObject({ configId: 'spring' });

  complaints.mockClear();
  server.answer('features/lifecycle', () => Promise.reject(new Error('down again')));
  session.publish(FeatureLifecycle.changed);
  await expect.poll(() => complaints.mock.calls.join()).toContain('down again');
  expect(await session.ask(FeatureLifecycle.season, { id: 'Quest' })).toMatchObject({ configId: 'spring' });
});
