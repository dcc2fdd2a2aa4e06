import { additionalValue, readRoundAnswer } from '../../bonus/rounds/api.ts';
import { own, type Spin } from '../../machine/answer.ts';
import { scenes } from '../../machine/kit/pick-round.ts';
import { miniPopup } from '../../machine/kit/round-popups.ts';
import type { Slot } from '../../machine/slot.ts';
import { int, list, num, text } from '../../runtime/record.ts';
import type { Step } from '../../runtime/steps.ts';
import { mostItems } from './ticket.ts';

export const chestScene = 'bonus/chest/scene.object';

const bonusItems = own('bonusItemInfo', { pickedItems: list({ prizeWins: list({ winType: text, value: num }) }) });

/** How many chests there are by now, if the locker had one in it; else 0. */
export const progressiveValue = (spin: Spin): number =>
  bonusItems(spin).pickedItems[0]?.prizeWins.find(({ winType }) => winType === 'PROGRESSIVE_ID')?.value ?? 0;

const chestCount = own('chestCount', int);
/** The server tells how many the ticket has as the vault opens, and then only with each chest that is found. */
export function countChests(spin: Spin): Partial<Spin> {
  const told = additionalValue(readRoundAnswer({ ...spin.raw, ...spin.part }), 'BONUS_PROGRESS');
  const soFar = told === undefined ? chestCount(spin.before) : Math.trunc(Number([told].flat()[0])) || 0;
  return { part: { ...spin.part, chestCount: progressiveValue(spin) || soFar } };
}
export const chestsSoFar = (spin: Spin): string => `${chestCount(spin)}/${mostItems}`;

/** Some lockers hold a chest for the ticket. */
export const findChest: Step<Slot> = ({ spin }) =>
  progressiveValue(spin) > 0 && miniPopup(chestScene, scenes.round, { txt_progress: `${progressiveValue(spin)}/${mostItems}` });
