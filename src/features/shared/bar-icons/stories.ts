/*
 * Shows the bar icons in the lobby and at a machine, for a player with the profile switched on.
 * Icons are there only while their features answer, so the story answers for loyalty and profile
 * itself where nobody else does.
 */
import { Loyalty } from '../../../offers/loyalty/api.ts';
import { answer, isServed } from '../../../runtime/bus.ts';
import { type Host, Session } from '../../../runtime/host.ts';
import { segments } from '../../../runtime/server/flags.ts';
import { switchFor } from '../../../stand-in/flags.ts';
import { stories } from '../../../stand-in/story.ts';
import { PlayerProfile } from '../../social/player-profile/api.ts';

/** Answers for the features that are not there. */
function withAllFeatures(session: Host): void {
  // Checks `openPage` first, so that a feature that runs keeps its own answers.
  if (!isServed(session, Loyalty.openPage)) answer(Loyalty, { openPage() {}, rewardsIcon: () => ({ badge: 1 }) })(session);
  if (!isServed(session, PlayerProfile.openPage)) answer(PlayerProfile, { openPage() {}, getAvatar: () => '' })(session);
}

export default stories(
  {
    given: (player) => switchFor(player, { [segments.PLAYER_PROFILE]: true }),
    opens: (host) => withAllFeatures(host.get(Session)),
    sees: 'profileBtn',
    isInRoom: true,
  },
  { lobby: { sees: 'iconNew', isInRoom: true }, machine: { machine: 585 } },
);
