import type { Host } from '../../../runtime/host.ts';
import { MatchingSystem } from '../matching/api.ts';
import { playTogetherName } from './api.ts';
import { invitationsOf, log, storesOf } from './state.ts';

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
