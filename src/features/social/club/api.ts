import type { showingBehaviors } from '../../../framework/popups/showing.ts';
import { event, request, topic } from '../../../runtime/bus.ts';

export interface ClubV2StatusResponse {
  /** Milliseconds since the start of the year 1. */
  readonly expirationTs: number;
  readonly inClub: boolean;
  /** The arena has something new to show. */
  readonly redDotIndication: boolean;
}

export const Club = topic('GB.Club', {
  /** Shows what the membership has brought with a new level or a bonus, where the player is, and answers when that is over. */
  showBenefit: request<{ benefit: 'level_up' | 'time_bonus'; showingBehavior: keyof typeof showingBehaviors }>('ClubBenefitRequest'),
  status: request<void, ClubV2StatusResponse | undefined>('GetClubV2Status'),
  openInfoPages: request('OpenClubV2InfoPages'),
  openArena: event('OpenClubV2Arena'),
});
