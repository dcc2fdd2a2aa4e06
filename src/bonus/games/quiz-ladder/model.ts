import {
  anything,
  byKey,
  type Field,
  flag,
  type Form,
  int,
  list,
  maybe,
  must,
  num,
  type Of,
  oneOf,
  reader,
  text,
} from '../../../runtime/record.ts';

const helpCount = 3;
const QuizAnswerState = oneOf('DEFAULT', 'WIN', 'LOSE');
const optionalId = maybe(int);
const fieldsOf = byKey(anything);
const rewardsOf = list(anything);
/** Servers may write rungs and answers like the combinations and items of other games, with the rest in their `info` or first reward. */
const alsoAsUsual = <F extends Form>(form: F): Field<Of<F>> => {
  const read = reader(form);
  return (raw, at) => {
    const { itemId, combinationId, info, rewards, ...own } = fieldsOf(raw, at);
    return read({ id: itemId ?? combinationId, ...fieldsOf(rewardsOf(rewards)[0]), ...fieldsOf(info), ...own }, at);
  };
};
const Answer = { id: int, state: QuizAnswerState, probability: int, isHidden: flag };
const Told = reader({
  /** The rungs of the ladder, from below. Any other type than COINS is a jackpot. */
  combinations: list(alsoAsUsual({ id: int, type: text, value: must(num) })),
  /** The highest rung that is won, or -1. */
  gameRoundId: optionalId,
  questionId: int,
  /** How many questions have been answered. */
  roundId: int,
  items: list(alsoAsUsual(Answer)),
  /** After the player's final answer; nothing when they have walked away. */
  answeredItems: list(alsoAsUsual(Answer)),
  /** The poll, the hidden answers or the best guess; any other number means none. */
  helpId: optionalId,
  totalWin: num,
});
/** A server may leave out a 0: the first rung is won once a question has been answered, and only a poll tells what others think. */
export const readQuiz = (raw: unknown) => {
  const told = Told(raw, 'The quiz');
  const { gameRoundId = told.roundId > 0 ? 0 : -1, helpId = told.items.some(({ probability }) => probability > 0) ? 0 : -1 } = told;
  return { ...told, gameRoundId, helpId: helpId < helpCount ? helpId : -1 };
};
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
