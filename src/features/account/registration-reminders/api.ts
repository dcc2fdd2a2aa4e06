import { request, topic } from '../../../runtime/bus.ts';

/** The moments at which a guest may be reminded. */
export enum RegistrationReminderTrigger {
  BACK_TO_LOBBY_FROM_MACHINE,
  FIVE_IN_ROW,
  SHARE_GIFT,
  PROMOTION_SHARING,
  GLIM_CARDS,
  MYSTERY_GIFT,
  MEGA_BONUS,
  LOTTO_BONUS,
}

export const RegistrationReminders = topic('REGISTRATION_REMINDERS', {
  /** Asks a player without an account to connect one, unless they were asked a short time ago. Answers whether it did. */
  show: request<{ trigger: RegistrationReminderTrigger }, boolean>('ShowRegistrationReminder', false),
});
