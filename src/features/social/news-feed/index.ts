import { feature } from '../../../framework/feature.ts';
import { showBarIcon } from '../../../lobby/bottom-bar/api.ts';
import { remoteResources } from '../../../net/assets.ts';
import { answer } from '../../../runtime/bus.ts';
import type { Host } from '../../../runtime/host.ts';
import { Observable } from '../../../runtime/observable.ts';
import { storageOf } from '../../shared/in-app-messages/api.ts';
import { NewsFeed } from './api.ts';
import { openNewsFeed } from './popup.ts';
import { logo } from './theme.ts';

/** The icon is there while there is news, and counts what the player has not read. */
async function newsInBar(host: Host): Promise<void> {
  const storage = storageOf(host, 'NEWS_FEED');
  const state = new Observable<{ badge: number } | false>(false);
  const count = () => {
    const messages = storage.getMessages();
    state.value = messages.length > 0 && { badge: messages.filter(({ isViewed }) => !isViewed).length };
  };
  const open = async (me: Host) => {
    await me.ask(NewsFeed.open, { openSource: 'LOBBY_BOTTOM_BAR' });
    count();
  };
  storage.held.watch(host, count);
  showBarIcon(host, { icon: 'NEWS_FEED', picture: logo, caption: 'news_icon', open }, state);
}

/** The player will soon want to read them. */
const loadInBackground = (host: Host) =>
  storageOf(host, 'NEWS_FEED').held.watch(host, (held) => held.length > 0 && host.get(remoteResources).enqueue('NewsFeed'));

export default feature({ always: [answer(NewsFeed, { open: openNewsFeed }), newsInBar], lobby: [loadInBackground] });
