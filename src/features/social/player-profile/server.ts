import { anything, flag, int, list, must, num, type Of, oneOf, or, text } from '../../../runtime/record.ts';
import { get, post, server } from '../../../runtime/server.ts';
import { Sku } from '../../../store/rewards/api.ts';

/** Something that the player holds until they use it. */
export const StashItem = {
  skuId: must(text),
  count: or(num, 1),
  /** The dynamic asset with the pictures of a starter kit. */
  assetId: text,
  /** What is in it. */
  rewards: list(Sku),
};
export type StashItem = Of<typeof StashItem>;
/** Cards that fit every album. */
export const StashCard = { cardName: must(text), count: int };
export type StashCard = Of<typeof StashCard>;

/** The rows of the home page, in the server's order. */
export const homeScrollModelTypes = [
  'UNKNOWN',
  'PLAYER_DETAILS',
  'STASH',
  'CONNECT',
  'INNER_CIRCLE',
  'SUPPORT',
  'BRING_BACK_FRIEND',
] as const;
export type HomeScrollModelType = (typeof homeScrollModelTypes)[number];

export const PlayerProfileModel = {
  level: int,
  socialStatus: text,
  isUserInClan: flag,
  /** The rows of the home page, from above. Each is left out where it has nothing to show. */
  home: or(list(oneOf(...homeScrollModelTypes)), ['PLAYER_DETAILS', 'STASH', 'INNER_CIRCLE', 'CONNECT', 'SUPPORT']),
  stash: list(StashItem),
  /** Friends whom the player has brought back, or who have brought them back. */
  bringBackFriend: list({ data: { status: text } }),
};
export type PlayerProfileModel = Of<typeof PlayerProfileModel>;

export const PlayerProfileServer = server('stage_data:player_profile_server_path', {
  model: get('player-profile', {}, PlayerProfileModel),
  /** What one page shows beside that; each reads its own fields. */
  details: get('player-profile/pages', { page: must(text) }, { details: anything }),
  openKit: post('player-profile/stash/open', { assetId: must(text) }, { rewards: list(Sku) }, { hasGuid: true }),
});
export const StashDetails = { items: list(StashItem), cards: list(StashCard) };
