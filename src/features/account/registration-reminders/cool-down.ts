import { days, minutes } from '../../../runtime/durations.ts';

interface RegistrationReminderSettings {
  /** Minutes between two reminders. */
  readonly coolDown: number;
  /** The same while the player is new, which they are for so many days. */
  readonly theNewUserCoolDown: number;
  readonly theNewUserUpToDays: number;
}

export function itIsTime(settings: RegistrationReminderSettings, start: number, lastReminder: number | undefined, now: number): boolean {
  if (lastReminder === undefined) return true;
  const isNew = (now - start) / days(1) <= settings.theNewUserUpToDays;
  return (now - lastReminder) / minutes(1) >= (isNew ? settings.theNewUserCoolDown : settings.coolDown);
}
