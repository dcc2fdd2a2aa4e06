import { clock } from '../../../runtime/clock.ts';
import type { Player } from '../../../stand-in/player.ts';
import { residents } from '../../../stand-in/residents.ts';
import { stories } from '../../../stand-in/story.ts';
import { hours } from '../../../stand-in/time.ts';
import { BringBackFriend } from './api.ts';
import { returnOf } from './stand-in.ts';

const asked = (player: Player) => Object.assign(returnOf(player), { by: 0, paid: {}, invitesSince: clock.now() - hours(0.9) });
const returned = (spins: number) => (player: Player) => {
  Object.assign(returnOf(player), { by: residents[3]!.id, paid: {} });
  returnOf(player).spins.progress = spins;
};

export default stories(
  { isAlone: true, opens: (host) => host.ask(BringBackFriend.open) },
  {
    'friends who are away': { given: asked, sees: 'dormantFriends' },
    'come back': { given: returned(40), sees: 'returnedTxt' },
    'goal reached': { given: returned(100), sees: 'collectBtn' },
  },
);
