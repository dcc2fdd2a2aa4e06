import { request, topic } from '../../../runtime/bus.ts';

/** The support's own page over the game, where players write to it. */
export const SupportPortal = topic('GB.SupportPortal', {
  /** Answers when the player is back in the game. */
  open: request('OpenSupportPortal'),
});
