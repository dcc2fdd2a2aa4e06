import { featureModule } from '../../../framework/feature.ts';
import { IDevice } from '../../../net/device.ts';

export const alarmsPermission = featureModule({
  name: 'AlarmsPermissionModule',
  flags: ['alarmsPermissionNotificationPopup'],
  when: (session) => session.get(IDevice).platform === 'android', // no other system has this permission
  load: () => import('./index.ts'),
});
