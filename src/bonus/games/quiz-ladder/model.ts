import { type Field, flag, int, list, must, num, type Of, oneOf, or, reader, text } from '../../../runtime/record.ts';

export const helpCount = 3;
const QuizAnswerState = oneOf('DEFAULT', 'WIN', 'LOSE');
const optionalId = or(int, -1);
const HelpId: Field<number> = (raw, at) => {
  const id = optionalId(raw, at);
  return id < helpCount ? id : -1;
};
const Answer = { id: int, state: QuizAnswerState, probability: int, isHidden: flag };
export const readQuiz = reader({
  /** The rungs of the ladder, from below. Any other type than COINS is a jackpot. */
  combinations: list({ id: int, type: text, value: must(num) }),
  /** The highest rung that is won, or -1. */
  gameRoundId: or(int, -1),
  questionId: int,
  /** How many questions have been answered. */
  roundId: int,
  items: list(Answer),
  /** After the player's final answer; nothing when they have walked away. */
  answeredItems: list(Answer),
  /** The poll, the hidden answers or the best guess; any other number means none. */
  helpId: HelpId,
  totalWin: num,
});
export type Quiz = ReturnType<typeof readQuiz>;
export type QuizAnswer = Of<typeof Answer>;

export const topRung = 7;
/** What is won here stays, and nobody walks away from it. */
export const highlightedLadderPoints: readonly number[] = [1, 4];
/** The rung whose prize the player takes home, or -1: after a wrong answer that is the last one where it stays. */
export const wonRungOf = ({ gameRoundId, answeredItems }: Pick<Quiz, 'gameRoundId' | 'answeredItems'>): number =>
  answeredItems.some(({ state }) => state === 'LOSE')
    ? (highlightedLadderPoints.findLast((rung) => rung <= gameRoundId) ?? -1)
    : gameRoundId;
export const letters = ['A', 'B', 'C', 'D'] as const;
