import { expect, test } from 'vitest';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { clock } from '../../../runtime/clock.ts';
import { reader } from '../../../runtime/record.ts';
import { storageOf } from '../../app/in-apps/api.ts';
import { InAppMessage } from '../../app/in-apps/message.ts';
import { activeBanner } from './banner.ts';

test.each([
  ['the first that still runs', [{ url: 'old', endsAt: 0 }, { url: 'a' }, { url: 'b' }], 'a'],
  ['none while the first has no picture', [{ url: ' ' }, { url: 'b' }], undefined],
  ['none without messages', [], undefined],
])('on the album’s cover stands %s', async (_, told, shown) => {
  const { session } = await startGame([], new GameServer());
  const messages = told.map(({ url, ...more }, priority) => {
    const message = reader(InAppMessage)({ id: url, url, priority, data: { type: 'albumGalleryBanner' } });
    return 'endsAt' in more ? { ...message, endsAt: clock.now() } : message;
  });
  storageOf(session, 'albumGalleryBanner').addMessages(messages);
  expect(activeBanner(session)?.url).toBe(shown);
});
