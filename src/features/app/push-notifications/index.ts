import { feature } from '../../../framework/feature.ts';
import { BonusPanel } from '../../../lobby/bottom-bar/api.ts';
import { answer } from '../../../runtime/bus.ts';
import type { Host } from '../../../runtime/host.ts';
import { wallet } from '../../../runtime/wallet.ts';
import { collectCouponPromoCode } from '../../../store/requests/api.ts';
import { AllowNotifications, INotificationsScheduler, IPushService } from './api.ts';
import { askPermission, checkTrigger } from './trigger.ts';

function pushWithCoupon(host: Host): void {
  host.on(host.get(IPushService).couponReceived, async (token) => {
    try {
      await collectCouponPromoCode(host, token);
    } finally {
      await host.get(wallet).updateScores(); // the answer may have got lost after the coins were paid
    }
  });
}

function remindOfBonus(host: Host): void {
  host.on(BonusPanel.hourlyBonusState, ({ bonusType, readyAt }) =>
    host.get(INotificationsScheduler).scheduleBonusNotification(bonusType, readyAt),
  );
}

export default feature({
  always: [
    answer(AllowNotifications, { checkTrigger, askPermission }),
    pushWithCoupon,
    remindOfBonus,
    (host) => checkTrigger(host, { source: 'LOGIN' }),
  ],
  lobby: [(host) => host.get(IPushService).setupUserData()],
});
