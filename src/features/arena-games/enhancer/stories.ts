import { clock } from '../../../runtime/clock.ts';
import { stories } from '../../../stand-in/story.ts';
import { hours } from '../../../stand-in/time.ts';
import { EnhancerMiniGame } from './api.ts';
import { chestsOf } from './stand-in.ts';

export default stories(
  { opens: (host) => host.ask(EnhancerMiniGame.open), isAlone: true, sees: 'freeTxt', closes: ['closeBtn'] },
  {
    forge: {},
    resting: (player) => (chestsOf(player).freeFrom = clock.now() + hours(7)),
    opened: {
      opens: (host) => host.ask(EnhancerMiniGame.openWithParams, { opensFreeChest: true }),
      sees: 'okBtn',
      closes: ['okBtn', 'closeBtn'],
    },
  },
);
