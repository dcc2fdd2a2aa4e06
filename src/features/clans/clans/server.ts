import { flag, int, list, maybe, moment, must, num, type Of, oneOf, or, text } from '../../../runtime/record.ts';
import { get, message, post, server } from '../../../runtime/server.ts';
import { Sku } from '../../../store/rewards/api.ts';

/** Anybody joins a public clan at once. Of a private one an admin lets them in, and a closed one takes nobody. */
export const clanTypes = ['PUBLIC', 'PRIVATE', 'CLOSED'] as const;
export type ClanType = (typeof clanTypes)[number];
/** A kind of clan that this version doesn't know may be asked: its server decides. */
export const clanTypeOf = (type: string): ClanType => clanTypes.find((one) => one === type) ?? 'PRIVATE';

/** What a clan is to the player. */
const ClanUserStatus = oneOf('UNKNOWN', 'REQUESTED', 'JOINED');
export type ClanUserStatus = Of<typeof ClanUserStatus>;
export const ClanUserRole = oneOf('GUEST', 'MEMBER', 'ADMIN');
export type ClanUserRole = Of<typeof ClanUserRole>;

export const ClanDto = {
  clanId: must(text),
  name: text,
  description: text,
  avatarId: text,
  /** As the server calls it, since it is sent back and travels in links; see `clanTypeOf`. */
  type: text,
  joinRestrictions: { minLevel: int },
  memberCount: int,
  memberCapacity: int,
  /** The number of a tier; see `tierNumbered`. */
  minTierToJoin: int,
  createdTsMillis: int,
};
export type ClanDto = Of<typeof ClanDto>;

const UserInfo = { name: text, avatarImageCustom: text, photoUrl: text };
const Member = { userId: must(text), role: ClanUserRole, points: num, online: flag, userInfo: maybe(UserInfo) };
export type ClanMemberDto = Of<typeof Member>;

export const UserClanStatusesDto = {
  /** The `role` counts where there is no `userRole`. */
  statuses: list({ clanId: must(text), status: ClanUserStatus, userRole: maybe(ClanUserRole), role: maybe(ClanUserRole) }),
};

/** What the player decides about their clan. */
const ClanProfile = { name: must(text), description: text, avatarId: text, type: text, minTierToJoin: int };
export type ClanProfile = Of<typeof ClanProfile>;

/** Why the server says no. */
export const clanErrors = {
  CLAN_IS_GONE: 2850001,
  CLAN_IS_FULL: 2850002,
  CLAN_IS_CLOSED: 2850003,
  TIER_IS_TOO_LOW: 2850004,
  LEVEL_IS_TOO_LOW: 2850005,
  NOT_IN_CLAN: 2850006,
  NOT_ALLOWED: 2850007,
  NAME_IS_TAKEN: 2850008,
  TEXT_IS_REFUSED: 2850009,
  NO_CLAN_FITS: 2850010,
} as const;
export type ClanError = keyof typeof clanErrors;

// Done twice is the same as done once, so a lost answer may be asked for again.
const repeatable = { isRepeatable: true } as const;

export const ClansServer = server('stage_data:clans_service_path', {
  statuses: get('user/statuses', {}, UserClanStatusesDto),
  clan: get('clans/{clanId}', { clanId: must(text) }, maybe(ClanDto)),
  clans: get('clans', { clanIds: list(text) }, maybe(list(ClanDto))),
  /** Who asks to be let into the clan that the player leads. */
  joinRequests: get('clans/my/requests', {}, { users: list({ userId: must(text), userInfo: UserInfo }) }),
  members: get('clans/{clanId}/members', { clanId: must(text) }, { members: maybe(list(Member)) }),
  /** The clans that suit the player, or those with this text in their name. */
  find: get('matching', { name: text, offset: int }, { clansIds: list(text), nextOffset: int }),

  join: post('clans/{clanId}/join', { clanId: must(text) }, {}, repeatable),
  cancelJoining: post('clans/{clanId}/cancel', { clanId: must(text) }, {}, repeatable),
  quickJoin: post('user/quick-join', {}, { clanId: must(text) }, { hasGuid: true }),
  leave: post('user/leave', {}, {}, repeatable),
  kickOut: post('clans/my/members/{userId}/kick-out', { userId: must(text) }, {}, repeatable),
  create: post('clans', ClanProfile, ClanDto, { hasGuid: true }),
  update: post('clans/my', ClanProfile, ClanDto, repeatable),

  /** Whether these texts may be shown to others. Who doesn't say so has nothing against them. */
  moderate: post('content/moderate', { content: { parts: list(text) } }, { isAllowed: or(flag, true) }, repeatable),
  confirmMessage: post('user/confirmMessage/{messageId}', { messageId: must(text) }, {}, { ...repeatable, isInQuery: true }),
});

/** An admin's answer to somebody who asks to join. */
const answering = { ...repeatable, isInQuery: true, expectsNonSuccess: true, withoutCache: true } as const;
export const ClansServer2 = server(
  'stage_data:clans_service_pathv_2',
  {
    confirm: post('public/v2/clans/my/members/{userId}/confirm', { userId: must(text) }, {}, answering),
    reject: post('public/v2/clans/my/members/{userId}/reject', { userId: must(text) }, {}, answering),
  },
  'SIMPLE',
);

/** Nobody tells the id of the cycle that runs; it is asked for by this word. One that is over is asked for by its id. */
export const currentCycle = 'current';
const ChestCycle = {
  cycleId: text,
  clanId: text,
  cycleEndTimestampUtc: moment,
  /** The dynamic asset with the texts and pictures of the cycle. */
  generalAssetId: text,
  /** Enough members play that the chests are paid. */
  isClanEligible: flag,
  /** From the first to the last. Each member reaches them with points of their own. */
  chests: list({ assetId: text, fromUserPoints: num, rewards: list(Sku) }),
  /** Whether the player may take the chests that they have reached before the cycle is over. Who has done so gets no more until the next one. */
  redeemOffer: oneOf('NONE', 'ACTIVE', 'ACTIVE_EXPIRED', 'BOUGHT'),
  /** `place` is 0 for who has no points yet. Who takes no part in the ranking has neither medal nor prizes, whatever their place. */
  users: list({ userId: must(text), points: num, place: int, isLeaderBoardParticipant: flag, rewards: list(Sku) }),
};
export type ClanChestCycle = Of<typeof ChestCycle>;
/** The rewards of that cycle have been collected before, which is fine. */
export const CHEST_REWARD_COLLECTION_FALLBACK = 2860002;

/** What the player has won in a cycle that is over. */
export const ClanChestsFinish = {
  /** By it the rewards are collected. */
  rewardId: must(text),
  /** The best chest that the player has reached; empty for who has reached none. */
  assetId: text,
  /** What they have earned in the cycle. */
  points: num,
  /** From 1; 0 for who has no place in the ranking. */
  place: int,
  rewards: list(Sku),
  /** For their place. */
  leaderRewards: list(Sku),
};
export type ClanChestsFinish = Of<typeof ClanChestsFinish>;
export const ClanChestsCycleFinished = message('clan-chests.cycle-finished', ClanChestsFinish, 'UNHEARD');

/** The clan has earned so much that the chests of this cycle are paid. */
export const ClanChestsEligible = message('clan-chests.clan-eligible', {}, 'UNHEARD');

export const ClanChestsServer = server('stage_data:clan_chests_service_path', {
  cycle: get('cycle/{cycleId}', { cycleId: must(text) }, ChestCycle, { isForm: true }),
  collect: post('reward/{cycleId}', { cycleId: must(text) }, {}, { ...repeatable, isInQuery: true }),
});

export const ClanChallengesServer = server(
  'stage_data:clan_challenges_server_path',
  {
    collect: post(
      'v2/collect',
      { clanId: must(text), challengeId: must(text), rewardId: must(text) },
      { rewards: list(Sku) },
      { ...repeatable, withoutCache: true },
    ),
  },
  'SIMPLE',
);

/** Something about the player's clan has changed while they play: they are in, out, or somebody else has come or gone. */
export const ClanStatusChanged = message(
  'clans.user-status-changed',
  {
    clanId: must(text),
    clanName: text,
    reason: oneOf('MEMBERS_CHANGED', 'CLAN_EDITED', 'ROLE_CHANGED', 'ACCEPTED', 'REJECTED', 'CLOSED', 'KICKED_OUT'),
  },
  'UNHEARD',
);
