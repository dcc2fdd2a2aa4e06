import { skipTutorial } from '../../../framework/tutorial/progress.ts';
import type { Host } from '../../../runtime/host.ts';
import { switchFor } from '../../../stand-in/flags.ts';
import type { Player } from '../../../stand-in/player.ts';
import { stories } from '../../../stand-in/story.ts';
import { dayNumber } from '../../../stand-in/time.ts';
import { dailyTreat, Treat } from './api.ts';
import { streakOf } from './stand-in.ts';

const cameLast = (daysAgo: number) => (player: Player) => {
  switchFor(player, { dashes: false });
  Object.assign(streakOf(player), { streak: 3, lastDay: dayNumber() - daysAgo });
};
const opens = async (host: Host) => {
  await skipTutorial(host, 'xtreat-arena', 'Local');
  await host.ask(Treat.openArena, { openSource: 'story', treatType: dailyTreat });
};

export default stories(
  { isAlone: true, closes: ['closeBtn'] },
  {
    shop: { given: cameLast(1), opens, sees: 'claimBtn' },
    'streak lost': { given: cameLast(3), opens: (host) => host.ask(Treat.resetProgression), sees: 'startOverBtn' },
    'lost in the shop': { given: cameLast(3), opens, sees: 'streakOnBtn' },
  },
);
