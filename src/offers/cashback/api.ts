/** Coins that come back: a share of what the player loses or wins, for all of them or for a while after a purchase. */

import { event, request, topic } from '../../runtime/bus.ts';
import type { CashbackInfo, CashbackType } from './status.ts';
import { emptyCashback } from './status.ts';

export { getCashbackStatus } from './service.ts';
export type { CashbackInfo, CashbackType } from './status.ts';

export const Cashback = topic('GB.Cashback', {
  isAvailable: request<{ gameId: number }, { isAvailable: boolean }>('IsCashbackAvailable', { isAvailable: false }),
  byType: request<{ type: CashbackType }, CashbackInfo>('GetCashbackByType', emptyCashback),
  statusChanged: event<CashbackInfo>('CashbackStatusChanged'),
});
