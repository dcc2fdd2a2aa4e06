import type { Host } from '../../../runtime/host.ts';
import { buy } from '../../../store/api.ts';
import { getPaymentPageByType, type PageOption, type PaymentPage } from '../../../store/pages/api.ts';
import { isEmpty, type RollerWinsInfo } from './model.ts';

/** `UNKNOWN`: nothing was bought. `REWARD_NOT_RECEIVED`: it is paid, and the throw comes as soon as the store has told the server. */
export type RollerWinsPurchaseResult = 'UNKNOWN' | 'SUCCESS' | 'REWARD_NOT_RECEIVED';
export const isBought = (result: RollerWinsPurchaseResult): boolean => result !== 'UNKNOWN';

/** What the server sells for the challenge: mostly nothing until its board is full. */
export const getPaymentPage = async (host: Host, info: RollerWinsInfo): Promise<PaymentPage | undefined> =>
  isEmpty(info) ? undefined : getPaymentPageByType(host, 'ROLLER_WINS_GAME', true);

export async function buyThrow(host: Host, option: PageOption): Promise<RollerWinsPurchaseResult> {
  const { outcome } = await buy(host, option, { source: 'ROLLER_WINS_GAME', popups: 'NO_SUCCESS_POPUP' });
  return outcome === 'delivered' ? 'SUCCESS' : outcome === 'pending' ? 'REWARD_NOT_RECEIVED' : 'UNKNOWN';
}
