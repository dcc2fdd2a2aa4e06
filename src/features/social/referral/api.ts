/*
 * Declares the request to share an invitation link, carrying the user action that led to it.
 */
import type { UserAction } from '../../../framework/user-actions.ts';
import { request, topic } from '../../../runtime/bus.ts';

export const Referral = topic('FTUE_REFERRAL_REWARD', {
  shareInvitationLink: request<{ message: UserAction }>('ShareReferralInvitationLink'),
});
