/** Small pieces of configuration that several features read. */

import { hasFlag } from '../../framework/feature.ts';
import { Screen } from '../../framework/screen/screen.ts';
import { type Host, perSession, type Question } from '../../runtime/host.ts';
import { flag, int, list, text } from '../../runtime/record.ts';
import { config, savedOnDevice } from '../../runtime/settings.ts';

const Coupons = config({ 'coupons:system_to_user': list(int), COUPONS_TOKEN_TYPE_TEMPLATE: text });
export const CouponNotes = savedOnDevice({ lastCollectedCouponToken: text });

/** As they were when somebody first asked. */
export const couponsSettings = perSession((session) => ({
  lastCollectedCouponToken: session.get(CouponNotes).lastCollectedCouponToken,
  systemToUserCouponTypes: session.get(Coupons)['coupons:system_to_user'],
  tokenTypeTemplate: session.get(Coupons).COUPONS_TOKEN_TYPE_TEMPLATE,
}));

const PowerReminder = config({ SHOW_3HR_POWER_REMINDER_SHOW_TOOLTIP_AFTER_ANIM: flag });

export const powerReminderTooltipSettings = perSession((session) => ({
  isImproveEnabled: hasFlag(session, 'show3HRPowerReminderTooltip'),
  showTooltipAfterAnim: session.get(PowerReminder).SHOW_3HR_POWER_REMINDER_SHOW_TOOLTIP_AFTER_ANIM,
}));

/** For phones: shows a popup lying, however the phone is held. True only if it has closed with true. */
export const showInLandscape = async <D>(host: Host, popup: Question<D, unknown>, data: D): Promise<boolean> =>
  (await host.run((me) => (me.get(Screen).lie(me), popup.show(me, data)))) === true;
