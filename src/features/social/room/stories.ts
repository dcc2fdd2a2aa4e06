import { stories } from '../../../stand-in/story.ts';
import { launchSources, SocialLift } from './api.ts';
import { characterOf } from './stand-in.ts';

export default stories(
  { opens: (host) => host.ask(SocialLift.open, { machineId: 0, launchSource: launchSources.ARENA }), warns: /connection is not connected/ },
  {
    'who are you': { sees: 'characterBtn1' },
    'a room full of people': { given: (player) => (characterOf(player).type = 3), sees: 'changeRoomBtn' },
  },
);
