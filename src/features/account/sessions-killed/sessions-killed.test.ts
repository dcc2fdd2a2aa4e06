import { expect, test } from 'vitest';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { sessionsKilled } from './module.ts';

test('a player whose session the server has ended reads why, and is logged in anew when they want', async () => {
  const game = await startGame([sessionsKilled], new GameServer());
  game.say('sessions.killed', {});
  expect([(await game.see('bodyTxt')).text, game.session.ended]).toEqual(['sessions_killed_text', false]);
  await game.tap('leftBtn');
  await expect.poll(() => game.session.ended).toBe(true);
});
