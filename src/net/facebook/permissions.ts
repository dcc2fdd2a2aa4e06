import type { Host } from '../../runtime/host.ts';
import { must, or, text } from '../../runtime/record.ts';
import { logEvent } from '../../runtime/server.ts';

const names = { PUBLIC_PROFILE: 'public_profile', EMAIL: 'email', USER_FRIENDS: 'user_friends' } as const;
/** What the player can let the game know. */
export type Permission = keyof typeof names;

/** As the network writes it. */
export const PermissionGrant = { permission: must(text), status: or(text, 'granted') };
export interface PermissionGrant {
  readonly permission: string;
  readonly status: string;
}

export const fromPermissions = (permission: Permission): PermissionGrant => ({ permission: names[permission], status: 'granted' });
/** Nothing for one that the game does not use. */
export const toPermissions = ({ permission }: PermissionGrant): Permission | undefined =>
  (Object.keys(names) as Permission[]).find((name) => names[name] === permission);
export const isGranted = ({ status }: PermissionGrant): boolean => status.toLowerCase() === 'granted';

/** Tells how the player meets the network's question. The last field has never had a meaning. */
export const tellPermissionRequest = (
  host: Host,
  event: 'PERMISSION_REQUEST_SHOW' | 'PERMISSION_REQUEST_APPROVE' | 'PERMISSION_REQUEST_DECLINE',
  permission: Permission,
  source: string | null = null,
): void => logEvent(host, event, { permission: names[permission], source: source ?? 'unknown', additional_data: '' });
