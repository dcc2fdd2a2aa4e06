import { request, topic } from '../../../runtime/bus.ts';
import type { TransactionSourceType } from '../../../runtime/server/kinds.ts';

/** A house by the sea that the player furnishes, piece by piece, with keys from the machines. */
export const Scapes = topic('GB.Scapes', {
  /** Answers when the player has left the house again; false when it could not be opened. */
  openArena: request<{ readonly openSource: string }, boolean>('OpenScapesArena', false),
  /** Sells keys: now, or as soon as nothing else has the player's eyes. */
  showOffer: request<{ readonly transactionSourceType: TransactionSourceType; readonly showImmediately: boolean }>('ShowScapesOffer'),
});
