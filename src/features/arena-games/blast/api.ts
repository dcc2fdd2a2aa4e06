import { request, topic } from '../../../runtime/bus.ts';

/** A penguin blasts a glacier, with bombs from the player's spins. */
export const Blast = topic('GB.Blast', {
  /** Answers when the arena has closed. One that stands in the expanded canvas of a machine is closed by that canvas. */
  openArena: request<void | { readonly isInCanvas: boolean }>('OpenBlastArena'),
});
