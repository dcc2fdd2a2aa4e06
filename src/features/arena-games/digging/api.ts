import { request, topic } from '../../../runtime/bus.ts';

/** A dog digs up a garden, with biscuits from the player's spins. */
export const DiggingDog = topic('GB.DiggingDog', {
  /** Answers when the arena has closed. */
  openArena: request('OpenDiggingDogArena'),
});
