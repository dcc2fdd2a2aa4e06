import { request, topic } from '../../../runtime/bus.ts';
import type { TransactionSourceType } from '../../../runtime/server/kinds.ts';

/** A mole opens the doors of a night train, with tickets from the player's spins. */
export const DoorsGame = topic('GB.DoorsGame', {
  /** Answers when the train has gone from the screen. */
  openArena: request<{ activationSource: string }>('OpenDoorsArena'),
  openOffer: request<{ transactionSourceType: TransactionSourceType; showImmediately: boolean }>('OpenDoorsOffer'),
});
