/** Challenges that run for some time, by their keys: `await host.ask(TimeChallenges.get, { key: 'bet-index-missions' })`. */

import { endsIn, int, list, maybe, must, num, type Of, or, text } from '../../../runtime/record.ts';
import { get, message, server } from '../../../runtime/server.ts';
import { Sku } from '../../../store/rewards/api.ts';

export { onRewardsToBonus } from './rewards-to-bonus.ts';
/** The name under which the server puts the rewards of the missions for higher bets together. */
export const betIndexFeature = 'BetIndex';

const TimeChallenge = {
  /** The place among a machine's bets from which on spins count. */
  betIndex: int,
  /** NONE, PROGRESS, COMPLETED, COLLECT_REWARD, EXPIRED, or one that a newer server has: the log tells its name. */
  status: or(text, 'NONE'),
  progress: num,
  target: num,
  expiration: maybe(endsIn),
  /** Where it is played; everywhere without one. */
  betIndexMachines: list(int),
  /** Pictures of the operators. */
  assetKeys: maybe(list(text)),
  /** Of one that is counted as an achievement, and whose reward the player collects. */
  mission: maybe({ achievementId: text, rewardId: text, bundleId: text, assetKeys: list(text) }),
};
export type TimeChallenge = Of<typeof TimeChallenge>;

/** What it brings. */
const SuperChallengeInfo = { rewards: list(Sku), minBet: num };
export type SuperChallengeInfo = Of<typeof SuperChallengeInfo>;

export const TimeChallenges = server('stage_data:time_challenges_service_path', {
  get: get('time-challenges/{key}', { key: must(text) }, { challenge: maybe(TimeChallenge) }),
  getInfo: get('super-challenges/{key}/info', { key: must(text) }, { info: maybe(SuperChallengeInfo) }),
});
export const TimeChallengeMoved = message('time-challenge-moved', { key: text, progress: num }, 'UNHEARD');
