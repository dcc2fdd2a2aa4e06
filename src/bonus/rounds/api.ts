/** What the bonus rounds of legacy machines have in common: their answers, and the items that the player picks. */

import { range, sum } from '../../runtime/numbers.ts';
import { anything, byKey, type Field, type Form, int, lenient, list, maybe, num, type Of, or, reader, text } from '../../runtime/record.ts';

/** One answer of a round. The machine decides what `values`, `icons` and `levelAmount` mean. */
export const RoundAnswer = {
  /** The item that was picked in this step, and all that have been picked in the round. */
  userSelection: or(int, -1),
  userChoices: maybe(list(int)),
  values: maybe(list(num)),
  icons: lenient(list(num)),
  amount: num,
  totalWin: num,
  /** All that the round wins counts so many times. */
  multiplayer: or(num, 1),
  levelAmount: num,
  bonusMaxLevel: int,
  bonusLevel: int,
  bonusWinSum: num,
  zIcons: maybe(list({ value: num })),
  additionalIcons: maybe(list(num)),
  additionalValues: maybe(byKey(anything)),
  bonusItemInfo: maybe({ restoringItems: list(anything), pickedItems: list(anything), dimmedItems: list(anything) }),
};
export type RoundAnswer = Of<typeof RoundAnswer>;
export const readRoundAnswer: Field<RoundAnswer> = reader(RoundAnswer);

/** One machine writes WON_LINES, another one wonLines or WonLines. */
const plain = (key: string) => key.replaceAll('_', '').toLowerCase();
/** A value that only some machines send. Nothing, where it is missing. */
export const additionalValue = ({ additionalValues = {} }: RoundAnswer, key: string): unknown =>
  additionalValues[key] ?? Object.entries(additionalValues).find(([other]) => plain(other) === plain(key))?.[1];
/** Reads several of them as a record: `const readGoals = additionalForm({ goal: int })`. */
export function additionalForm<F extends { readonly [key: string]: Form }>(form: F): (answer: RoundAnswer) => Of<F> {
  const read = reader(form);
  return (answer) => read(Object.fromEntries(Object.keys(form).map((key) => [key, additionalValue(answer, key)])), 'additionalValues');
}
export const additionalValues = (answer: RoundAnswer, key: string): number[] | undefined =>
  maybe(list(num))(additionalValue(answer, key), key);

/** When the round meets an answer: as it begins, as it is shown again after a break, after a pick, and after the last one. */
export type RoundMoment = 'start' | 'restore' | 'click' | 'finish';

/** Also the states of its node. A dimmed item was not picked, and shows what it would have brought. */
export type ItemState = 'win' | 'lose' | 'dim_win' | 'dim_lose';
export interface ItemInfo {
  readonly id: number;
  readonly itemState: ItemState;
  readonly value: number;
  /** Picked in this step. */
  readonly selected: boolean;
}

export const getItemInfoState = (value: number): 'win' | 'lose' => (value > 0 ? 'win' : 'lose');

/** The items of these ids, whose values stand at the same places. */
export const collectItemInfos = (
  ids: readonly number[],
  values: readonly number[],
  isSelected: (id: number) => boolean,
  isWanted: (id: number) => boolean = () => true,
): ItemInfo[] =>
  ids.flatMap((id, place) => {
    const value = values[place] ?? 0;
    return isWanted(id) ? { id, itemState: getItemInfoState(value), value, selected: isSelected(id) } : [];
  });

/** At the end all items open: the last pick, and dimmed those that nobody has picked. Earlier picks are open already. */
export function endItemInfos({ userSelection, userChoices, values }: RoundAnswer): ItemInfo[] {
  if (!userChoices || !values) return [];
  const isSelected = (id: number) => id === userSelection;
  const found = collectItemInfos([...values.keys()], values, isSelected, (id) => isSelected(id) || !userChoices.includes(id));
  return found.map((info) => (info.selected ? info : { ...info, itemState: `dim_${getItemInfoState(info.value)}` }));
}

/** A step of the pick round. `amount` is not multiplied yet. */
export interface PickRoundStep {
  readonly state: RoundMoment;
  readonly items: readonly ItemInfo[];
  readonly multiplier: number;
  readonly amount: number;
}

/** Until the end the server tells only the values of what has been picked, in the order of the picks. */
const pickedItems = ({ userChoices = [], values = [], userSelection }: RoundAnswer, isWanted?: (id: number) => boolean) =>
  collectItemInfos(userChoices, values, (id) => id === userSelection, isWanted);

const prizes = lenient({ prizeWins: list({ winType: text, value: num }) });
const prizeAt = (id: number, item: unknown): ItemInfo => {
  const { prizeWins = [] } = prizes(item) ?? {};
  const value = sum(prizeWins.map((prize) => (prize.winType === 'COINS' ? prize.value : 0)));
  return { id, value, itemState: getItemInfoState(sum(prizeWins.map((prize) => prize.value))), selected: false };
};

/** Some servers tell what items hold without saying where: the picked one lies under the player's finger, the others where there is room. */
function toldByPrizes({ bonusItemInfo, userSelection, userChoices = [] }: RoundAnswer, state: RoundMoment, gone: ReadonlySet<number>) {
  if (!bonusItemInfo || state === 'start') return [];
  const { restoringItems, pickedItems, dimmedItems } = bonusItemInfo;
  if (state === 'restore') return restoringItems.map((item, place) => prizeAt(userChoices[place] ?? place, item));
  const picked = pickedItems.slice(0, 1).map((item) => ({ ...prizeAt(userSelection, item), selected: true }));
  if (state === 'click') return picked;
  const free = range(gone.size + dimmedItems.length + 1).filter((id) => !gone.has(id) && id !== userSelection);
  const dimmed = dimmedItems.map((item, i) => prizeAt(free[i]!, item));
  return [...picked, ...dimmed.map((info) => ({ ...info, itemState: `dim_${getItemInfoState(info.value)}` as const }))];
}

const itemsAt: Readonly<Record<RoundMoment, (answer: RoundAnswer) => readonly ItemInfo[]>> = {
  start: () => [],
  restore: (answer) => pickedItems(answer),
  click: (answer) => pickedItems(answer, (id) => id === answer.userSelection),
  finish: endItemInfos,
};

export function pickRoundStep(answer: RoundAnswer, state: RoundMoment, gone: ReadonlySet<number> = new Set()): PickRoundStep {
  const { amount, totalWin, values, bonusItemInfo } = answer;
  const multiplier = answer.multiplayer || 1; // some servers write 0 where nothing is multiplied
  const isByPrizes = !values && bonusItemInfo !== undefined;
  const items = isByPrizes ? toldByPrizes(answer, state, gone) : itemsAt[state](answer);
  return { state, items, multiplier, amount: state === 'finish' || isByPrizes ? totalWin / multiplier : amount };
}
