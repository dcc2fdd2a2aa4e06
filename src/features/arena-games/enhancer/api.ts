import { event, request, topic } from '../../../runtime/bus.ts';
import type { Sku } from '../../../store/rewards/api.ts';

/** What others may know of the dragon's chests. */
export interface EnhancedChest {
  /** The grade of the chest that was opened last; 0 before the first one. */
  readonly grade: number;
  /** What was in it. */
  readonly rewards: readonly Sku[];
  /** When the next free one can be opened. */
  readonly freeFrom: number;
}

/** How many chests the player has opened during the visit. */
export interface EnhancerVisit {
  readonly openedChests: number;
}

/** A dragon makes chests better with its fire, and the player opens them: one a day is free. */
export const EnhancerMiniGame = topic('GB.EnhancerMiniGame', {
  open: request<void, EnhancerVisit>('OpenEnhancerMiniGame', { openedChests: 0 }),
  /** The same, and the free chest opens at once if there is one. */
  openWithParams: request<{ readonly opensFreeChest: boolean }, EnhancerVisit>('OpenEnhancerMiniGameWithParams', { openedChests: 0 }),
  /** A chest was opened, or another one can be. */
  stateChanged: event<EnhancedChest>('EnhancerMiniGameStateChanged'),
});
