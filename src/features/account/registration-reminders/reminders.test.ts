import { expect, test } from 'vitest';
import { startModule } from '../../../framework/feature.ts';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { BonusPanel } from '../../../lobby/bottom-bar/api.ts';
import { loginModes } from '../../../net/login-modes.ts';
import { IGameSession } from '../../../net/session.ts';
import { answer } from '../../../runtime/bus.ts';
import { clock } from '../../../runtime/clock.ts';
import { provide } from '../../../runtime/inject.ts';
import { Account, lastReminder } from '../account/api.ts';
import { registrationReminders } from './module.ts';

test.for([
  { who: 'a guest, once in a cool-down', minutes: 90, player: {}, reminded: ['mega_bonus'] },
  { who: 'nobody who has only just begun', minutes: 5, player: {}, reminded: [] },
  { who: 'no guest whose game is safe', minutes: 90, player: { isAssociated: true }, reminded: [] },
  { who: 'nobody who has just been reminded at a machine', minutes: 90, isReminded: true, player: {}, reminded: [] },
  { who: 'nobody with an account', minutes: 90, player: { loginMode: loginModes.FACEBOOK }, reminded: [] },
])('two bonuses remind $who', async ({ minutes, isReminded, player, reminded }) => {
  const { session } = await startGame([], new GameServer());
  const loginResponse = { installation_ts: clock.now() - minutes * 60_000 };
  session.scope.add(provide(IGameSession, () => ({ loginMode: loginModes.STANDALONE, loginResponse, ...player }) as IGameSession));
  const heard: string[] = [];
  answer(Account, { remind: (_, { analyticsContent }) => heard.push(analyticsContent) > 0 })(session);
  if (isReminded) session.get(lastReminder).at = clock.now() - 60_000;
  await startModule(session, registrationReminders);
  for (const bonusType of ['MEGA_BONUS', 'LOTTO_BONUS'] as const) {
    session.publish(BonusPanel.bonusPlayed, { bonusType });
    await session.delay(0);
  }
  expect(heard).toEqual(reminded);
});
