import { expect, test } from 'vitest';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { storageOf } from '../../shared/in-app-messages/api.ts';
import { InAppMessage } from '../../shared/in-app-messages/message.ts';
import { activeBanner } from './banner.ts';

test.each([
  ['the first that still runs', [{ url: 'old', endsAt: 0 }, { url: 'a' }, { url: 'b' }], 'a'],
  [
    'the first whose date is still to come',
    [
      { url: 'old', expirationDate: '2020-05-01T00:00:00' },
      { url: 'a', expirationDate: '2220-05-01T00:00:00' },
    ],
    'a',
  ],
  ['none while the first has no picture', [{ url: ' ' }, { url: 'b' }], undefined],
  ['none without messages', [], undefined],
])('on the album’s cover stands %s', async (_, told, shown) => {
  const { session } = await startGame([], new GameServer());
  const messages = told.map((one, priority) => InAppMessage({ id: one.url, ...one, priority, data: { type: 'albumGalleryBanner' } }));
  storageOf(session, 'albumGalleryBanner').addMessages(messages);
  expect(activeBanner(session)?.url).toBe(shown);
});
