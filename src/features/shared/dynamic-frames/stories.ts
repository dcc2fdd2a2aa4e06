import { scrollGamesTable } from '../../../lobby/hall/api.ts';
import { switchFor } from '../../../stand-in/flags.ts';
import { stories } from '../../../stand-in/story.ts';
import { recentOf } from './stand-in.ts';

export default stories(
  {},
  {
    recent: {
      given: (player) => (recentOf(player).machines = [585, 7, 454]),
      opens: (host) => scrollGamesTable(host, { itemId: 'frame recent', alignment: 'Centre', isImmediate: true }),
      sees: 'frameTitleTxt',
    },
    highRoller: {
      given: (player) => switchFor(player, { HighRollerJackpot: true }),
      opens: (host) => scrollGamesTable(host, { itemId: 'frame high_roller', alignment: 'Centre', isImmediate: true }),
      sees: 'txtAmount',
    },
  },
);
