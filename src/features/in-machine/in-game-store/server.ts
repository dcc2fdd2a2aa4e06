import { anything, byKey, flag, int, list, must, type Of, oneOf, record, text } from '../../../runtime/record.ts';
import { get, post, server } from '../../../runtime/server.ts';
import { Sku } from '../../../store/rewards/api.ts';

export const storeKinds = ['FUN_POINTS', 'STAR_POINTS', 'PET', 'PUZZLE', 'HEROES'] as const;
export type StoreName = (typeof storeKinds)[number];
/** Which machines have which store. */
export const StoreSettings = { machines: byKey(must(oneOf(...storeKinds))) };

/** A card out of a box. */
const LootBoxContentItem = record({
  Id: int,
  CollectionSetName: text,
  IsExtra: flag,
  IsNew: flag,
  IsDuplicate: flag,
  IsMissed: flag,
});
export type LootBoxContentItem = Of<typeof LootBoxContentItem>;
export const LootBoxContents = record({ AdditionalInfo: byKey(anything), Contents: list(LootBoxContentItem) });
export type LootBoxContents = Of<typeof LootBoxContents>;

/** What a page of the player's collection lacks, counted in crowns. */
const CollectionPage = record({ pageId: must(text), progress: int, size: int });
export type CollectionPage = Of<typeof CollectionPage>;

export const LootBoxServer = server('stage_data:loot_boxes_service_path', {
  /** Boxes that are paid, but not opened yet. */
  waiting: get('{store}/boxes', { store: must(text) }, { boxes: list({ boxGuid: must(text), boxType: text }) }),
  open: post(
    'boxes/{boxGuid}/open',
    { boxGuid: must(text) },
    { contents: must(LootBoxContents), duplicates: list(CollectionPage), rewards: list(Sku) },
    { isRepeatable: true },
  ),
});
