import { request, topic } from '../../../runtime/bus.ts';
import type { TransactionSourceType } from '../../../runtime/server/kinds.ts';

export const DoorsGame = topic('GB.DoorsGame', {
  openArena: request<{ activationSource: string }>('OpenDoorsArena'),
  openOffer: request<{ transactionSourceType: TransactionSourceType; showImmediately: boolean }>('OpenDoorsOffer'),
});
