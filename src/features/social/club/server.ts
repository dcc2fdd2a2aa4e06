import { endsIn, flag, ifTold, int, list, maybe, must, num, type Of, oneOf, text } from '../../../runtime/record.ts';
import { get, message, post, server } from '../../../runtime/server.ts';
import { Sku } from '../../../store/rewards/api.ts';

export const benefitTypes = ['PURCHASE', 'TIME_BONUS', 'LEVEL_UP', 'CASHBACK'] as const;
export type BenefitType = (typeof benefitTypes)[number];

/** Something that has happened to the membership, and waits until the arena has shown it. */
const ClubAction = {
  guid: must(text),
  level: int,
  type: oneOf('UNKNOWN', 'ENTRANCE', 'SAFE_POINT', 'FINAL_PRIZE', 'LEVEL_UPGRADE', 'LEVEL_MAINTAIN'),
  bundle: { allSkuUnits: list(Sku) },
};
export type ClubAction = Of<typeof ClubAction>;

export const ClubV2Info = {
  /** From 0, out of the club, to 3. */
  status: { currentLevel: int, expirationTs: endsIn },
  /** With `threshold` points the final prize is won; for others, the membership. */
  pointsBar: { points: num, threshold: num },
  clubActions: list(ClubAction),
  hasRedDotActions: flag,
  isMaxedOut: flag,
  isOutOfClub: flag,
  /** Of each class, from the lowest. */
  classes: list({ level: int, benefits: list({ type: must(oneOf(...benefitTypes)), percent: num }), finalPrize: list(Sku) }),
  /** Club points count double there today. */
  aceMachineId: int,
};
export type ClubV2Info = Of<typeof ClubV2Info>;

/** What raises a feature for members, in percent. */
const Entry = { percent: num };
const PerFeatureEntries = {
  doubleXp: Entry,
  megaBonus: Entry,
  goldenSpin: Entry,
  lottoBonus: Entry,
  lottoBonusPremium: Entry,
  cashback: Entry,
  paymentPage: Entry,
  machine: { machineIds: list(int) },
  specialBonus: Entry,
  glimCards: Entry,
};
export type PerFeatureEntries = Of<typeof PerFeatureEntries>;

export const ruleTypes = [
  'ENTRY_POINTS',
  'MEMBERSHIP_DAYS',
  'SAFE_POINT_PERCENT',
  'SPINS_PER_POINT',
  'POINTS_PER_DOLLAR',
  'CASHBACK_DAYS',
] as const;
export type RuleType = (typeof ruleTypes)[number];

const ClubMission = { id: must(text), counts: text, progress: num, target: num, points: num, isCollected: flag };
export type ClubMission = Of<typeof ClubMission>;

const ClubMessage = {
  guid: must(text),
  type: must(oneOf('TIME_IS_UP', 'SECOND_PASS')),
  /** Of a second pass: all days in the club, those that were left of the first, and the points that it has brought. */
  daysInClub: int,
  daysInSecondPass: int,
  points: num,
  coins: num,
};
export type ClubMessage = Of<typeof ClubMessage>;

/** What the club's pages tell. */
export const GlimClubData = {
  inClub: flag,
  inClubUntil: endsIn,
  /** A taste of the membership for those outside. */
  isBonusMode: flag,
  bonusModeUntil: endsIn,
  machineBenefits: list({ machineId: must(int) }),
  perFeature: PerFeatureEntries,
  rules: list({ type: must(oneOf(...ruleTypes)), value: num }),
  missions: list(ClubMission),
  messages: list(ClubMessage),
};
export type GlimClubData = Of<typeof GlimClubData>;

export const ClubServer = server('stage_data:club_service_path', {
  info: get('club/info', {}, ClubV2Info),
  /** The player has opened the arena, so nothing is new any more. */
  seen: post('club/seen', {}, ifTold(ClubV2Info), { isRepeatable: true }),
  /** Nothing for players without a club. */
  data: get('club/data', {}, { club: maybe(GlimClubData) }),
  collectMission: post('club/mission', { id: must(text) }, { club: maybe(GlimClubData) }, { isRepeatable: true }),
  /** The player has read a message. */
  read: post('club/read', { guid: must(text) }, { club: maybe(GlimClubData) }, { isRepeatable: true }),
  /** Pays what an action brings, once, and drops it. */
  collect: post('club/collect', { guid: must(text) }, { rewards: list(Sku), info: ifTold(ClubV2Info) }, { isRepeatable: true }),
});
export const ClubChanged = message('club.changed', ClubV2Info);
