import { feature } from '../../../framework/feature.ts';
import { fill } from '../../../framework/screen/outlets.ts';
import { rulesPage } from '../../../framework/toolkit/info-pages.ts';
import { action } from '../../../framework/user-actions.ts';
import { IDeepLinks, IDevice } from '../../../net/device.ts';
import { answer } from '../../../runtime/bus.ts';
import type { Host } from '../../../runtime/host.ts';
import { safe } from '../../../runtime/server.ts';
import { words } from '../../../runtime/words.ts';
import { parameterIn } from '../../../shell/link.ts';
import { infoPages } from '../../shared/feature-info/api.ts';
import { BringBackFriendOutlet } from '../inbox/api.ts';
import { BringBackFriend } from './api.ts';
import { openFacade } from './facade.ts';
import { inboxItem, InviteeProgressOutlet, inviteeProgress } from './inbox-item.ts';
import { BringBackFriendServer } from './server.ts';
import { resetStates } from './state.ts';

/** Whoever comes back by a friend's link tells the server by whose. It decides whether that counts. */
async function followInvitation(host: Host): Promise<void> {
  const follow = async (link = '') => {
    const inviteCode = parameterIn(link, 'invite');
    if (!inviteCode) return;
    await host.ask(safe(BringBackFriendServer.accept), { inviteCode });
    resetStates(host); // who was an inviter may have come back now
  };
  host.on(host.get(IDeepLinks), follow);
  await follow(host.get(IDevice).link);
}

export default feature({
  always: [
    followInvitation,
    answer(BringBackFriend, { open: openFacade }),
    action('OPEN_BRING_BACK_FRIEND', openFacade),
    fill(BringBackFriendOutlet, inboxItem),
    fill(InviteeProgressOutlet, inviteeProgress),
    infoPages('bring_back_friend_info_pages', (host) => [
      rulesPage(
        { icon: 'bring_back_friend_facade/letter', text: words(host, 'bringBack_rule_invite') },
        { icon: 'bring_back_friend_facade/spins', text: words(host, 'bringBack_rule_play') },
        { icon: 'ui/gift', text: words(host, 'bringBack_rule_both') },
      ),
    ]),
    infoPages('bring_back_friend_returned_pages', (host) => [
      rulesPage(
        { icon: 'bring_back_friend_facade/spins', text: words(host, 'bringBack_rule_returned') },
        { icon: 'ui/gift', text: words(host, 'bringBack_rule_both') },
      ),
    ]),
  ],
});
