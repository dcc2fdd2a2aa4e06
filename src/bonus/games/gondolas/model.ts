import { int, list, maybe, num, reader } from '../../../runtime/record.ts';

const ChoiceItem = {
  itemId: int,
  /** At most ten. */
  numberOfWheels: int,
  multiplier: num,
  /** 1: what it brings is seen only after it was chosen. */
  groupId: int,
};
const WheelItem = { sector: int, multiplier: num };

/** The info of a game, in its preview and in each answer. */
export const readGondolas = reader({
  averageBet: num,
  choiceItems: list(ChoiceItem),
  /** What the multiplier of the mystery runs through. */
  wheelMultipliers: list(num),
  /** The prizes of every wheel, clockwise from the top. */
  sectors: list(num),
  /** The wheel that is played, from 1 on; 0 before the choice. */
  roundId: int,
  spinsLeft: int,
  restoredBaseMultiplier: num,
  /** Of all wheels so far. */
  multiplierSum: num,
  choiceItemDto: maybe(ChoiceItem),
  wheelItemDto: maybe(WheelItem),
  totalWin: num,
});
export type Gondolas = ReturnType<typeof readGondolas>;
