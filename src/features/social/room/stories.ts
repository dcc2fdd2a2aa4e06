import { RoomEvents } from '../../../bonus/team/api.ts';
import { plays } from '../../../bonus/team/stories.ts';
import type { Host } from '../../../runtime/host.ts';
import type { Player } from '../../../stand-in/player.ts';
import { stories } from '../../../stand-in/story.ts';
import { hasSeen } from '../../shared/tutorial/stand-in.ts';
import { launchSources, SocialLift } from './api.ts';
import { beginTeamGame, characterOf } from './stand-in.ts';

/** To the floor of the first machine, where others who tell a story are, too. */
const takesLift = (host: Host) => host.ask(SocialLift.open, { machineId: 1, launchSource: launchSources.ARENA });
const isKnown = (player: Player) => {
  characterOf(player).type = 3;
  hasSeen('social-lift')(player);
};

/** The player stands on the floor while those at the machines play. */
const watches = (type: string, steps: number) => async (host: Host) => {
  const arrived = host.next(RoomEvents.roomOpened);
  void takesLift(host);
  await arrived;
  plays(type, steps, false)(host);
};

export default stories(
  { isAlone: true, opens: takesLift, warns: /connection is not connected/ },
  {
    'who are you': { sees: 'characterBtn1' },
    'the first visit': { given: (player) => void (characterOf(player).type = 3), sees: 'speech' },
    'a room full of people': { given: isKnown, sees: 'changeRoomBtn' },
    'the others fight red against blue': {
      given: isKnown,
      happens: (player) => beginTeamGame(player, 'TeamGrid'),
      opens: watches('TeamGrid', 3),
      sees: 'total_RED',
    },
    'the others play the boss': { given: isKnown, opens: watches('GlimBoss', 4), sees: 'item_5' },
    'the others hunt the mole': { given: isKnown, opens: watches('GardenMole', 2), sees: 'mole' },
  },
);
