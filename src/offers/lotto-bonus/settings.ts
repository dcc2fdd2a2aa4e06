import { hasFlag } from '../../framework/feature.ts';
import type { Host } from '../../runtime/host.ts';
import { flag, or } from '../../runtime/record.ts';
import { gameSettings } from '../../runtime/server/game-settings.ts';
import type { PaymentPageType, TransactionSourceType } from '../../runtime/server/kinds.ts';
import { innerCircleAvailableSettings } from '../../store/inner-circle/api.ts';

const LottoSettings = gameSettings('LOTTO_BONUS', {
  isSkipAnimationEnabled: flag,
  /** Promotions come with the balls instead of from the promotion service. */
  isPromotionFromTimeBonusService: or(flag, true),
  /** The deluxe draw is offered after the free one. */
  isLottoPremiumEnabled: flag,
});

export const activePaymentPageType = 'LOTTO_BONUS_DELUXE' satisfies PaymentPageType;
export const areYouSureTransactionSourceType = 'LOTTO_BONUS_DELUXE_ARE_YOU_SURE' satisfies TransactionSourceType;

export async function lottoBonusSettings(host: Host) {
  const set = await host.ask(LottoSettings);
  return {
    isSkipAnimationEnabled: false,
    isPromotionFromTimeBonusService: true,
    isLottoPremiumEnabled: false,
    ...set,
    isClubV2Enabled: hasFlag(host, 'ClubV2'),
    isInnerCircleIndicationActive: host.get(innerCircleAvailableSettings).segmentTurnedOn,
  };
}
export type LottoBonusSettings = Awaited<ReturnType<typeof lottoBonusSettings>>;
