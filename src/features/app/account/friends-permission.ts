import { tellPermissionRequest } from '../../../net/facebook/permissions.ts';
import { IGameSession } from '../../../net/session.ts';
import type { Host } from '../../../runtime/host.ts';
import { flag } from '../../../runtime/record.ts';
import { saved } from '../../../runtime/settings.ts';

const Permissions = saved({ 'SocialNetwork.HasFriendsPermission': flag });

export const hasFriendsPermission = (host: Host): boolean =>
  host.get(IGameSession).loginMode.requiresPermissions && host.get(Permissions)['SocialNetwork.HasFriendsPermission'];

export async function acquireFriendsPermission(host: Host): Promise<boolean> {
  if (hasFriendsPermission(host)) return true;
  const asked = host.get(IGameSession).loginMode.requiresPermissions && globalThis.window?.acquireFacebookPermissions?.(['user_friends']);
  if (!asked) return false;
  tellPermissionRequest(host, 'PERMISSION_REQUEST_SHOW', 'USER_FRIENDS');
  const isGranted = await host.wait(asked);
  tellPermissionRequest(host, isGranted ? 'PERMISSION_REQUEST_APPROVE' : 'PERMISSION_REQUEST_DECLINE', 'USER_FRIENDS');
  return (host.get(Permissions)['SocialNetwork.HasFriendsPermission'] = isGranted);
}
