import { flag, int, list, maybe, must, num, type Of, oneOf, or, text } from '../../../runtime/record.ts';
import { get, message, post, server } from '../../../runtime/server.ts';
import { AllTimeRecord, ChallengeRecord, Info, Market, medalTypes } from './model.ts';

/** What an answer brings beside rank, season and market. */
export type InfoPart = 'SEASON_CHALLENGES' | 'PROMO_CHALLENGES' | 'MACHINE_CHALLENGES' | 'ALL_TIME_CHALLENGES';

const MachineChallenge = {
  /** From 1. */
  index: must(int),
  state: oneOf('LOCKED', 'UNLOCKED', 'EARNED'),
  earnedTimes: int,
  earnedTs: num,
  /** In percent. */
  progress: num,
  bundleId: int,
  /** Where its medal hangs, from 0. */
  laneId: int,
};
const machine = { group: text, total: int, earned: int, status: text };
/** Without a lowest bet the machine has no medals. */
const ShortInfo = { ...machine, minBetAmount: or(num, -1) };
export type ShortInfo = Readonly<Of<typeof ShortInfo>>;
const FullInfo = { ...machine, machineId: must(int), challenges: list(MachineChallenge), isRecentlyCompleted: flag };
export type FullInfo = Readonly<Of<typeof FullInfo>>;

export const HallOfFameServer = server('stage_data:hall_of_fame_service_path', {
  info: get('hall-of-fame/info', { parts: list(text) }, Info),
  machineShortInfo: get('hall-of-fame/machines/{machineId}/short', { machineId: must(int) }, ShortInfo),
  machineFullInfo: get('hall-of-fame/machines/{machineId}', { machineId: must(int) }, FullInfo),
  // None of these pays twice, so a lost answer may be asked for again.
  starterKit: post('hall-of-fame/starter-kit', {}, { tokens: num }, { hasGuid: true }),
  pastSeasonBonus: post('hall-of-fame/past-season-bonus', {}, { amount: num }, { hasGuid: true }),
  buy: post('hall-of-fame/market/buy', { rewardId: must(int) }, { market: maybe(Market) }, { hasGuid: true }),
});

export const ChallengesUpdated = message('CHALLENGES_UPDATED', {
  feature: text,
  /** By the ids of their milestones. */
  challenges: list({ id: must(int), status: text }),
});
export const ChallengesProgressed = message('CHALLENGES_PROGRESSED', {
  challenges: list({ milestoneConfigId: must(int), progress: num }),
});
export const PromoChallengesStarted = message('PROMO_CHALLENGES_STARTED', { seasonChallenges: list(ChallengeRecord) });
export const AllTimeRecordBreaking = message('ALL_TIME_CHALLENGE_RECORD_BREAKING', AllTimeRecord);

export const MachineChallengeUpdated = message(
  'MACHINE_CHALLENGE_UPDATED',
  { machineIds: list(int), bundleId: int, group: text, trophiesIndex: int, type: oneOf(...medalTypes) },
  'UNHEARD', // each medal is celebrated once
);
export const MachineChallengeProgressed = message('MACHINE_CHALLENGE_PROGRESSED', { machineIds: list(int), progress: num });
