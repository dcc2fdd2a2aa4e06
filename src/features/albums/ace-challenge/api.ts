import { request, topic } from '../../../runtime/bus.ts';

export interface AceChallengeState {
  readonly aceCardsTotalAmount: number;
  readonly aceCardsCurrentAmount: number;
  /** One for each milestone, in rising order: so many aces bring free spins and coins. */
  readonly rewards: readonly { readonly spins: number; readonly cards: number; readonly rewardCoins: number }[];
  /** From 1: the milestone that the player is on the way to, or the last one. */
  readonly aceChallengeCurrentMilestone: number;
}

/** Aces of the newer albums are worth more together. */
export const AceChallenge = topic('GB.AceChallenge', {
  getState: request<{ albumId: number }, AceChallengeState | undefined>('GetAceChallengeState', undefined),
  /** Shows how far the player is. With `newAces` only if there is a milestone that they have not celebrated. */
  show: request<{ albumId: number; newAces?: number }>('ShowAceChallenge'),
});
