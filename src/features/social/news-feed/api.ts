import { request, topic } from '../../../runtime/bus.ts';

export const NewsFeed = topic('GB.NewsFeed', {
  /** Shows the news, and answers when they have closed. */
  open: request<{ openSource: string }>('OpenNewsFeed'),
});
