import type { RowItem } from './row-climb.ts';

type Looks = Readonly<Record<RowItem['winType'], string>>;
const won: Looks = { COINS: 'win', WIN_ALL: 'win_all', LOSE: 'lose_dim' };
const wonStatic: Looks = { COINS: 'win_static', WIN_ALL: 'win_all_static', LOSE: 'lose_dim' };
const dim: Looks = { COINS: 'win_dim', WIN_ALL: 'win_all_dim', LOSE: 'lose_dim' };
const chosenStatic: Looks = { ...wonStatic, LOSE: 'win_lose_dim_static' };
const dimStatic: Looks = { COINS: 'win_dim_static', WIN_ALL: 'win_all_dim_static', LOSE: 'win_lose_dim_static' };

/** The state in which an item shows what it was. */
export function getStateName(
  { itemState, winType, selected }: Pick<RowItem, 'itemState' | 'winType' | 'selected'>,
  isChosen = false,
  isStatic = false,
): string {
  if (itemState === 'WIN') return (isStatic ? wonStatic : won)[winType];
  if (itemState === 'DIM' || itemState === 'DEFAULT') return dim[winType];
  if (itemState === 'STATIC') return (isChosen ? chosenStatic : dimStatic)[winType];
  if (!isChosen) return 'lose_dim';
  return selected ? 'lose' : 'win_lose_dim_static';
}
