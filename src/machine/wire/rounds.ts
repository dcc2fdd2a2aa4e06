import { anything, flag, list, reader } from '../../runtime/record.ts';
import type { Sent } from '../answer.ts';
import { orEmpty } from './forms.ts';

const shown = reader({
  userChoices: orEmpty(list(anything)),
  values: orEmpty(list(anything)),
  bonusItemInfo: orEmpty({ restoringItems: list(anything), pickedItems: list(anything), dimmedItems: list(anything) }),
});

/**
 * Whether a round of several picks goes on, by the items that its answer shows: after the last pick also those that nobody
 * has opened. Nothing where the answer says it itself, or shows no items that were picked.
 */
export function hasClosedItems(answer: Sent): boolean | undefined {
  if ((answer['scatter'] ?? answer['bonusGameWon'] ?? undefined) !== undefined) return undefined;
  const { userChoices, values, bonusItemInfo } = shown(answer);
  const { restoringItems, pickedItems, dimmedItems } = bonusItemInfo;
  const opened = pickedItems.length + restoringItems.length;
  if (!opened && !(userChoices.length && values.length)) return undefined;
  return !dimmedItems.length && values.length <= Math.max(userChoices.length, opened);
}

const ways = reader({ scatter: flag, bonusGameWon: flag });
/** The same for an answer that holds nothing but the round: a single pick is over at once. */
export function roundGoesOn(answer: Sent): boolean {
  const { scatter, bonusGameWon } = ways(answer);
  return hasClosedItems(answer) ?? (scatter || bonusGameWon);
}
