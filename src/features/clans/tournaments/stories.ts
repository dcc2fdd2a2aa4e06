import type { Host } from '../../../runtime/host.ts';
import { refuse } from '../../../stand-in/refusal.ts';
import { stories } from '../../../stand-in/story.ts';
import { Clans } from '../clans/api.ts';
import { clans } from '../clans/clans.stand-in.ts';
import { memberWith } from '../clans/story-clan.stand-in.ts';
import { winLast } from './tournaments.stand-in.ts';
import { tellOfWins } from './winner.ts';

const open = (host: Host) => host.publish(Clans.openPage, { page: 'TOURNAMENTS', activationSource: 'story' });

export default stories(
  { isAlone: true, given: memberWith(500) },
  {
    arena: { opens: open, sees: 'ownPointsTxt' },
    won: {
      happens: (player) => winLast(clans.of(player) ?? refuse(409, 'The player is in no clan.'), player),
      opens: tellOfWins,
      sees: 'clanIconHolder',
    },
  },
);
