/** Games that the bonus service gives the player by itself, outside the machines. */

import { request, topic } from '../../runtime/bus.ts';

export const ExternalMinigame = topic('ExternalMinigame', {
  /** Plays one that the player holds. False when it could not be played; then it waits on the server. */
  start: request<{ readonly gameId: string }, boolean>('START_EXTERNAL_MINIGAME', false),
});
