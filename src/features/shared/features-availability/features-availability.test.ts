import { expect, test, vi } from 'vitest';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { IGlimmerbayAnalytics } from '../../../runtime/server.ts';
import { featuresAvailability } from './module.ts';

/** Plays until the player opens a machine, while the operators switch features. */
async function play(isMigrated: unknown, ...switched: string[][]) {
  const server = new GameServer();
  server.answer('settings', () => ({ settings: isMigrated }));
  server.answer('features', () => ({ featureIds: ['jar', 'quest'] }));
  const game = await startGame([featuresAvailability], server);
  const logEvent = vi.spyOn(game.session.get(IGlimmerbayAnalytics), 'logEvent');
  await new Promise((done) => setTimeout(done));
  for (const featureIds of switched) game.say('features.changed', { featureIds });
  game.leaveLobby();
  return { calls: server.calls, told: logEvent.mock.calls.filter(([name]) => name.endsWith('FLUSHED')).map(([, fields]) => fields) };
}

test('a feature that was switched several times is reported once, in its last state', async () => {
  const { told } = await play(true, ['jar', 'quest', 'clans'], ['jar'], ['album'], ['jar', 'album']);
  expect(told).toEqual([{ context: 'GAME', active: 'album,jar', inactive: 'clans,quest' }]);
});

test.each([
  ['nothing was switched', true, [['quest', 'jar']], ['settings', 'features']],
  ['the player is not migrated', false, [['jar']], ['settings']],
  ['the setting is missing', undefined, [['jar']], ['settings']],
])('nothing is reported when %s', async (_, isMigrated, switched, asked) => {
  expect(await play(isMigrated, ...switched)).toEqual({ calls: asked, told: [] });
});
