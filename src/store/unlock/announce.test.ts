import { expect, onTestFinished, test } from 'vitest';
import { holdInterruptions } from '../../framework/screen/interrupt.ts';
import { GameServer, startGame } from '../../framework/testkit.ts';
import { lifeWatch } from '../../runtime/life.ts';
import { wallet } from '../../runtime/wallet.ts';
import { announceUnlocks } from './announce.ts';
import { unlockFeatures } from './api.ts';

test('the news of a feature waits for its turn once, however often the coins change meanwhile', async () => {
  const server = new GameServer();
  server.answer('features', () => ({ features: [{ feature: 'Quest', unlockLevelId: 1, isShown: false, title: 'The quest' }] }));
  server.answer('features/state', () => ({}));
  const { session, leaveLobby, settle, see } = await startGame([], server);
  await session.get(unlockFeatures).initUnlockFeaturesData();
  announceUnlocks(session);
  leaveLobby();
  const letGo = holdInterruptions(session);
  let waits = 0;
  lifeWatch.began = () => void waits++;
  onTestFinished(() => void delete lifeWatch.began);
  for (let i = 0; i < 200; i++) session.get(wallet).changed.emit(session.get(wallet).status);
  await settle();
  expect(waits).toBeLessThan(20);

  letGo();
  expect((await see('featureTxt')).text).toBe('The quest');
});
