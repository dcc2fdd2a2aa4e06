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
  ['the first whose feature is there', [{ url: 'wheel', data: { action: 'OPEN_WHEEL' } }, { url: 'a' }], 'a'],
  ['none while the first has no picture', [{ url: ' ' }, { url: 'b' }], undefined],
  ['none without messages', [], undefined],
])('on the album’s cover stands %s', async (_, told, shown) => {
  const { session } = await startGame([], new GameServer());
  const messages = told.map(({ data, ...one }: { url: string; data?: object }, priority) =>
    InAppMessage({ id: one.url, ...one, priority, data: { type: 'albumGalleryBanner', ...data } }),
  );
  storageOf(session, 'albumGalleryBanner').addMessages(messages);
  let url: string | undefined;
  activeBanner(session).watch(session, (now) => (url = now?.url));
  expect(url).toBe(shown);
});
