import { expect, onTestFinished, test } from 'vitest';
import { IFeatureProvider } from '../../framework/feature.ts';
import { holdInterruptions } from '../../framework/screen/interrupt.ts';
import { GameServer, startGame } from '../../framework/testkit.ts';
import { lifeWatch } from '../../runtime/life.ts';
import { segments } from '../../runtime/server/flags.ts';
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

test('a feature that is switched off is news when it comes', async () => {
  const server = new GameServer();
  const names = ['Quest', '1004'];
  server.answer('features', () => ({ features: names.map((feature) => ({ feature, unlockLevelId: 1, title: `${feature} is here` })) }));
  server.answer('features/state', () => ({}));
  const { session, leaveLobby, see, tap, staysAway } = await startGame([], server);
  const flags = session.get(IFeatureProvider);
  Object.assign(flags, { isFeatureIdEnabled: () => false, isSegmentIdEnabled: () => false });
  await session.get(unlockFeatures).initUnlockFeaturesData();
  announceUnlocks(session);
  leaveLobby();
  const spin = () => session.get(wallet).changed.emit(session.get(wallet).status);
  spin();
  const isQuiet = await staysAway('featureTxt');
  flags.isSegmentIdEnabled = (id) => id === segments.CLANS;
  spin();
  const news = (await see('featureTxt')).text;
  await tap('okBtn');
  expect([isQuiet, news, session.get(unlockFeatures).getUnlockFeatureToShow(1)]).toEqual([true, '1004 is here', undefined]);
});

test('who has opened a feature before its news could come hears none', async () => {
  const server = new GameServer();
  server.answer('features', () => ({ features: [{ feature: 'Quest', unlockLevelId: 1, isShown: false, title: 'The quest' }] }));
  server.answer('features/state', () => ({}));
  const { session, leaveLobby, staysAway } = await startGame([], server);
  const features = session.get(unlockFeatures);
  await features.initUnlockFeaturesData();
  announceUnlocks(session);
  leaveLobby();
  const letGo = holdInterruptions(session);
  session.get(wallet).changed.emit(session.get(wallet).status);
  features.found('Quest');
  features.found('Quest');
  letGo();
  expect([await staysAway('featureTxt'), server.calls.filter((path) => path.includes('features/state')).length]).toEqual([true, 1]);
});
