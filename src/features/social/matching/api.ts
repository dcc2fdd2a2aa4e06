/** Finds somebody to play with, for every feature that is played in pairs. */

import { request, topic } from '../../../runtime/bus.ts';
import { type Host, perSession } from '../../../runtime/host.ts';
import { OwnedList } from '../../../runtime/observable.ts';
import { text } from '../../../runtime/record.ts';
import { message } from '../../../runtime/server.ts';
import { MatchingInvitation } from './model.ts';

export interface MatchingRequest {
  /** Invitations belong to one feature: a partner for one is none for the others. */
  readonly featureName: string;
  /** The tutorial that shows newcomers round the screen. */
  readonly tutorialType?: string;
  /** Offers to play with everybody at once. */
  readonly showMatchAll?: boolean;
}

export const MatchingSystem = topic('GB.MatchingSystem', {
  /** Lets the player invite others, and answer their invitations. `invitationAccepted`: they have a new partner. */
  open: request<MatchingRequest, { readonly invitationAccepted: boolean }>('OPEN_MATCHING_SYSTEM', { invitationAccepted: false }),
});

export type InvitationNews = 'Received' | 'Approved';
/** Where features answer invitations of their own. The others only have the list of people. */
export const invitationScreens = perSession(
  () => new OwnedList<{ readonly featureName: string; readonly open: (host: Host, news: InvitationNews) => Promise<unknown> }>(),
);

const Told = { ...MatchingInvitation, featureName: text };
/** Somebody would like to play with the player. */
export const InvitationReceived = message('players_matching.invitation_received', Told);
/** Somebody has accepted the player's invitation. */
export const InvitationAccepted = message('players_matching.invitation_accepted', Told);
