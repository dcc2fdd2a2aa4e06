import type { BonusUserInput } from '../../engine/input.ts';

/** Below 4 it is an answer: marked by a touch, and final when it is played. */
export const codes = {
  walkAway: 4,
  finalAnswer: 5,
  rules: 6,
  walkAwayYes: 7,
  walkAwayNo: 8,
  start: 9,
  previousPage: 10,
  nextPage: 11,
  closePages: 12,
} as const;

const answers = 4;
export const isAnswerChoice = ({ userChoose, userActionType }: BonusUserInput): boolean =>
  userChoose >= 0 && userChoose < answers && userActionType === 'INTERACT';
export const isWalkAwayChoice = ({ userChoose, userActionType }: BonusUserInput): boolean =>
  userChoose === codes.walkAway && userActionType === 'INTERACT';
export const isFinalAnswerChoice = ({ userChoose, userActionType }: BonusUserInput): boolean =>
  userChoose === codes.finalAnswer || (userChoose >= 0 && userChoose < answers && userActionType === 'PLAY');
