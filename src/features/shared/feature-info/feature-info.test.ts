import { expect, test, vi } from 'vitest';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import type { InfoPage } from '../../../framework/toolkit/info-pages.ts';
import { FeatureInfo, featureInfoSkin, infoPages } from './api.ts';
import { featureInfo } from './module.ts';

test('pages turn to their ends in the skin that is asked for, and only three of them are built at a time', async () => {
  const { session, tap, see } = await startGame([featureInfo], new GameServer());
  const built = new Set<number>();
  const page =
    (number: number): InfoPage =>
    (host) => (built.add(number), host.own(() => built.delete(number)));
  const sees = (...pages: number[]) => expect.poll(() => [...built].sort()).toEqual(pages);
  infoPages('quest', () => [1, 2, 3, 4, 5].map(page))(session);
  featureInfoSkin({ skinId: 'Quest', scene: 'Quest/info.object' })(session);
  const closed = session.ask(FeatureInfo.open, { skinId: 'Quest', staticAssetsTag: 'quest', initialPage: 1 });
  await sees(1, 2, 3);
  await tap('nextBtn');
  await sees(2, 3, 4);
  await tap('dotBtn', 4);
  await sees(4, 5);
  expect((await see('nextBtn')).visible).toBe(false);
  await tap('Quest/info.object#closeBtn');
  await closed;
  await sees();
});

test('the player is told when there are no pages', async () => {
  const errors = vi.spyOn(console, 'error').mockReturnValue();
  const { session, tap } = await startGame([featureInfo], new GameServer());
  const closed = session.ask(FeatureInfo.open, { dynamicAssetTag: 'unreachable', staticAssetsTag: 'empty' });
  await tap('sceneGeneralErrorPopup@.object#okBtn');
  await closed;
  expect(String(errors.mock.lastCall)).toContain('There are no info pages');
});
