import { event, topic } from '../../../runtime/bus.ts';
import type { TransactionSourceType } from '../../../runtime/server/kinds.ts';

export const SnakesAndLadders = topic('GB.SnakesAndLadders', {
  openOffer: event<{ transactionSourceType: TransactionSourceType; showImmediately: boolean }>('OpenSnakesOffer'),
});
