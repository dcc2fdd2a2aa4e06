import { feature } from '../../../framework/feature.ts';
import { fill } from '../../../framework/screen/outlets.ts';
import { action } from '../../../framework/user-actions.ts';
import { TopButtonOutlet } from '../../../lobby/api.ts';
import { answer } from '../../../runtime/bus.ts';
import { LevelRushRally } from './api.ts';
import { howToPlay } from './help.ts';
import { indication } from './indication.ts';
import { rallyNotices } from './notices.ts';
import { tryShowPromo } from './promo.ts';
import { followMoments, openRally } from './rally.ts';
import { followRally, rally } from './state.ts';

export default feature({
  always: [
    ...howToPlay,
    answer(LevelRushRally, {
      open: openRally,
      async milestone(host) {
        const { current } = await host.ask(rally);
        return current?.status === 'RUNNING'
          ? { finishLevel: current.currentMilestone.finishLevel, endsAt: current.currentMilestone.endDate }
          : undefined;
      },
    }),
    followRally,
    followMoments,
    fill(TopButtonOutlet, indication, -4),
    action('OPEN_LEVEL_RUSH_RALLY', (host) => openRally(host)),
  ],
  lobby: [tryShowPromo],
  game: [rallyNotices],
});
