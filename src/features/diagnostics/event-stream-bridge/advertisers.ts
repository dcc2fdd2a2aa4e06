/** Advertisers want to know which of their players stay, and which pay. */

import { Lobby } from '../../../lobby/api.ts';
import { ILauncher } from '../../../net/launcher.ts';
import { clock } from '../../../runtime/clock.ts';
import { days, hours } from '../../../runtime/durations.ts';
import type { Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { flag, int, type Of } from '../../../runtime/record.ts';
import { config, saved } from '../../../runtime/settings.ts';

const log = logger('AdWordsMobile', Category.THIRD_PARTY);

const EXPIRATION_TIME_MS = hours(36);
const MAX_COUNT_IN_A_ROW = 3;

const Streak = { count: int, timestamp: int };
type Streak = Of<typeof Streak>;
const Notes = saved({ DailyBonusAnalytics: Streak });

const dayOf = (time: number) => Math.floor(time / days(1));

/** The days in a row on which the player has fetched a bonus, when they fetch one now. */
function streakAfter(streak: Streak, now: number): Streak {
  if (dayOf(now) === dayOf(streak.timestamp)) return streak;
  return { count: now - streak.timestamp > EXPIRATION_TIME_MS ? 1 : streak.count + 1, timestamp: now };
}

export const countStreak = (host: Host) =>
  host.on(Lobby.bonusCollected, () => {
    const notes = host.get(Notes);
    const before = notes.DailyBonusAnalytics;
    const { count } = (notes.DailyBonusAnalytics = streakAfter(before, clock.now()));
    if (count === MAX_COUNT_IN_A_ROW && before.count < count) host.get(ILauncher).logEvent('Collect_daily_bonus_3d_inarow', {});
  });

const Conversions = config({ 'ad_words:is_tracking_enabled': flag });

export function trackPayment(host: Host, { amount }: { readonly amount: number }): void {
  if (!host.get(Conversions)['ad_words:is_tracking_enabled']) return;
  const value = amount.toFixed(2);
  log.info(`Tracking GoogleAdWords converstion [id: , label: , value: ${value}]`);
  try {
    host.get(ILauncher).reportConversion(value, true);
  } catch (error) {
    log.error('Tracking GoogleAdwords conversion is failed', error);
  }
}
