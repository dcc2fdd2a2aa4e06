/** What the player has set and allowed in the system. */

import { edition } from '../../native/environment.ts';
import { ask, tryToAsk } from '../../native/plugins.ts';
import { tell } from './tell.ts';

export const openSettings = (page: string): Promise<void> => tryToAsk('settings', (plug) => plug.open(page));
export const openNotificationSettings = (): Promise<void> => openSettings('notification_id&path=com.mirabond.glimmerbay');

/** Only Android answers. */
export async function checkPermission(permission: string): Promise<void> {
  if (edition.platform !== 'android') return;
  try {
    const hasPermission = await ask('permissions', (plug) => plug.check(permission));
    if (hasPermission !== undefined) tell('permissionStatus', { permission, hasPermission });
  } catch (error) {
    tell('permissionStatus', { permission, error });
  }
}
