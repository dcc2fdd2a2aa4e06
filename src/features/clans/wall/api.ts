import type { SceneNode } from '../../../engine/nodes/node.ts';
import { event, request, topic } from '../../../runtime/bus.ts';
import { type Flow, type Host, perSession } from '../../../runtime/host.ts';
import { OwnedList } from '../../../runtime/observable.ts';
import type { WallTradeFeature } from './trade-features.ts';

export { type WallTradeFeature, wallTradeFeatures } from './trade-features.ts';

export interface WallChannelUnreadCount {
  readonly channel: string;
  readonly unreadCount: number;
}
interface StatusLine {
  /** The id of the clan. */
  readonly wallId: string;
  /** Of the dynamic asset with the line. */
  readonly assetId: string;
}

/** The clan's chat. */
export const ClanWall = topic('GB.ClanWall', {
  /** Messages that the player has not read, as a text; empty where nobody knows. */
  unreadCount: request<void, { totalUnreadCount: string }>('GetTotalUnreadCount', { totalUnreadCount: '' }),
  /** The same by channel, for those that are named. */
  unreadCounters: request<
    { readonly channels: readonly string[]; readonly wallId: string },
    { readonly ChannelsToCountList: readonly WallChannelUnreadCount[] }
  >('WallUnreadCountersRequest', { ChannelsToCountList: [] }),
  unreadCountChanged: event<{ readonly WallId: string; readonly ChannelsToCountList: readonly WallChannelUnreadCount[] }>(
    'ClanWallUnreadCountersInfo',
  ),
  /** Somebody asks for an item that the player has to spare. */
  canHelp: event<TradedItem>('WallCanHelp'),
  /** The player has other items of this kind than before, and may grant a wish that has stood there for a while. */
  sparesChanged: event<{ readonly feature: WallTradeFeature }>('WallSparesChanged'),
  /** A bonus for all members has come. */
  bonusReceived: event('WallBonusMessage'),
  /** Posts a line that tells what the player has done. Answers whether it stands there. */
  sendStatus: request<StatusLine, boolean>('SendWallStatusMessage', false),
  /** The same for what is worth no red dot. */
  sendStatusQuietly: request<StatusLine>('SendWallStatusMessageWithoutUnreadCounter'),
  /** Asks the clan for an item. Who has no clan is invited to one. */
  askFor: request<TradedItem, WallAskResult>('WallAskForItem', 'EMPTY'),
  /** What the player has asked for of this kind, and from when on they may ask again; nothing where there is nobody to ask. */
  asks: request<{ readonly feature: WallTradeFeature }, ActiveAsks | undefined>('WallAsks'),
  /** The player has left this clan. */
  clanLeft: event<{ clanId: string }>('ClanLeft'),
});

/** Something that members give each other. */
export interface TradedItem {
  readonly feature: WallTradeFeature;
  readonly itemId: string;
  /** What it belongs to, such as its album. */
  readonly itemGroupId?: string;
}
export interface ActiveAsks {
  readonly itemIds: readonly string[];
  readonly nextAskAt: number;
}
/** When the player may ask again, or why they may not now. */
export type WallAskResult = { readonly nextAskAt: number } | 'EMPTY' | 'USER_NOT_IN_CLAN' | 'COOL_DOWN_IS_ACTIVE';

/** What a feature gives so that its items can be traded on the wall. */
export interface WallTrade {
  readonly feature: WallTradeFeature;
  /** As analytics and servers call it. */
  readonly name: string;
  /** The package with the pictures of its trades. */
  readonly assetsTag: 'WALL_MAIN_POPUP' | 'COLLECTIBLES_POPUPS';
  /** Whether it takes part for this player. */
  isEnable(host: Host): boolean;
  /** Draws an item into a row of the wall, 84 × 102. */
  drawIcon(host: Host, into: SceneNode, item: TradedItem): Promise<unknown>;
  /** As the player reads it, or the empty text. */
  getItemName?(host: Host, item: TradedItem): Promise<string>;
  /** How many the player could give away; unless said, the server knows. */
  getSpares?(host: Host, item: TradedItem): Promise<number>;
  /** Lets the player choose what to ask for. */
  openAskScreen?(host: Host): Promise<unknown>;
}
export const wallTrades = perSession(() => new OwnedList<WallTrade>());

/** `always: [tradesOnWall({ feature: 'GlimCards', … })]` */
export const tradesOnWall =
  (trade: WallTrade): Flow =>
  (owner) =>
    owner.get(wallTrades).add(owner, trade);
