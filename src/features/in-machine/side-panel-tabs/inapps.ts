import { notify, removeNotification, sidePanelNotifications } from '../../../machine/side-panel/api.ts';
import { whileAnswered } from '../../../runtime/bus.ts';
import type { Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import type { Watchable } from '../../../runtime/observable.ts';
import { followMessage, type InAppMessage, markViewed, messagesNow, storageOf } from '../../shared/in-app-messages/api.ts';
import { NewsFeed } from '../../social/news-feed/api.ts';

const log = logger('SidePanelInApps', Category.FEATURE);

type Messages = readonly InAppMessage[];
const without = (all: Messages, others: Messages): Messages => all.filter(({ id }) => !others.some((other) => other.id === id));

/** What has come and gone; at first, all that is there has come. */
function followInapps(host: Host, messages: Watchable<Messages>, see: (added: Messages, removed: Messages) => void): void {
  let before: Messages = [];
  messages.watch(host, (now) => {
    const [added, removed] = [without(now, before), without(before, now)];
    before = now;
    if (added.length + removed.length > 0) see(added, removed);
  });
}

const isMarked = (host: Host, id: string) =>
  host.get(sidePanelNotifications).value.some(({ notification }) => 'inappId' in notification && notification.inappId === id);

function mark(host: Host, messages: Messages, subType: 'main' | 'newsfeed'): void {
  for (const { id } of messages) if (!isMarked(host, id)) notify(host, { panel: 'offers', inappId: id, trigger: 'click', subType });
}
const unmark = (host: Host, messages: Messages) => messages.forEach(({ id }) => removeNotification(host, id, 'click'));

/** Servers tell it in one way or the other. */
const isRead = ({ isViewed, viewCount }: InAppMessage) => isViewed || viewCount > 0;

/** Marks what the player has not seen yet of the messages in the tab, and of the news. */
export function inappNotifications(host: Host): void {
  followInapps(host, messagesNow(host, 'DEALS_TAB'), (added, removed) => {
    mark(
      host,
      added.filter(({ data, isViewed }) => data.redDotIndication && !isViewed),
      'main',
    );
    unmark(host, removed);
  });
  whileAnswered(host, NewsFeed.open, (me) =>
    followInapps(me, storageOf(me, 'NEWS_FEED').held, (added, removed) => {
      mark(
        me,
        added.filter((message) => !isRead(message)),
        'newsfeed',
      );
      unmark(me, [...removed, ...added.filter(isRead)]);
    }),
  );
}

/** The player may have read them in the lobby. */
export const unmarkReadNews = (host: Host): void => unmark(host, storageOf(host, 'NEWS_FEED').held.value.filter(isRead));

export async function openNews(host: Host): Promise<void> {
  await host.ask(NewsFeed.open, { openSource: 'MACHINE_SIDE_PANEL' });
  unmarkReadNews(host);
}

/** The mark goes even where the message could not keep its promise. */
export async function openInapp(host: Host, message: InAppMessage): Promise<void> {
  try {
    await followMessage(host, message, 'IN_APP');
  } catch (error) {
    if (host.ended) throw error;
    log.error(`Can't handle in app action for inapp id ${message.id}`, error);
  }
  removeNotification(host, message.id, 'click');
  markViewed(host, message);
}
