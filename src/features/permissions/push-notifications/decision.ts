import { days } from '../../../runtime/durations.ts';
import { Category, logger } from '../../../runtime/log.ts';
import type { AllowNotificationsSource } from './api.ts';

const log = logger('AllowNotificationsTrigger', Category.FEATURE);

const [FIRST_PHASE_DURATION_DAYS, FIRST_PHASE_INTERVAL_DAYS, SECOND_PHASE_INTERVAL_DAYS] = [14, 3, 14];

/** When the player has first and last closed the second version of the invitation. */
export interface Closes {
  readonly first?: number | undefined;
  readonly nearest?: number | undefined;
}

export interface Situation {
  readonly isPushEnabledForPlayer: boolean;
  readonly isNotificationsEnabled: boolean;
  readonly isSecondVersion: boolean;
  readonly isFirstLogin: boolean;
  readonly isOnBoardingTutorialAvailable: boolean;
  /** Of completed invitations. */
  readonly checkCount: number;
  readonly lastCheck: number;
  /** Milliseconds, by the number of completed invitations. */
  readonly reaskIn: readonly number[];
  readonly cooldownAfter: number;
  /** Nothing where the device can't keep them. */
  readonly closes: Closes | undefined;
}

function isPushNotificationV2CooldownEnded(closes: Closes | undefined, now: number): boolean {
  if (!closes) return false;
  const { first, nearest } = closes;
  if (first === undefined) return true;
  const date = (time?: number) => (time === undefined ? '' : new Date(time).toISOString());
  log.info(
    `CommonPushNotificationV2 timing(utc):  First close: ${date(first)}| Nearest close: ${date(nearest)}| Checking date: ${date(now)}`,
  );
  if (first > now) return false;
  const daysSince = (time: number) => Math.floor((now - time) / days(1));
  if (daysSince(first) < FIRST_PHASE_DURATION_DAYS) return daysSince(nearest ?? first) >= FIRST_PHASE_INTERVAL_DAYS;
  return nearest === undefined || daysSince(nearest) >= SECOND_PHASE_INTERVAL_DAYS;
}

/** Nothing where the source does not decide. */
function bySource(source: AllowNotificationsSource, situation: Situation, now: number): boolean | undefined {
  log.info(`Segment for GameFeatureString.commonPushNotificationV2 is ${situation.isSecondVersion}`);
  if (situation.isSecondVersion) return source === 'UNIVERSAL_POPUP' && isPushNotificationV2CooldownEnded(situation.closes, now);
  if (source === 'ON_BOARDING_TUTORIAL') return true;
  if (source === 'UNIVERSAL_POPUP') return false;
  return (source === 'LOGIN' ? situation.isFirstLogin : situation.isOnBoardingTutorialAvailable) ? false : undefined;
}

function hasRested({ checkCount, cooldownAfter, reaskIn, lastCheck }: Situation, now: number): boolean {
  if (checkCount < cooldownAfter) return now - lastCheck >= (reaskIn[checkCount] ?? reaskIn.at(-1) ?? 0);
  log.info('Feature is in permanent cooldown');
  return false;
}

export const shouldBeProcessed = (source: AllowNotificationsSource, situation: Situation, now: number): boolean =>
  situation.isPushEnabledForPlayer && !situation.isNotificationsEnabled && (bySource(source, situation, now) ?? hasRested(situation, now));
