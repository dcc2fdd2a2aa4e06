import { outlet } from '../../../framework/screen/outlets.ts';
import { event, request, topic } from '../../../runtime/bus.ts';
import type { TransactionSourceType } from '../../../runtime/server/kinds.ts';

/** A rabbit hops by dice into the middle of a galaxy; rockets shorten the way, and worms lengthen it. */
export const SnakesAndLadders = topic('GB.SnakesAndLadders', {
  openOffer: event<{ transactionSourceType: TransactionSourceType; showImmediately: boolean }>('OpenSnakesOffer'),
  /** Answers when the arena has closed. */
  openArena: request('OpenSnakesV2Arena'),
});

/** Places in other screens that show the game: with its board's prize, or as a line that opens it. */
export const SnakesOutlet = outlet('SnakesV2');
export const SnakesMinimizedOutlet = outlet('minimized:SnakesV2');
