import { anything, byKey, int, list, maybe, must, num, type Of, text } from '../../runtime/record.ts';
import { get, message, server } from '../../runtime/server.ts';

/** What the player has collected at one machine, for the tables on which chips are bets. */
const ChipsState = {
  chipsAmount: num,
  /** Granted on top; a table adds them before the player's eyes. */
  additionalChips: num,
  /** A chip is worth this, times the multiplier of the game that takes it. */
  averageBet: num,
  averageTotalBet: num,
  jackpot: num,
};
export type ChipsState = Readonly<Of<typeof ChipsState>>;
export const noChips: ChipsState = { chipsAmount: 0, additionalChips: 0, averageBet: 0, averageTotalBet: 0, jackpot: 0 };

export const ChipsServer = server('stage_data:chips_service_path', {
  /** Nothing when the machine has no chips. */
  getState: get('chips/state', { machineId: must(int) }, maybe(ChipsState)),
  /**
   * Values that the server keeps under a name, for one machine or for all: numbers or their texts, and records of texts.
   * Read them with `num`, `int` or `reader`. Nothing, or no `data`, when it has none of them.
   */
  getRawDataByNativeName: get('chips/raw', { names: list(text), machineId: maybe(int) }, maybe({ data: maybe(byKey(anything)) })),
});

/** The player has got chips. */
export const ChipsCollected = message('chips.collecting.update.chips', { machineId: must(int), ...ChipsState });
