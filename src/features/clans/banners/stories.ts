import { clock } from '../../../runtime/clock.ts';
import type { Player } from '../../../stand-in/player.ts';
import { stories } from '../../../stand-in/story.ts';
import { days } from '../../../stand-in/time.ts';
import { Clans } from '../clans/api.ts';
import { clans } from '../clans/clans.server.ts';
import { memberWith } from '../clans/story-clan.server.ts';

const born = (daysAgo: number) => (player: Player) => {
  memberWith(100)(player);
  Object.assign(clans.of(player)!, { createdAt: clock.now() - days(daysAgo) });
};

export default stories(
  { isAlone: true, opens: (host) => host.ask(Clans.openArena, { activationSource: 'story' }), sees: 'bannerBtn' },
  { birthday: born(2 * 365.25 + 2), 'any other day': born(100) },
);
