import { stories } from '../../../stand-in/story.ts';
import { Leaderboard } from './api.ts';
import { winners } from './stand-in.ts';

export default stories(
  { opens: (host) => host.publish(Leaderboard.togglePanel), sees: 'numTxt' },
  {
    leading: (player) => winners.add(player, 45_000_000),
    winning: {
      given(player) {
        player.name = 'Maximiliane von Hohenstein';
        winners.add(player, 450_000_000);
      },
      taps: ['IconBtn'],
      sees: 'levelTxt',
    },
    friends: { taps: ['friends'], sees: 'giftBtn' },
  },
);
