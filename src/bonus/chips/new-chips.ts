import { perSession } from '../../runtime/host.ts';
import { ChipsCollected, type ChipsState, noChips } from './server.ts';

/**
 * Chips that have come to a machine since the player last saw them there: read `getNewChips`, then `syncData`.
 * Machine and tables share it, so what one of them has shown is old for all.
 */
class NewChips {
  readonly #latest = new Map<number, ChipsState>();
  readonly #unseen = new Set<number>();

  add(machine: number, chips: ChipsState): void {
    this.#latest.set(machine, { ...chips, averageBet: chips.averageBet || this.getNewChips(machine).averageBet });
    this.#unseen.add(machine);
  }
  hasNewData(machine: number): boolean {
    return this.#unseen.has(machine);
  }
  getNewChips(machine: number): ChipsState {
    return this.#latest.get(machine) ?? noChips;
  }
  syncData(machine: number): void {
    this.#unseen.delete(machine);
  }
  /** The machine's own state knows it better than the message that brought the chips. */
  setAverageBet(machine: number, averageBet: number): void {
    this.#latest.set(machine, { ...this.getNewChips(machine), averageBet });
  }
}

export const newChips = perSession((session) => {
  const chips = new NewChips();
  session.on(ChipsCollected, ({ machineId, ...state }) => chips.add(machineId, state));
  return chips;
});
