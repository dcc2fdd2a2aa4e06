import { request, topic } from '../../../runtime/bus.ts';

/** A beaver lights up a dark city, house by house. What each district makes, the player collects. */
export const GlimCity = topic('GB.GlimCity', {
  /** Answers when the player has left the city again; false when it could not be opened. */
  openArena: request<void, boolean>('OpenCityArenaRequest', false),
});
