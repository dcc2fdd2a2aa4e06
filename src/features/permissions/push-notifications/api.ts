import { request, topic } from '../../../runtime/bus.ts';

export { IInboxService, INotificationsScheduler, IPushService, isPhone, NotificationSettings, setNotificationState } from './services.ts';

export type AllowNotificationsSource = 'LOGIN' | 'ON_BOARDING_TUTORIAL' | 'UNIVERSAL_POPUP' | 'MEGA_BONUS' | 'LOTTO_BONUS';

export const AllowNotifications = topic('GB.AllowNotifications', {
  /** Invites the player to allow notifications, if now is the moment. With `isAccepted` they have said yes already. */
  checkTrigger: request<{ source: AllowNotificationsSource; isAccepted?: boolean }>('CheckAllowNotificationsTrigger'),
  /** Leads the player to the system's settings. Answers whether the app may notify them afterwards. */
  askPermission: request<void, { hasPermissions: boolean }>('AskNotificationPermission', { hasPermissions: false }),
});
