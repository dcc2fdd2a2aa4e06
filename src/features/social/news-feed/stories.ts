import { segments } from '../../../runtime/server/flags.ts';
import { switchFor } from '../../../stand-in/flags.ts';
import { stories } from '../../../stand-in/story.ts';
import { NewsFeed } from './api.ts';

export default stories(
  { isAlone: true, opens: (host) => host.ask(NewsFeed.open, { openSource: 'LOBBY_BOTTOM_BAR' }), sees: 'pageTxt' },
  {
    news: (player) => switchFor(player, { innerCircle: false }),
    offer: {
      given: (player) => switchFor(player, { innerCircle: false }),
      taps: ['tutorialBtn', 'nextBtn', 'nextBtn'],
    },
    'for members': (player) => switchFor(player, { [segments.NEWS_FEED]: true, innerCircle: true }),
  },
);
