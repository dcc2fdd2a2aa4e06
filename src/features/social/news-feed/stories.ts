import { skipTutorial } from '../../../framework/tutorial/progress.ts';
import type { Host } from '../../../runtime/host.ts';
import { segments } from '../../../runtime/server/flags.ts';
import { switchFor } from '../../../stand-in/flags.ts';
import { stories } from '../../../stand-in/story.ts';
import { NewsFeed } from './api.ts';
import { tutorialType } from './popup.ts';

async function opens(host: Host): Promise<void> {
  await skipTutorial(host, tutorialType, 'Local');
  await host.ask(NewsFeed.open, { openSource: 'LOBBY_BOTTOM_BAR' });
}

export default stories(
  { isAlone: true, opens, sees: 'pageTxt' },
  {
    news: (player) => switchFor(player, { innerCircle: false }),
    offer: {
      given: (player) => switchFor(player, { innerCircle: false }),
      taps: ['nextBtn', 'nextBtn'],
    },
    drawn: { given: (player) => switchFor(player, { innerCircle: false }), taps: ['nextBtn', 'nextBtn', 'nextBtn'], sees: 'contentBtn' },
    'for members': (player) => switchFor(player, { [segments.NEWS_FEED]: true, innerCircle: true }),
  },
);
