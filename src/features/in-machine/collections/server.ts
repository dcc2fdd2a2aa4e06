import { flag, int, list, type Of } from '../../../runtime/record.ts';
import { get, message, server } from '../../../runtime/server.ts';
import { Sku } from '../../../store/rewards/api.ts';

const State = {
  collectionsId: int,
  isUnlocked: flag,
  isHidden: flag,
  unlockLevel: int,
  /** Which set the player is at, from 1, and how many there are. */
  set: int,
  sets: int,
  /** The symbols of that set, and whether they have been found. */
  items: list({ iconId: int, isFound: flag }),
};
export type CollectionsState = Of<typeof State>;

export const CollectionsServer = server('stage_data:collections_service_path', {
  state: get('collections', { collectionsId: int }, State),
});
/** Something has been found; `rewards` are those of a set that is full. */
export const CollectionsUpdated = message('collections-updated', { ...State, rewards: list(Sku) }, 'UNHEARD');
