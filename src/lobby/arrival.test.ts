import { expect, test } from 'vitest';
import { GameServer, startGame } from '../framework/testkit.ts';
import { loginModes } from '../net/login-modes.ts';
import { IGameSession } from '../net/session.ts';
import { answer } from '../runtime/bus.ts';
import { provide } from '../runtime/inject.ts';
import { arrive } from './arrival.ts';
import { Arrival } from './visit.ts';

test('who has logged in is reminded of their address, although that feature starts later than the lobby', async () => {
  const { session } = await startGame([], new GameServer());
  session.scope.add(provide(IGameSession, () => ({ loginMode: loginModes.FACEBOOK }) as IGameSession));
  const asked: unknown[] = [];
  session.start((me) => arrive(me, { userCameFromSource: 'LOGIN', arenaDestination: undefined }));
  await session.delay(0);
  answer(Arrival, { showEmailReminder: (_, how) => void asked.push(how) })(session);
  await expect.poll(() => asked).toEqual([{ isBackFromGame: false }]);
});
