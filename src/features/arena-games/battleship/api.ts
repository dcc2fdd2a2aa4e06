import { request, topic } from '../../../runtime/bus.ts';

/** Boats hide under the leaves of a pond, and the player throws stones from their spins. */
export const Tumblefold = topic('GB.Tumblefold', {
  /** Answers when the arena has closed. */
  openArena: request('OpenTumblefoldArena'),
});
