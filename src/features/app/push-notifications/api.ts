import { request, topic } from '../../../runtime/bus.ts';

export type AllowNotificationsSource = 'LOGIN' | 'ON_BOARDING_TUTORIAL' | 'UNIVERSAL_POPUP' | 'MEGA_BONUS' | 'LOTTO_BONUS';

export const AllowNotifications = topic('GB.AllowNotifications', {
  /** Invites the player to allow notifications, if now is the moment. With `isAccepted` they have said yes already. */
  checkTrigger: request<{ source: AllowNotificationsSource; isAccepted?: boolean }>('CheckAllowNotificationsTrigger'),
});
