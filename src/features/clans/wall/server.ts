import { flag, int, list, maybe, must, num, type Of, text } from '../../../runtime/record.ts';
import { get, message, post, server } from '../../../runtime/server.ts';
import { Sku } from '../../../store/rewards/api.ts';
import { ClanUserRole } from '../clans/api.ts';

/** What a message is about. Each kind uses some of these. */
const WallMessagePayloadDto = {
  requesterUserId: maybe(text),
  itemId: maybe(text),
  itemGroupId: maybe(text),
  /** What `tradeFeatureOf` knows. */
  feature: text,
  /** Of what somebody asks for. */
  orderId: text,
  expirationTs: maybe(num),
  challengeId: text,
  /** With the texts of the message. */
  assetId: maybe(text),
  endTs: maybe(num),
  bundleId: maybe(text),
  rewardId: text,
  rewardAssetId: maybe(text),
  tournamentId: text,
  /** Whom the message is about: who asks, or who wants to join. */
  userName: text,
  avatarImageCustom: text,
  photoUrl: text,
  amount: maybe(num),
};
export type WallMessagePayloadDto = Of<typeof WallMessagePayloadDto>;

export const GettingWallMessageDto = {
  messageId: must(text),
  channel: must(text),
  timestampMs: num,
  /** Missing where nobody has written it. */
  user: maybe({ userId: text, name: text, role: ClanUserRole, avatarImageCustom: text, photoUrl: text }),
  text: text,
  stickerId: text,
  /** The dynamic asset with the line that the player reads. */
  assetId: maybe(text),
  payload: maybe(WallMessagePayloadDto),
};
export type GettingWallMessageDto = Of<typeof GettingWallMessageDto>;

const WallUnreadMessageDto = { channel: text, unreadCount: int, isOwnMessagesExcluded: flag };
export type WallUnreadMessageDto = Of<typeof WallUnreadMessageDto>;

const inWall = { wallId: must(text) };
const repeatable = { isRepeatable: true } as const;
/** Done once, however often it arrives. */
const once = { hasGuid: true } as const;

export const WallServer = server('stage_data:wall_service_path', {
  /** The newest ones of these channels, oldest first. */
  messages: get(
    'wall/clan/{wallId}/messages',
    { ...inWall, channels: list(text), count: int },
    { messages: maybe(list(GettingWallMessageDto)) },
  ),
  send: post('wall/clan/{wallId}/messages', { ...inWall, text: text, stickerId: text }, GettingWallMessageDto, once),
  sendStatus: post('wall/clan/{wallId}/status', { ...inWall, assetId: must(text), isCounted: flag }, {}, once),
  unread: get('wall/clan/{wallId}/unread', { ...inWall, channels: list(text) }, maybe(list(WallUnreadMessageDto))),
  lastSeen: post(
    'wall/clan/{clanId}/last-seen',
    { clanId: must(text), wholeBody: list({ messageId: must(text), channel: must(text), timestampMs: num }) },
    {},
    repeatable,
  ),
  collectBonus: post('wall/clan/{wallId}/bonus/{bonusId}/collect', { ...inWall, bonusId: must(text) }, { rewards: list(Sku) }, once),
});

/** The trade service's own refusals. */
export const tradeErrors = {
  USER_NOT_IN_CLAN: 3070001,
  COOL_DOWN_IS_ACTIVE: 3070002,
  /** Somebody else was faster. */
  ALREADY_GIVEN: 3070003,
  EXPIRED: 3070004,
  NOTHING_TO_GIVE: 3070005,
} as const;
export type TradeError = keyof typeof tradeErrors;

export const WallTradeServer = server('stage_data:wall_trade_service_path', {
  sendItem: post('clan/{clanId}/trade/{tradeId}', { clanId: must(text), tradeId: must(text) }, {}, { isInQuery: true, isRepeatable: true }),
  ask: post(
    'clan/{clanId}/ask',
    { clanId: must(text), feature: must(text), itemId: must(text), itemGroupId: text },
    maybe({ timeToNextAskMs: num }),
    once,
  ),
  /** When the player may ask again, and what they are waiting for. */
  activeRequests: get(
    'clan/{clanId}/requests/{feature}',
    { clanId: must(text), feature: must(text) },
    { timeToNextAskMs: num, itemIds: list(text) },
  ),
});

/** Somebody has written, or a message has changed: it comes with the id that it had before. */
export const WallMessageReceived = message('clan-wall.message', { wallId: must(text), message: GettingWallMessageDto }, 'UNHEARD');
export const WallUnreadChanged = message(
  'clan-wall.unread-changed',
  { wallId: must(text), channels: list(WallUnreadMessageDto) },
  'UNHEARD',
);
