import { clock } from '../../../runtime/clock.ts';
import type { Player } from '../../../stand-in/player.ts';
import { stories } from '../../../stand-in/story.ts';
import { days } from '../../../stand-in/time.ts';
import { Clans } from '../clans/api.ts';
import { leadStoryClan } from '../clans/story-clan.stand-in.ts';

/** Each in a clan of its own, since all stories share the server. */
const born = (name: string, daysAgo: number) => (player: Player) => {
  Object.assign(leadStoryClan(player, name), { createdAt: clock.now() - days(daysAgo) });
};

export default stories(
  { isAlone: true, opens: (host) => host.ask(Clans.openArena, { activationSource: 'story' }), sees: 'bannerBtn' },
  { birthday: born('Old Friends', 2 * 365.25 + 2), 'any other day': born('New Friends', 100) },
);
