/** A chase of a few days: steps that the player collects lead from prize to prize. */

import { request, topic } from '../../../runtime/bus.ts';
import type { UserBonus } from '../../../store/user-bonuses/api.ts';

export interface ChaseInfo {
  readonly chaseId: string;
  readonly steps: number;
  /** A moment. */
  readonly endsAt: number;
  readonly hasPass: boolean;
  /** Prizes that wait for the player. */
  readonly uncollected: number;
}

/** While there is no chase, or none for this player, questions are answered with `null`. */
export const XHunt = topic('X_HUNT', {
  /** Answers whether it could open. */
  open: request<{ readonly source: string }, boolean>('OpenXHunt', false),
  info: request<{ readonly chaseId?: string }, ChaseInfo | null>('GetXHuntInfo', null),
  /** What earlier chases have brought and nobody has collected; of one of them, if it is named. */
  expiredBonuses: request<{ readonly chaseId?: string }, readonly UserBonus[] | null>('GetXHuntExpiredBonuses', null),
  /** Whether offers for the pass make no sense: it is the player's, or is not for sale. */
  checkHidePayment: request<void, boolean>('CheckHidePayment', true),
});
