import { Leaderboard } from './api.ts';
import { stories } from '../../../stand-in/story.ts';
import { winners } from './stand-in.ts';

export default stories(
  { opens: (host) => host.publish(Leaderboard.togglePanel), sees: 'numTxt' },
  { leading: (player) => winners.add(player, 45_000_000), friends: { taps: ['friends'], sees: 'giftBtn' } },
);
