import type { UserAction } from '../../framework/user-actions.ts';
import { event, request, topic } from '../../runtime/bus.ts';

export type ChoosePromoResult = 'CLOSED' | 'WAS_NOT_SHOWN';

/** The players vote for the promotions that they want. */
export const ChoosePromo = topic('GB.ChoosePromo', {
  open: request<{ message: UserAction | undefined }, ChoosePromoResult>('OpenChoosePromo', 'WAS_NOT_SHOWN'),
  /** Nothing is chosen where the player has left it to the mascot. */
  voted: event<{ pollId: string; choiceIds: readonly string[]; isMascotChoice: boolean }>('ChoosePromoVoted'),
});
