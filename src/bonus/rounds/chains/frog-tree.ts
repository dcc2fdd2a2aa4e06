import { type Field, int, known, list, num, oneOf, reader } from '../../../runtime/record.ts';
import type { RoundAnswer } from '../api.ts';

const PrizeWin = { winType: known(oneOf('COINS', 'PROGRESSIVE_JACKPOT', 'SUB_ITEMS')), value: num, id: int };
/** One that was opened, with those that it has opened in turn. */
export interface OpenedItem {
  readonly id: number;
  readonly prizeWins: readonly {
    readonly winType: 'COINS' | 'PROGRESSIVE_JACKPOT' | 'SUB_ITEMS';
    readonly value: number;
    readonly id: number;
  }[];
  readonly subItems: readonly OpenedItem[];
}
const Opened: Field<OpenedItem> = (raw, at) => reader({ id: int, prizeWins: list(PrizeWin), subItems: list(Opened) })(raw, at);
const readItems = reader({ pickedItems: list(Opened), restoringItems: list(Opened), dimmedItems: list(Opened) });
export function itemsIn({ bonusItemInfo }: RoundAnswer) {
  const { pickedItems, ...others } = readItems(bonusItemInfo ?? {});
  return { ...others, pickedItems: asTree(pickedItems) };
}
/** Some servers tell them in a row, the player's own one first. Then that one counts as having opened the others. */
function asTree(items: readonly OpenedItem[]): readonly OpenedItem[] {
  const [root, ...others] = items;
  return !root || items.some(({ subItems }) => subItems.length > 0) ? items : [{ ...root, subItems: others }];
}

/** From the root on, level by level. */
export function levelsOf(root: OpenedItem): OpenedItem[][] {
  const levels = [[root]];
  for (let next = [...root.subItems]; next.length; next = next.flatMap(({ subItems }) => subItems)) levels.push(next);
  return levels;
}
