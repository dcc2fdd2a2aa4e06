import { featureModule } from '../../../framework/feature.ts';
import { ClientType } from '../../../net/client-types.ts';
import { IGameSession } from '../../../net/session.ts';

export const guestModeReminder = featureModule({
  name: 'GuestModeReminderModule',
  flags: [],
  when: (session) => session.get(IGameSession).clientType === ClientType.WEB_GUEST,
  load: () => import('./index.ts'),
});
