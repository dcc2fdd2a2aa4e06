import { clock } from '../../../runtime/clock.ts';
import type { Player } from '../../../stand-in/player.ts';
import { residents } from '../../../stand-in/residents.ts';
import { stories } from '../../../stand-in/story.ts';
import { MatchingSystem } from './api.ts';
import { matching } from './stand-in.ts';

const featureName = 'PlayTogether';
const invited = (player: Player) =>
  matching().invitations.push({ feature: featureName, from: player.id, to: residents[7]!.id, at: clock.now() });

export default stories(
  { given: invited, opens: (host) => host.ask(MatchingSystem.open, { featureName, showMatchAll: true }), sees: 'acceptBtn' },
  {
    'who would like to play': {},
    'after an answer': { taps: ['acceptBtn'] },
    'shown round': {
      opens: (host) => host.ask(MatchingSystem.open, { featureName, tutorialType: 'matching-system-tutorial' }),
      sees: 'bubbleTxt',
    },
  },
);
