import type { Host } from '../../../runtime/host.ts';
import { stories } from '../../../stand-in/story.ts';
import { Clans } from '../clans/api.ts';
import { clans } from '../clans/clans.server.ts';
import { memberWith } from '../clans/story-clan.server.ts';
import { winLast } from './tournaments.server.ts';

const open = (host: Host) => host.publish(Clans.openPage, { page: 'TOURNAMENTS', activationSource: 'story' });

export default stories(
  { given: memberWith(500) },
  {
    arena: { isAlone: true, opens: open, sees: 'ownPointsTxt' },
    won: { given: (player) => winLast(clans.of(player)!, player), sees: 'clanIconHolder' },
  },
);
