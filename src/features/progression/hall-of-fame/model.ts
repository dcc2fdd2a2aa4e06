import { clock, msBefore1970 } from '../../../runtime/clock.ts';
import { endsIn, type Field, flag, int, list, maybe, moment, must, num, type Of, oneOf, or, text } from '../../../runtime/record.ts';
import { validateTemplate } from '../challenge-rules/api.ts';

/** By this name server and inventory know what belongs to the hall of fame. */
export const FEATURE = 'hall-of-fame';
/** The trophy of a challenge whose last milestone is reached. */
const MAX_TROPHY = 5;

/** In the order in which a milestone goes through them. */
const statuses = ['PROGRESS', 'COMPLETED', 'REWARDED', 'EXPIRED'] as const;

const challenge = {
  id: must(int),
  type: text,
  /** Pictures of its own, where it has any. */
  assetKey: text,
  /** How many milestones lie behind the player. */
  milestoneId: int,
  milestones: or(int, 1),
  /** Each milestone has its own; by it messages, stores and lists are matched. */
  milestoneConfigId: must(int),
  /** Texts, or keys of texts. */
  name: text,
  description: text,
  status: oneOf(...statuses),
  progress: num,
  target: must(num),
  bundleId: int,
  rewardId: int,
  /** It comes at some time and soon ends. */
  promo: flag,
  /** 0 where it can be played in any machine. */
  machineId: int,
};
export const ChallengeRecord = { ...challenge, startInSec: num, endInSec: num };
export type ChallengeRecord = Of<typeof ChallengeRecord>;
export const SeasonalChallenge = { ...challenge, startTime: num, endTime: num };
export type SeasonalChallenge = Readonly<Of<typeof SeasonalChallenge>>;

export function buildSeasonalChallenge({ startInSec, endInSec, ...known }: ChallengeRecord): SeasonalChallenge {
  const [startTime, endTime] = [startInSec, endInSec].map((seconds) => clock.now() + 1000 * seconds) as [number, number];
  return { ...known, description: validateTemplate(known.description) ? known.description : '', startTime, endTime };
}

export const isActivePromoChallenge = ({ promo, status }: SeasonalChallenge): boolean => promo && status === 'PROGRESS';
export const expired = (one: SeasonalChallenge): SeasonalChallenge => ({ ...one, status: 'EXPIRED', endTime: clock.now() });
/** The trophy that its milestone brings, from 1. */
export const trophyOf = ({ milestoneId, milestones }: SeasonalChallenge): number =>
  milestoneId === milestones ? MAX_TROPHY : Math.min(milestoneId + 1, MAX_TROPHY);

export const medalTypes = ['BRONZE', 'SILVER', 'GOLD'] as const;
export type MedalType = (typeof medalTypes)[number];

/** How far the player is with the medals of one machine. */
export const MachineRecord = {
  machineId: must(int),
  earned: int,
  total: int,
  /** In percent, of the medal that comes next. */
  progress: num,
};
export type MachineRecord = Of<typeof MachineRecord>;

/** `description`: a text or its key, for a type that this client doesn't know. */
export const AllTimeRecord = { challengeId: must(int), type: text, value: num, description: maybe(text) };
export type AllTimeRecord = Of<typeof AllTimeRecord>;

/** Some servers write 0, or the first day of the year 1, where nothing ends. */
const endIfAny: Field<number | undefined> = (raw, at) => ([0, -msBefore1970].includes(moment(raw, at)) ? undefined : endsIn(raw, at));

const marketStatuses = ['NOT_ENOUGH_POINTS', 'PURCHASABLE', 'PURCHASE_LIMIT_REACHED'] as const;
const MarketReward = {
  id: int,
  bundleId: must(int),
  price: num,
  position: int,
  status: oneOf(...marketStatuses),
  isTimeLimited: flag,
  expireDateUtc: endIfAny,
  purchaseCount: maybe({ current: int, max: int }),
};
export type MarketReward = Of<typeof MarketReward>;
export const Market = { points: num, expiration: endsIn, assetId: text, rewards: list(MarketReward) };
export type Market = Of<typeof Market>;

export const Info = {
  rank: maybe({ years: int, userName: text, avatarUrl: text }),
  season: maybe({ id: int, endsIn, starterKitEnable: flag, assetId: text }),
  market: maybe(Market),
  /** The last one, while it still has a bonus for the player. */
  passedSeason: maybe({ id: int }),
  seasonChallenges: list(ChallengeRecord),
  machineChallenges: list(MachineRecord),
  allTimeChallenges: list(AllTimeRecord),
};
export type HallOfFameInfo = Omit<Of<typeof Info>, 'seasonChallenges'> & { readonly seasonChallenges: readonly SeasonalChallenge[] };

export const buildInfo = (answer: Of<typeof Info>): HallOfFameInfo => ({
  ...answer,
  seasonChallenges: answer.seasonChallenges.map(buildSeasonalChallenge),
});

export const EMPTY_INFO: HallOfFameInfo = buildInfo({
  rank: undefined,
  season: undefined,
  market: undefined,
  passedSeason: undefined,
  seasonChallenges: [],
  machineChallenges: [],
  allTimeChallenges: [],
});

type Progress = Pick<SeasonalChallenge, 'milestoneConfigId' | 'progress'> & Partial<Pick<SeasonalChallenge, 'status'>>;

/** Progress and statuses only move on, so news that comes late or twice does no harm. */
export function advanced(info: HallOfFameInfo, news: readonly Progress[]): HallOfFameInfo {
  const seasonChallenges = info.seasonChallenges.map((one) => {
    const { progress, status = one.status } = news.find(({ milestoneConfigId }) => milestoneConfigId === one.milestoneConfigId) ?? one;
    const isFurther = statuses.indexOf(status) > statuses.indexOf(one.status);
    return { ...one, progress: Math.max(progress, one.progress), status: isFurther ? status : one.status };
  });
  return { ...info, seasonChallenges };
}
