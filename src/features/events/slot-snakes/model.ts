import { range } from '../../../runtime/numbers.ts';
import type { QuestionMark, SlotSnakePinUpdatedData } from './server.ts';

export interface PawnStep {
  readonly cell: number;
  /** A snake or a ladder carries the pawn there. */
  readonly isCarried: boolean;
}
/** Cell by cell, and at its end along the snake or ladder that starts there. */
export function pawnPath({ previousPinPosition: from, newPinPosition: to, connector }: SlotSnakePinUpdatedData): PawnStep[] {
  const isCarried = connector.from >= 0 && connector.to === to;
  const last = isCarried ? connector.from : to;
  const walked = range(Math.max(0, last - from)).map((i) => ({ cell: from + i + 1, isCarried: false }));
  return isCarried ? [...walked, { cell: to, isCarried: true }] : walked;
}

/** Levels only rise: an older message changes nothing. */
export const withQuestionMark = (all: readonly QuestionMark[], one: QuestionMark): QuestionMark[] =>
  all.map((mark) => (mark.position === one.position && mark.level < one.level ? one : mark));
