import type { showingBehaviors } from '../../../framework/showing.ts';
import { request, topic } from '../../../runtime/bus.ts';

export const Club = topic('GB.Club', {
  /** Shows what the membership has brought with a new level or a bonus, where the player is, and answers when that is over. */
  showBenefit: request<{ benefit: 'level_up' | 'time_bonus'; showingBehavior: keyof typeof showingBehaviors }>('ClubBenefitRequest'),
});
