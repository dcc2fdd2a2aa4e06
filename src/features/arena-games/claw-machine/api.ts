import { request, topic } from '../../../runtime/bus.ts';

/** A crab's claw takes toys out of a glass case, for shells from the player's spins. */
export const ClawMachine = topic('GB.SkuMachine', {
  /** Forced: it opens by itself, to show the tokens that have just come. Answers when the arena has closed. */
  openArena: request<{ isForced?: boolean }>('OpenSkuMachineArena'),
});
