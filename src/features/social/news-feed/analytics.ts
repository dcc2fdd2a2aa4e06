import type { Host } from '../../../runtime/host.ts';
import { IGlimmerbayAnalytics } from '../../../runtime/server.ts';
import type { NewsItem } from './items.ts';

type NewsFeedLoadFailReason = 'CREATION_STOPPED' | 'POPUP_FAILED' | 'ASSETS_FAILED';
type AutoScrollFinishSource = 'TIMER' | 'USER_ACTION';

/** What we learn of how the news are read. */
export function newsFeedLogger(host: Host, openSource: string) {
  const log = host.get(IGlimmerbayAnalytics);
  const about = ({ id, message }: NewsItem) => ({ open_source: openSource, in_app_id: id, content_type: message.contentType });
  return {
    opened: (items: readonly NewsItem[]) =>
      log.logEvent('NEWS_FEED_POPUP_OPENED', {
        open_source: openSource,
        in_app_ids: items.map(({ id }) => id).join(','),
        content_types: items.map(({ message }) => message.contentType).join(','),
      }),
    failed: (fail_reason: NewsFeedLoadFailReason) => log.logEvent('NEWS_FEED_POPUP_LOAD_FAILED', { open_source: openSource, fail_reason }),
    closed: (isClosedByPlayer: boolean) =>
      log.logEvent('NEWS_FEED_POPUP_CLOSED', { open_source: openSource, close_source: isClosedByPlayer ? 'USER' : 'SYSTEM' }),
    shown: (item: NewsItem, page: number) => {
      log.logEvent('NEWS_FEED_MESSAGE_SHOWN', { ...about(item), view_count: item.message.viewCount });
      log.logEvent('NEWS_FEED_SCROLL_POSITION_IMPRESSION', { ...about(item), position: page });
    },
    autoScrollFinished: (item: NewsItem, finish_source: AutoScrollFinishSource) =>
      log.logEvent('NEWS_FEED_AUTO_SCROLL_FINISHED', { ...about(item), finish_source }),
    video: (item: NewsItem, user_action: 'START' | 'STOP') => log.logEvent('NEWS_FEED_VIDEO', { ...about(item), user_action }),
  };
}
export type NewsFeedLogger = ReturnType<typeof newsFeedLogger>;
