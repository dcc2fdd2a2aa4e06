import { expect, test } from 'vitest';
import { startModule } from '../../../framework/feature.ts';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { Machines } from '../../../machine/api.ts';
import { IGameSession } from '../../../net/session.ts';
import { answer } from '../../../runtime/bus.ts';
import { provide } from '../../../runtime/inject.ts';
import { Account } from '../account/api.ts';
import { guestModeReminder } from './module.ts';

test.each([
  { clientType: 477, sessions: ['a', 'a', 'b', 'c'], reminded: ['b', 'c'], who: 'a guest on the web, once in each session but the first' },
  { clientType: 36, sessions: ['a', 'b'], reminded: [], who: 'no guest of another edition' },
])('the first machine reminds $who', async ({ clientType, sessions, reminded }) => {
  const { session, leaveLobby } = await startGame([], new GameServer());
  const player = { clientType, sessionId: '' };
  const heard: string[] = [];
  session.scope.add(provide(IGameSession, () => player as IGameSession));
  answer(Account, { remind: () => heard.push(player.sessionId) > 0 })(session);
  leaveLobby();
  for (player.sessionId of sessions) {
    const running = await startModule(session, guestModeReminder);
    for (const machine of [7, 8]) {
      session.publish(Machines.ready, { machine });
      await session.delay(0);
    }
    running?.end();
  }
  expect(heard).toEqual(reminded);
});
