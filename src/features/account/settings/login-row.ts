import type { SceneNode } from '../../../engine/nodes/node.ts';
import { build, button, label, picture, sceneView, states } from '../../../framework/views/view.ts';
import { IDevice } from '../../../net/device.ts';
import { IGameSession } from '../../../net/session.ts';
import { isServed } from '../../../runtime/bus.ts';
import type { Host } from '../../../runtime/host.ts';
import { shared } from '../../../runtime/turns.ts';
import { words } from '../../../runtime/words.ts';
import { PlayerProfile } from '../../social/player-profile/api.ts';
import { Account, connectablePlatforms } from '../account/api.ts';
import { logOut } from '../log-out/api.ts';

const LoginItem = sceneView('Popups/CommonPopups/sceneContainerLoginItem.object', {
  mode: states('modeElement', 'ShowLogin', 'ShowLogout'),
  avatar: picture('avatar'),
  name: label('nameTxt'),
  status: label('statusTxt'),
  guest: label('guestTxt'),
  connect: states('statesConnectBtn', 'Fb', 'FbPlusApple', 'Platform', 'None'),
  facebook: button('facebookConnectBtn'),
  apple: button('appleConnectBtn'),
  platform: button('platformLoginBtn'),
  signOut: button('signOutBtn'),
});

/** Who plays, and the way in or out. */
export async function loginRow(host: Host, into: SceneNode): Promise<void> {
  const view = await build(host, LoginItem, into);
  const { loginMode, profile } = host.get(IGameSession);
  const { socialPlatform } = loginMode;
  if (isServed(host, PlayerProfile.getAvatar)) host.start(async (me) => void (view.avatar.picture = await me.ask(PlayerProfile.getAvatar)));

  if (!['NOT_CHOSEN_YET', 'STANDALONE', 'GUEST'].includes(socialPlatform)) {
    view.mode.state = 'ShowLogout';
    view.name.text = (socialPlatform !== 'HUBSIGN' && (profile ?? host.get(IDevice).credentials)?.name) || ' ';
    view.status.text = words(host, 'settings_connected', words(host, `account_platform_${socialPlatform}`));
    const leave = shared(host, logOut);
    return void host.on(view.signOut.tapped, () => leave()); // an app may not hear it the first time
  }
  const platforms = connectablePlatforms(host);
  view.mode.state = 'ShowLogin';
  view.guest.text = words(host, platforms.length > 0 ? 'settings_guest_note' : 'settings_guest_here');
  if (platforms.length === 0) return void (view.connect.state = 'None');
  view.connect.state = !platforms.includes('FACEBOOK') ? 'Platform' : platforms.includes('APPLE_SIGN_IN') ? 'FbPlusApple' : 'Fb';
  host.on(view.facebook.tapped, () => host.ask(Account.connect, { platform: 'FACEBOOK' }));
  host.on(view.apple.tapped, () => host.ask(Account.connect, { platform: 'APPLE_SIGN_IN' }));
  host.on(view.platform.tapped, () => host.ask(Account.open));
}
