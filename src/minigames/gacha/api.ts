import { request, topic } from '../../runtime/bus.ts';

/** Capsules with toys, one game of them at a time. */
export const GachaGame = topic('GB.GachaGame', {
  /** Opens a game that the server holds, as soon as the player is in the lobby. True when they have collected what it brought. */
  play: request<{ readonly gameId: string }, boolean>('PlayGachaGame', false),
});
