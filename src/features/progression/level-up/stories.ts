import { economy } from '../../../stand-in/economy.ts';
import { gainExperience } from '../../../stand-in/player.ts';
import { stories } from '../../../stand-in/story.ts';
import { UserInfoServer } from './server.ts';

export default stories(
  {},
  {
    bySpin: {
      given: (player) => Object.assign(player, { level: 126, experience: economy.pointsIn(126) - 1 }),
      machine: 7,
      forces: ['nothing'],
      taps: ['spinBtn'],
      sees: 'newLevelTxt',
    },
    superLevel: {
      isAlone: true,
      given: (player) => (player.level = 39),
      happens: (player) => gainExperience(player, economy.pointsIn(39)),
      opens: (host) => host.ask(UserInfoServer.userInfo), // any answer tells the new level
      sees: 'rewardNameTxt',
    },
  },
);
