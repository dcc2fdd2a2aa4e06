/**
 * What stands on the wall. The server sends all kinds alike: the channel, and what a message is about, say which one it is.
 * Those that run out have a state, which depends on the time at which it is asked for.
 */

import { inOneLine } from '../../../engine/text/markup.ts';
import { type DynamicAsset, optionalAsset } from '../../../runtime/assets/dynamic-assets.ts';
import { clock } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { findWords, words } from '../../../runtime/words.ts';
import { getDecoratedBundlesWithCache } from '../../../store/bundles/api.ts';
import type { Sku } from '../../../store/rewards/api.ts';
import { avatarsOf, type ClanUserRole } from '../clans/api.ts';
import type { TradedItem } from './api.ts';
import type { GettingWallMessageDto, WallMessagePayloadDto } from './server.ts';
import { tradeFeatureOf } from './trade-features.ts';

const log = logger('WallMessages', Category.FEATURE);

/**
 * The type of a channel is derived from this list, so a new entry needs a builder below before it
 * compiles. The counters also ask for the unread messages of exactly these channels.
 */
export const wallChannels = ['CHAT', 'STATUS', 'TRADE', 'JOIN_REQUEST', 'CHALLENGE', 'TOURNAMENT', 'BONUS'] as const;
type WallChannel = (typeof wallChannels)[number];

export interface WallUserModel {
  readonly id: string;
  readonly name: string;
  readonly role: ClanUserRole;
  readonly avatarUrl: string;
}
const nobody: WallUserModel = { id: '', name: '', role: 'GUEST', avatarUrl: '' };
/** Of a message that nobody has written. */
export const WallUserModel = { EMPTY: nobody };

interface Common {
  /** Of the row that shows it, which stays when a message comes again. */
  readonly id: string;
  /** The server's. */
  readonly messageId: string;
  /**
   * As the server wrote it, so it may be a name that `wallChannels` lacks. Tabs and
   * acknowledgements go by this name, not by the channel whose builder was chosen.
   */
  readonly channelName: string;
  readonly timestampMs: number;
  readonly userModel: WallUserModel;
}
export interface TextMessage extends Common {
  readonly kind: 'text';
  readonly text: string;
  /** The player's own, on its way to the server. */
  readonly isSending?: boolean;
}
interface StickerMessage extends Common {
  readonly kind: 'sticker';
  readonly stickerId: string;
}
interface StatusMessage extends Common {
  readonly kind: 'status';
  /** With a place for the author: `{sender}`. */
  readonly textBody: string;
}
/** Somebody has given what another one has asked for. */
interface TradeStatusMessage extends Common {
  readonly kind: 'tradeStatus';
  readonly messageText: string;
  readonly item: TradedItem;
  /**
   * Who asked for the item; the giver is the `userModel`.
   */
  readonly requesterUser: WallUserModel;
}
/** Somebody asks for an item. */
interface TradeMessage extends Common {
  readonly kind: 'trade';
  readonly tradeId: string;
  readonly item: TradedItem;
  /**
   * `Infinity` if the server names no time, and then the wish never runs out. The other end times
   * below follow the same rule.
   */
  readonly expirationTimestampMs: number;
}
interface ChallengeMessage extends Common {
  readonly kind: 'challenge';
  readonly challengeId: string;
  readonly challengeEndTimestampMs: number;
  readonly challengeExpireTimestampMs: number;
  readonly text: string;
  readonly logoUrl: string;
}
type CollectBonusRewardState = 'UNKNOWN' | 'COLLECT_SUCCESSFUL' | 'COLLECT_FAILED';
/** What a finished challenge brings each member. */
export interface ChallengeBonusMessage extends Omit<ChallengeMessage, 'kind'> {
  readonly kind: 'challengeBonus';
  readonly skuIconUrl: string;
  /**
   * The first unit of the reward's bundle, or undefined if there is no bundle or it couldn't be
   * read.
   */
  readonly skuUnit: Sku | undefined;
  readonly rewardId: string;
  readonly collectState: CollectBonusRewardState;
}
export interface TournamentMessage extends Common {
  readonly kind: 'tournament';
  readonly tournamentId: string;
  readonly tournamentEndTimestampMs: number;
  readonly tournamentExpireTimestampMs: number;
  readonly text: string;
}
/** Of somebody who would like to join; `ACTIVE` until a captain has decided. */
export interface JoinRequestMessage extends Common {
  readonly kind: 'joinRequest';
  readonly joinAcceptedDescription: string;
  readonly failedDescription: string;
  /**
   * The decision is kept here because `stateOf` knows nothing of it: a join request has no end, so
   * its state there stays `ACTIVE`.
   */
  readonly privateClanJoinResult: 'ACTIVE' | 'ALLOWED' | 'DECLINED' | 'FAILED';
}
/** For every member, from one who has been lucky. */
export interface BonusMessage extends Common {
  readonly kind: 'bonus';
  readonly text: string;
  readonly bonusId: string;
  readonly clientExpirationTimestampMs: number;
  readonly skuUnits: readonly Sku[];
  readonly isCollected: boolean;
  /** The player may try again. */
  readonly isCollectFailed: boolean;
}
export type WallMessageModel =
  | TextMessage
  | StickerMessage
  | StatusMessage
  | TradeStatusMessage
  | TradeMessage
  | ChallengeMessage
  | ChallengeBonusMessage
  | TournamentMessage
  | JoinRequestMessage
  | BonusMessage;

type WallMessageState = 'ACTIVE' | 'ENDED' | 'EXPIRED' | 'PROCESSED_SUCCESSFULLY' | 'PROCESSED_WITH_ERROR';

/** When it ends, and when nobody can do anything about it any more. */
export function endsOf(message: WallMessageModel): readonly [endsAt: number, expiresAt: number] {
  // Trades and bonuses give the same time twice, so they go from `ACTIVE` straight to `EXPIRED`
  // and are never `ENDED`.
  switch (message.kind) {
    case 'challenge':
    case 'challengeBonus':
      return [message.challengeEndTimestampMs, message.challengeExpireTimestampMs];
    case 'tournament':
      return [message.tournamentEndTimestampMs, message.tournamentExpireTimestampMs];
    case 'bonus':
      return [message.clientExpirationTimestampMs, message.clientExpirationTimestampMs];
    case 'trade':
      return [message.expirationTimestampMs, message.expirationTimestampMs];
    default:
      // Later than any clock, so these kinds stay `ACTIVE`.
      return [Infinity, Infinity];
  }
}

/**
 * `UNKNOWN` is left out on purpose of the lookup: it gives undefined, and `stateOf` goes on to the
 * time.
 */
const collected: Readonly<Partial<Record<CollectBonusRewardState, WallMessageState>>> = {
  COLLECT_SUCCESSFUL: 'PROCESSED_SUCCESSFULLY',
  COLLECT_FAILED: 'PROCESSED_WITH_ERROR',
};

/**
 * What the player has done outranks the clock: a collected bonus stays `PROCESSED_SUCCESSFULLY`
 * even after it has run out. The result holds only for the moment of the call, so it must be asked
 * for again as time passes.
 */
export function stateOf(message: WallMessageModel): WallMessageState {
  if (message.kind === 'bonus' && message.isCollected) return 'PROCESSED_SUCCESSFULLY';
  const outcome = message.kind === 'challengeBonus' && collected[message.collectState];
  if (outcome) return outcome;
  const now = clock.now();
  const [endsAt, expiresAt] = endsOf(message);
  // Expiry is checked first, since a message that has expired has usually ended too. With an end
  // at 1000 and expiry at 2000, it is `ACTIVE` at 999, `ENDED` at 1000 and `EXPIRED` at 2000.
  return expiresAt <= now ? 'EXPIRED' : endsAt <= now ? 'ENDED' : 'ACTIVE';
}

/**
 * The message's own asset goes before the payload's, and an empty id counts as none.
 */
const assetIdOf = ({ assetId, payload }: GettingWallMessageDto) => assetId || payload?.assetId;

/** The texts and pictures of one message. Without them it says less, but stands there all the same. */
async function prepareAssets(host: Host, dto: GettingWallMessageDto): Promise<DynamicAsset | undefined> {
  const assetId = assetIdOf(dto);
  if (!assetId) {
    log.error('Failed to build Model. GettingWallMessageDto assetId missed.');
    return undefined;
  }
  const asset = await optionalAsset(host, assetId);
  // An asset without a single text counts as not loaded, so its pictures, such as the logo of a
  // challenge, are left out with it.
  if (asset?.namesOf('TEXT').length) return asset;
  log.error(`Failed to build Model. AssetsId ${assetId} can not be loaded.`);
  return undefined;
}

/** The line that the player reads, which may be a key of the game's own texts. */
const lineOf = (host: Host, asset: DynamicAsset | undefined, name = 'message'): string => {
  // A missing line becomes an empty string, which lets callers put their own fallback behind `||`.
  const line = asset?.text(name);
  return line ? words(host, line) : '';
};

/**
 * An empty list stands for all failures alike: no bundle named, a request that failed, or an
 * answer without the bundle. A message is therefore still built, only without its reward.
 */
const skusOf = async (host: Host, { bundleId }: WallMessagePayloadDto): Promise<readonly Sku[]> =>
  bundleId ? ((await host.attempt(getDecoratedBundlesWithCache(host, [bundleId], 'wall')))?.[0]?.allSkuUnits ?? []) : [];

/**
 * Undefined for a feature that `tradeFeatureOf` doesn't know; the `TRADE` builder then drops the
 * message.
 */
const itemOf = ({ feature, itemId = '', itemGroupId = '' }: WallMessagePayloadDto): TradedItem | undefined => {
  const known = tradeFeatureOf(feature);
  return known && { feature: known, itemId, itemGroupId };
};

/**
 * Used where a message has no payload, so that builders can read its fields without checking. Its
 * ids are empty and its times undefined, which the code below reads as "not given".
 */
const noPayload: WallMessagePayloadDto = {
  requesterUserId: undefined,
  itemId: undefined,
  itemGroupId: undefined,
  feature: '',
  orderId: '',
  expirationTs: undefined,
  challengeId: '',
  assetId: undefined,
  endTs: undefined,
  bundleId: undefined,
  rewardId: '',
  rewardAssetId: undefined,
  tournamentId: '',
  userName: '',
  avatarImageCustom: '',
  photoUrl: '',
  amount: undefined,
};

interface Given {
  readonly host: Host;
  readonly common: Common;
  readonly dto: GettingWallMessageDto;
  readonly payload: WallMessagePayloadDto;
  /** Whom the payload names. */
  readonly subject: WallUserModel;
}
type Build = (given: Given) => Promise<WallMessageModel | undefined>;

/**
 * One builder for each channel. Undefined means that the message can't be shown, and
 * `buildMessages` leaves it out.
 */
const builders: Readonly<Record<WallChannel, Build>> = {
  async CHAT({ common, dto: { text, stickerId } }) {
    // A sticker wins over text, so a message with both shows only the sticker.
    return stickerId ? { ...common, kind: 'sticker', stickerId } : { ...common, kind: 'text', text: inOneLine(text) };
  },
  async STATUS({ host, common, dto }) {
    // Without a loaded line, the asset's id itself is looked up among the game's own texts. If
    // that finds nothing either, there is nothing to read and the message is dropped.
    const textBody = lineOf(host, await prepareAssets(host, dto)) || findWords(host, assetIdOf(dto) ?? '');
    return textBody ? { ...common, kind: 'status', textBody } : undefined;
  },
  /** Who asks writes the wish. Once somebody else has given the item, their line takes its place. */
  async TRADE({ host, common, dto, payload, subject }) {
    const item = itemOf(payload);
    if (!item) return undefined;
    // It is a wish if its author is the one who asks, or if it has no author. Asked by u1 and
    // written by u1, it becomes a `trade`; written by u2, it becomes a `tradeStatus` with u1 as
    // `requesterUser`.
    if ([subject.id, ''].includes(common.userModel.id))
      return {
        ...common,
        userModel: subject,
        kind: 'trade',
        item,
        tradeId: payload.orderId,
        expirationTimestampMs: payload.expirationTs ?? Infinity,
      };
    const messageText = lineOf(host, await prepareAssets(host, dto)) || words(host, 'wall_says_gave');
    return { ...common, kind: 'tradeStatus', messageText, item, requesterUser: subject };
  },
  async JOIN_REQUEST({ host, common, dto, subject }) {
    // Assets are optional here, so a missing id is not logged as an error. Without them the keys
    // of the game's own texts are used.
    const assets = assetIdOf(dto) ? await prepareAssets(host, dto) : undefined;
    return {
      ...common,
      userModel: subject,
      kind: 'joinRequest',
      joinAcceptedDescription: assets?.text('accepted') ?? 'wall_join_accepted',
      failedDescription: assets?.text('failed') ?? 'wall_join_failed',
      privateClanJoinResult: 'ACTIVE',
    };
  },
  async CHALLENGE({ host, common, dto, payload }) {
    const assets = await prepareAssets(host, dto);
    const challenge = {
      ...common,
      challengeId: payload.challengeId,
      challengeEndTimestampMs: payload.endTs ?? Infinity,
      challengeExpireTimestampMs: payload.expirationTs ?? Infinity,
      text: lineOf(host, assets),
      logoUrl: assets?.media('logo') ?? '',
    };
    // The reward's id alone tells a finished challenge from a running one. The bundle and the
    // reward's asset are requested only after this check.
    if (!payload.rewardId) return { ...challenge, kind: 'challenge' };
    const [skuUnit] = await skusOf(host, payload);
    const rewardAsset = await optionalAsset(host, payload.rewardAssetId);
    const skuIconUrl = (rewardAsset && rewardAsset.media('icon')) || '';
    // The server's message doesn't say whether the reward has been collected, so each newly built
    // model begins with `UNKNOWN`.
    return { ...challenge, kind: 'challengeBonus', rewardId: payload.rewardId, skuUnit, skuIconUrl, collectState: 'UNKNOWN' };
  },
  async TOURNAMENT({ host, common, dto, payload }) {
    return {
      ...common,
      kind: 'tournament',
      tournamentId: payload.tournamentId,
      tournamentEndTimestampMs: payload.endTs ?? Infinity,
      tournamentExpireTimestampMs: payload.expirationTs ?? Infinity,
      text: lineOf(host, await prepareAssets(host, dto)),
    };
  },
  // The bonus takes its id from the payload's `rewardId`, and its only time serves as both end and
  // expiry. Each build begins as not collected, whatever an earlier model of the same message
  // held.
  async BONUS({ host, common, dto, payload }) {
    return {
      ...common,
      kind: 'bonus',
      text: lineOf(host, await prepareAssets(host, dto)),
      bonusId: payload.rewardId,
      clientExpirationTimestampMs: payload.expirationTs ?? Infinity,
      skuUnits: await skusOf(host, payload),
      isCollected: false,
      isCollectFailed: false,
    };
  },
};

type Someone = NonNullable<GettingWallMessageDto['user']>;

/** Whom a message is about: the one that its payload names, or else its author. */
function subjectOf({ user, payload = noPayload }: GettingWallMessageDto): Someone | undefined {
  const userId = payload.requesterUserId || user?.userId;
  if (!userId) return undefined;
  // The author's details may fill gaps only if the author is the person named. If u2 writes about
  // u1, u1 must not get u2's name or role: without a name in the payload it stays empty, and the
  // role is `GUEST`.
  const known: Partial<Someone> = user?.userId === userId ? user : {};
  return {
    userId,
    name: payload.userName || (known.name ?? ''),
    role: known.role ?? 'GUEST',
    avatarImageCustom: payload.avatarImageCustom || (known.avatarImageCustom ?? ''),
    photoUrl: payload.photoUrl || (known.photoUrl ?? ''),
  };
}

/** One of a channel that this version doesn't know says itself what it is about. */
function channelOf({ channel, text, stickerId, payload = noPayload }: GettingWallMessageDto): WallChannel {
  // A known channel decides alone, whatever the message holds.
  const known = wallChannels.find((one) => one === channel);
  if (known) return known;
  // The order matters, because one payload can fit several kinds. A challenge may carry a reward
  // too, so `challengeId` is tested well before `rewardId`; the other way round, it would become a
  // bonus.
  if (text || stickerId) return 'CHAT';
  if (payload.challengeId) return 'CHALLENGE';
  if (payload.tournamentId) return 'TOURNAMENT';
  if (payload.orderId) return 'TRADE';
  return payload.rewardId ? 'BONUS' : 'STATUS';
}

/** In the server's order, without those that this version can't show. */
export async function buildMessages(host: Host, dtos: readonly GettingWallMessageDto[]): Promise<WallMessageModel[]> {
  // Authors and subjects are gathered first, so that one call brings the avatars for the whole
  // batch. The same person may be in the list more than once.
  const people = dtos.flatMap((dto) => [dto.user, subjectOf(dto)]).filter((one) => one !== undefined);
  const avatars = await avatarsOf(host, people);
  // A person without an avatar gets an empty address, and no person at all becomes `nobody`, whose
  // empty id the `TRADE` builder relies on.
  const modelOf = (one: Someone | undefined): WallUserModel =>
    one ? { id: one.userId, name: inOneLine(one.name), role: one.role, avatarUrl: avatars.get(one.userId) ?? '' } : nobody;
  const built = dtos.map((dto) => {
    const { messageId, channel: channelName, timestampMs, user, payload = noPayload } = dto;
    const given: Given = {
      host,
      dto,
      payload,
      common: { id: messageId, messageId, channelName, timestampMs, userModel: modelOf(user) },
      subject: modelOf(subjectOf(dto)),
    };
    // Builders start without waiting for each other, so slow assets of one message don't hold up
    // the requests of the next.
    return builders[channelOf(dto)](given);
  });
  // `Promise.all` keeps the order of the input, however the builders finish, and `flatMap` removes
  // the undefined ones. A builder that throws would make the whole batch fail, not just its own
  // message.
  return (await Promise.all(built)).flatMap((message) => message ?? []);
}
