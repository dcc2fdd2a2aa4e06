import type { LottoOpenSource } from '../../lobby/bottom-bar/api.ts';
import { gameFeatureDialog } from '../../runtime/analytics/dialogs.ts';
import type { Host } from '../../runtime/host.ts';
import { logEvent } from '../../runtime/server.ts';

type Dialog = 'LOTTO_FREE_RESULTS_SCREEN' | 'LOTTO_PREMIUM_SHUFFLE';
const dialog = (host: Host, type: Dialog) => gameFeatureDialog(host, 'LOTTO_BONUS', type);

export const trackImpressionSuccessEvent = (host: Host, type: Dialog): void => dialog(host, type).impressionSuccess();
export const trackImpressionFailedEvent = (host: Host): void => dialog(host, 'LOTTO_PREMIUM_SHUFFLE').impressionFail();

const tell = (host: Host, name: string, fields: Readonly<Record<string, string>> = {}) => logEvent(host, name, fields);

/** The deluxe draw is for sale on the player's screen. */
export const trackUserBuyEvent = (host: Host): void => tell(host, 'USER_BUY', { source: 'LOTTO_BONUS_DELUXE' });
export const lottoBonusPremiumOpenSourceEvent = (host: Host, source: LottoOpenSource): void =>
  tell(host, 'LOTTO_BONUS_PREMIUM_OPEN_SOURCE', { source });
export const lottoBonusPremiumActionsEvent = (host: Host, action: 'PAYMENT_FLOW_CLOSE_CLICKED', optionId: number): void =>
  tell(host, 'LOTTO_BONUS_PREMIUM_ACTION', { action, option_id: String(optionId) });
export const lottoBonusWelcomeScreenEvent = (host: Host): void => tell(host, 'LottoBonusWelcomeScreenEvent');
