import type { Host } from '../../../runtime/host.ts';
import { MatchingSystem } from '../matching/api.ts';
import { playTogetherName } from './api.ts';
import { invitationsOf, log, storesOf } from './state.ts';

/** Not every server tells what an invitation is for. */
export const isOurs = ({ featureName }: { readonly featureName: string }): boolean => !featureName || featureName === playTogetherName;

/** For places with a red dot: invitations that wait are the first thing that the player sees in the arena. */
export function callForAnswers(host: Host): void {
  const { season, invitations } = storesOf(host);
  season.showMatchingOnStart = invitations.value.hasInvitations;
}

/** Lets the player find partners, and answers whether they have a new one. */
export async function inviteFriends(host: Host): Promise<boolean> {
  const { invitationAccepted } = await host.ask(MatchingSystem.open, {
    featureName: playTogetherName,
    tutorialType: 'matching-system-tutorial',
    showMatchAll: true,
  });
  log.info(`invitation ${invitationAccepted ? 'accepted' : 'rejected'}`);
  const { invitations } = storesOf(host);
  // The server's next arena knows it, too; until then the red dot must not call for what is answered.
  if (invitationAccepted) invitations.value = invitationsOf(invitations.value.invitationsAmount - 1);
  return invitationAccepted;
}
