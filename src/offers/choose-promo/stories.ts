/*
 * Sets up two stories of the vote for a regular customer, one in which a choice is tapped and one
 * that goes on to the thanks.
 */
import { inboxOf } from '../../features/shared/in-app-messages/stand-in.ts';
import { switchFor } from '../../stand-in/flags.ts';
import type { Player } from '../../stand-in/player.ts';
import { stories } from '../../stand-in/story.ts';
import { ChoosePromo } from './api.ts';

/** Knows the game, and is left alone by offers meanwhile. */
function goodCustomer(player: Player): void {
  inboxOf(player).logins = 3;
  switchFor(player, { RevealYourDeal: false, BuildYourOffer: false });
}

/**
 * The mascot's button leads to the thanks with one tap, whereas a vote of one's own takes two
 * choices.
 */
export default stories(
  {
    given: goodCustomer,
    opens: (host) => host.ask(ChoosePromo.open, { message: undefined }),
    sees: 'choiceBtn',
  },
  { poll: { taps: ['choiceBtn'] }, thanks: { taps: ['mascotBtn'], sees: 'doneBtn', closes: ['doneBtn'] } },
);
