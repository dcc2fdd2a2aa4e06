import { flag, int, list, num, type Of, oneOf, or, reader, text } from '../../../runtime/record.ts';

const QuizAnswerState = oneOf('DEFAULT', 'WIN', 'LOSE');
const Answer = { id: int, state: QuizAnswerState, probability: int, isHidden: flag };
export const readQuiz = reader({
  /** The rungs of the ladder, from below. Any other type than COINS is a jackpot. */
  combinations: list({ id: int, type: text, value: num }),
  /** The highest rung that is won, or -1. */
  gameRoundId: or(int, -1),
  questionId: int,
  items: list(Answer),
  answeredItems: list(Answer),
  /** The poll, the hidden answers or the best guess; -1 for none. */
  helpId: or(int, -1),
  hasStarted: flag,
  hasWalkedAway: flag,
  /** The rung whose prize the player takes home, or -1. */
  wonRung: or(int, -1),
  totalWin: num,
});
export type Quiz = ReturnType<typeof readQuiz>;
export type QuizAnswer = Of<typeof Answer>;

export const topRung = 7;
/** What is won here stays, and nobody walks away from it. */
export const highlightedLadderPoints: readonly number[] = [1, 4];
export const letters = ['A', 'B', 'C', 'D'] as const;
