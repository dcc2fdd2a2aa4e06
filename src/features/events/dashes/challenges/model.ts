import { clock } from '../../../../runtime/clock.ts';
import type { DashesChallenge, RegularChallengesRecord } from '../server.ts';

/** The regular missions of the day, or the power ones behind them. */
export interface ChallengeSet {
  readonly challenges: readonly DashesChallenge[];
  /** The one that the player works on, or whose reward waits for them. */
  readonly currentChallenge: DashesChallenge | undefined;
  readonly finishedCount: number;
  readonly totalCount: number;
  readonly uncompletedCount: number;
  readonly allCompleted: boolean;
}
export interface Challenges {
  readonly regular: ChallengeSet;
  readonly power: ChallengeSet;
  readonly allCompleted: boolean;
  readonly endsAt: number;
}

type Standing = Pick<DashesChallenge, 'status' | 'rewardId'>;
export const hasReward = ({ rewardId }: Pick<Standing, 'rewardId'>): boolean => rewardId !== '';
export const supportsProgress = ({ status }: Standing): boolean => status === 'RUNNING' || status === 'FAILED';
export const isAvailableForCollect = (challenge: Standing): boolean => challenge.status === 'FINISHED' && hasReward(challenge);

/**
 * The missions in the order in which they are played. The server may tell more ways to be done than we know, and they read
 * as locked: what stands before a mission that has begun is behind the player.
 */
function inOrder(challenges: readonly DashesChallenge[]): DashesChallenge[] {
  const sorted = [...challenges].sort((a, b) => Number(a.type === 'POWER') - Number(b.type === 'POWER') || a.index - b.index);
  const newest = sorted.findLastIndex(({ status }) => status !== 'LOCKED');
  return sorted.map((one, place) => (one.status === 'LOCKED' && place < newest ? { ...one, status: 'FINISHED', rewardId: '' } : one));
}

function setOf(all: readonly DashesChallenge[], type: DashesChallenge['type']): ChallengeSet {
  const challenges = all.filter((one) => one.type === type);
  const finishedCount = challenges.filter(({ status }) => status === 'FINISHED').length;
  return {
    challenges,
    currentChallenge: challenges.find((one) => one.status !== 'FINISHED' || hasReward(one)),
    finishedCount,
    totalCount: challenges.length,
    uncompletedCount: challenges.length - finishedCount,
    allCompleted: finishedCount === challenges.length,
  };
}

export function challengesFrom({ ttl, challenges }: RegularChallengesRecord): Challenges {
  const all = inOrder(challenges);
  const [regular, power] = [setOf(all, 'REGULAR'), setOf(all, 'POWER')];
  return { regular, power, allCompleted: regular.allCompleted && power.allCompleted, endsAt: clock.now() + ttl };
}
