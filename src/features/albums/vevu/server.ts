import { anything, byKey, endsIn, flag, int, list, maybe, must, num, type Of, text } from '../../../runtime/record.ts';
import { get, post, server } from '../../../runtime/server.ts';
import { Sku } from '../../../store/rewards/api.ts';

const Card = { id: must(int), count: int, active: flag };
const CollectionSet = {
  id: must(int),
  /** By which loot boxes name it. */
  name: text,
  /** Full. Some servers still say so when its prize has been taken. */
  completed: flag,
  /** Full, and paid. */
  isPaid: flag,
  rewards: list(Sku),
  cards: list(Card),
};
const CollectionsStates = {
  activeAlbum: maybe({ albumId: int, averageBet: num, sets: list(CollectionSet) }),
  /** Bags that are paid and still closed. */
  bags: list({ guid: must(text), isBig: flag }),
  finishTime: maybe(endsIn),
  /** The dynamic asset with names and pictures of its cards. */
  assetKey: text,
};
export type CollectionsStates = Of<typeof CollectionsStates>;

/** One card out of a bag. */
const LootBoxContent = {
  Id: int,
  CollectionSetName: maybe(text),
  IsExtra: flag,
  IsNew: flag,
  IsDuplicate: flag,
  /** It was in the other bag. */
  IsMissed: flag,
};
export const LootBox = { AdditionalInfo: byKey(anything), Contents: list(LootBoxContent) };
export type VevuLootBox = Of<typeof LootBox>;
export type VevuLootBoxContent = VevuLootBox['Contents'][number];

export const CollectionsServer = server('stage_data:collections_service_path', {
  getSegmentedCollectionsStates: get('collections/state', { collectionSetNames: maybe(list(text)) }, CollectionsStates, {
    ids: 'mixed',
    isRepeatable: false,
  }),
  // Both name what they are about: asked again, they tell again what the player has got.
  openBag: post('collections/bags/open', { guid: must(text) }, { lootBox: must(LootBox) }, { isRepeatable: true }),
  collectSet: post('collections/sets/collect', { setId: must(int) }, { rewards: list(Sku) }, { hasGuid: true }),
});

/** What the operators have written for an album. */
export const AlbumConfig = {
  sets: list({ id: must(int), name: text, picture: text, cards: list({ id: must(int), name: text, picture: text }) }),
};
export type AlbumConfig = Of<typeof AlbumConfig>;
