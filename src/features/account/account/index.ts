import { feature } from '../../../framework/feature.ts';
import { SmallGenericPopup } from '../../../framework/popups/generic.ts';
import { interrupt } from '../../../framework/screen/interrupt.ts';
import { menuItem } from '../../../lobby/api.ts';
import type { ConnectablePlatform } from '../../../net/login/connect.ts';
import { IGameSession } from '../../../net/session.ts';
import { answer } from '../../../runtime/bus.ts';
import type { Host } from '../../../runtime/host.ts';
import { logEvent } from '../../../runtime/server.ts';
import { words } from '../../../runtime/words.ts';
import { Account, SocialNetwork } from './api.ts';
import { connectTo } from './connect.ts';
import { acquireFriendsPermission, hasFriendsPermission } from './friends-permission.ts';
import { openAccount, remind } from './offer.ts';

/** The coins that the player has just had are not lost, although they see others now. */
async function tellOfLeftGuest(host: Host): Promise<void> {
  if (!host.get(IGameSession).hasLeftGuest) return;
  const notice = { title: words(host, 'account_welcome_back'), text: words(host, 'account_guest_stays') };
  await interrupt(host, { rank: 'news' }, (me) => me.show(SmallGenericPopup, notice));
}

function connectFrom(host: Host, { platform, source = 'unknown' }: { platform: ConnectablePlatform; source?: string }): Promise<void> {
  logEvent(host, 'ACCOUNT_CONNECT', { platform, source });
  return connectTo(host, platform);
}

export default feature({
  always: [
    (host) => menuItem(host, { id: 'account', icon: 'person', caption: 'account_title', open: openAccount }),
    answer(Account, { open: openAccount, connect: connectFrom, remind }),
    answer(SocialNetwork, { acquireFriendsPermission, hasFriendsPermission }),
    tellOfLeftGuest,
  ],
});
