import { anything, type Field, flag, int, list, maybe, num, type Of, or, text } from '../../../runtime/record.ts';

/** One round of a contest, such as a week of a league. Its times are ms from the moment of the answer. */
export const ContestRun = {
  runId: text,
  name: text,
  contestType: text,
  tags: list(text),
  durationMs: int,
  timeToStartMs: int,
  timeToFinishMs: int,
  timeLeftToJoinRunMs: int,
  timeLeftToEnterBoardMs: int,
  joined: flag,
  inBoard: flag,
  /** What a player needs to come on the board. */
  scoreThreshold: or<Field<number | null>>(num, null),
  additionalData: or(anything, null),
  /** The player's own entry. */
  user: maybe({ rank: int, score: num, prevScore: num, triggerName: text }),
};
export type ContestRun = Of<typeof ContestRun>;
