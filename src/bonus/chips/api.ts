/** What the server keeps for the player by machine: casino chips, and values that features store under a name. */

import { request, topic } from '../../runtime/bus.ts';
import type { ChipsState } from './server.ts';

export { newChips } from './new-chips.ts';
export { ChipsCollected, ChipsServer, type ChipsState, noChips } from './server.ts';

export const totalNumberOfChips = ({ chipsAmount, additionalChips }: ChipsState): number => chipsAmount + additionalChips;

export const Chips = topic('GB.Chips', {
  /** The number under a name, such as the prize pool of a game that a whole room plays. Nothing when it can't be read. */
  getStateAmount: request<{ readonly machineId: number; readonly stateKey: string }, { readonly amount: number } | undefined>(
    'GetChipsStateAmount',
  ),
});
