import { tellPermissionRequest } from '../../../net/facebook/permissions.ts';
import { socialNetwork } from '../../../net/facebook/social-network.ts';
import { IGameSession } from '../../../net/session.ts';
import { type Host, Session } from '../../../runtime/host.ts';
import { flag } from '../../../runtime/record.ts';
import { saved } from '../../../runtime/settings.ts';
import { updateFriendsCache } from '../../social/friends/api.ts';

const Permissions = saved({ 'SocialNetwork.HasFriendsPermission': flag });

export const hasFriendsPermission = (host: Host): boolean =>
  host.get(IGameSession).loginMode.requiresPermissions && host.get(Permissions)['SocialNetwork.HasFriendsPermission'];

/** From time to time the network wants to hear a yes again. */
async function renewDataAccess(host: Host): Promise<boolean> {
  const network = host.get(socialNetwork);
  if (!network?.isDataAccessExpired()) return true;
  host.get(IGameSession).socialSessionExpired.emit();
  return host.wait(
    network.reauthorizeDataAccess().then(
      () => true,
      () => false,
    ),
  );
}

export async function acquireFriendsPermission(host: Host): Promise<boolean> {
  if (hasFriendsPermission(host)) return renewDataAccess(host);
  const asked = host.get(IGameSession).loginMode.requiresPermissions && globalThis.window?.acquireFacebookPermissions?.(['user_friends']);
  if (!asked) return false;
  tellPermissionRequest(host, 'PERMISSION_REQUEST_SHOW', 'USER_FRIENDS');
  const isGranted = await host.wait(asked);
  tellPermissionRequest(host, isGranted ? 'PERMISSION_REQUEST_APPROVE' : 'PERMISSION_REQUEST_DECLINE', 'USER_FRIENDS');
  if (isGranted) {
    host.get(socialNetwork)?.forgetAnswers();
    host.get(Session).start(updateFriendsCache);
  }
  return (host.get(Permissions)['SocialNetwork.HasFriendsPermission'] = isGranted);
}
