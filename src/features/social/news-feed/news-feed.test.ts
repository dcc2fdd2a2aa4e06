import { expect, test, vi } from 'vitest';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { action } from '../../../framework/user-actions.ts';
import { loginModes } from '../../../net/login-modes.ts';
import { IGameSession } from '../../../net/session.ts';
import { provide } from '../../../runtime/inject.ts';
import { reader } from '../../../runtime/record.ts';
import { storageOf } from '../../shared/in-app-messages/api.ts';
import { InAppMessage } from '../../shared/in-app-messages/message.ts';
import { inAppsStandIn } from '../../shared/in-app-messages/stand-in.ts';
import { NewsFeed } from './api.ts';
import { getInnerCircleNewsIds, newsItem } from './items.ts';
import { newsFeedModule } from './module.ts';
import { NewsFeedPages } from './pages.ts';
import { welcomeName } from './popup.ts';

const message = (id: string, more: object = {}) =>
  reader(InAppMessage)({ id, ...more, data: { type: 'NEWS_FEED', title: id, action: 'GO' } });

test('pages that are not ready yet, the same page, and what follows the last are left out', () => {
  let available = 4;
  const pages = new NewsFeedPages(6, () => available);
  const seen: number[] = [];
  pages.currentPageChanged.add((page) => void seen.push(page));
  for (const page of [0, 3, 3, 4, -1]) pages.setCurrentPage(page);
  available = 6;
  pages.setCurrentPage(5);
  pages.changeCurrentPage(1, true);
  expect([seen, pages.previousPageIndex, pages.nextPageIndex]).toEqual([[0, 3, 5], 3, 6]);
});

test('a page acts only once it is read, and new messages put up the board anew', async () => {
  vi.stubGlobal('navigator', {});
  const { session, tap, see, told } = await startGame([newsFeedModule], new GameServer(inAppsStandIn));
  session.scope.add(provide(IGameSession, () => ({ loginMode: loginModes.WEB_GUEST }) as IGameSession));
  const done: string[] = [];
  action('GO', (_, { id, source }) => void done.push(`${id} from ${source}`))(session);
  const storage = storageOf(session, 'NEWS_FEED');
  await session.ask(NewsFeed.open, { openSource: 'TEST' });
  expect(told).not.toContain('NEWS_FEED_POPUP_OPENED');

  storage.addMessages([message('first', { priority: 1 }), message('second', { priority: 2 })]);
  const closed = session.ask(NewsFeed.open, { openSource: 'TEST' });
  (await see('ctaBtn', 0)).press!.tapped.emit(); // by a finger, while the guide hasn't covered it yet
  expect(done).toEqual([]);
  await expect.poll(() => told).toContain('NEWS_FEED_POPUP_OPENED');
  await tap('tutorialBtn');
  await expect.poll(async () => (await see('pageTxt')).text).toBe('1 / 2');
  await expect.poll(async () => (await tap('ctaBtn', 0), done)).toContain('first from NEWS_FEED');
  const before = done.length;
  await expect.poll(async () => (await tap('readMore', 0), done.length)).toBeGreaterThan(before);
  // The operators have drawn nothing for the fourth: it would be an empty sheet.
  storage.addMessages([message('third', { priority: 3 }), message('fourth', { contentType: 'DYNAMIC_CONTENT', assetId: 'lost' })]);
  await expect.poll(async () => (await see('pageTxt')).text).toBe('1 / 3');
  await tap('closeBtn');
  await closed;
});

test('the words of a page', async () => {
  expect(newsItem(message('a', { rotation: 7 }), ['a'])).toMatchObject({ autoScrollTimeMs: 7000, isInnerCircle: true, kind: 'words' });
  expect(['Zoë', '王芳', 'Thảo', null].map(welcomeName)).toEqual(['Zoë', '', '', '']);
  const { session } = await startGame([], new GameServer());
  expect(await getInnerCircleNewsIds(session)).toEqual([]);
});
