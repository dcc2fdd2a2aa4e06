import { inboxOf } from '../../features/shared/in-app-messages/stand-in.ts';
import { opened } from '../../framework/screen/outlets.ts';
import { LobbyPluginOutlet } from '../../lobby/api.ts';
import { switchFor } from '../../stand-in/flags.ts';
import type { Player } from '../../stand-in/player.ts';
import { stories } from '../../stand-in/story.ts';
import { floatingCloud } from './cloud.ts';

/** Knows the game, and is left alone by offers meanwhile. */
function goodCustomer(player: Player): void {
  inboxOf(player).logins = 3;
  switchFor(player, { RevealYourDeal: false, BuildYourOffer: false });
}

export default stories(
  { given: goodCustomer },
  {
    cloud: {
      opens: (host) => host.start((me) => floatingCloud(me, opened(me, LobbyPluginOutlet)!, 6000)),
      sees: 'cloudBtn',
      closes: ['closeBtn'],
      warns: /cloudBtn lies on/, // it drifts over the lobby
    },
  },
);
