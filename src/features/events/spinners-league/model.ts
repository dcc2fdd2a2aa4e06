import { clock } from '../../../runtime/clock.ts';
import type { ContestRun } from '../../social/contests/api.ts';
import type { LeaguePlace } from './server.ts';

interface SpinnersLeagueUserRankModel {
  /** From 1. */
  readonly rank: number;
  readonly score: number;
  readonly lastAddedScore: number;
  /** What has brought the last points. */
  readonly lastAddedScoreSource: string;
}
export interface SpinnersLeagueActiveRunModel {
  readonly runId: string;
  readonly contestName: string;
  readonly contestType: string;
  readonly tags: readonly string[];
  readonly finishTime: number;
  /** Until then players may join, and come on the board. */
  readonly joinRunFinishTime: number;
  readonly enterBoardFinishTime: number;
  readonly joined: boolean;
  readonly inBoard: boolean;
  readonly durationMs: number;
  readonly scoreThreshold: number | undefined;
  readonly additionalData: unknown;
  readonly user: SpinnersLeagueUserRankModel;
}

export function buildActiveRunModel(run: ContestRun, now = clock.now()): SpinnersLeagueActiveRunModel {
  const { rank = 0, score = 0, prevScore = 0, triggerName = '' } = run.user ?? {};
  return {
    runId: run.runId,
    contestName: run.name,
    contestType: run.contestType,
    tags: run.tags,
    finishTime: now + run.timeToFinishMs,
    joinRunFinishTime: now + run.timeLeftToJoinRunMs,
    enterBoardFinishTime: now + run.timeLeftToEnterBoardMs,
    joined: run.joined,
    inBoard: run.inBoard,
    durationMs: run.durationMs,
    scoreThreshold: run.scoreThreshold ?? undefined,
    additionalData: run.additionalData ?? undefined,
    user: { rank, score, lastAddedScore: score - prevScore, lastAddedScoreSource: triggerName },
  };
}

type Run = SpinnersLeagueActiveRunModel | undefined;
/** Points only grow within a run: what tells of fewer comes late. */
export const mergeRuns = (older: Run, newer: Run): Run =>
  older && newer && (older.runId === newer.runId ? older.user.score > newer.user.score : older.finishTime - newer.finishTime > 60_000)
    ? older
    : newer;

/** Some come too late for a run: they may look on. */
export const canJoin = ({ joined, joinRunFinishTime }: Pick<SpinnersLeagueActiveRunModel, 'joined' | 'joinRunFinishTime'>): boolean =>
  !joined && joinRunFinishTime > clock.now();

/** Percent of the way: onto the board, and from then on to the next one of those who stand there. */
export function progressOf(
  { user, inBoard, scoreThreshold = 0 }: Pick<SpinnersLeagueActiveRunModel, 'user' | 'inBoard' | 'scoreThreshold'>,
  places: readonly Pick<LeaguePlace, 'score'>[],
): number {
  const ahead = places.flatMap(({ score }) => (score > user.score ? score : []));
  const goal = !inBoard ? scoreThreshold : ahead.length > 0 ? Math.min(...ahead) : 0;
  return goal > 0 ? Math.min(100, Math.floor((100 * user.score) / goal)) : 100;
}

export function getUserFullName({ userId, userInfo: { firstName, lastName } }: Pick<LeaguePlace, 'userId' | 'userInfo'>): string {
  return firstName || lastName ? `${firstName} ${lastName}` : `Spinner ${userId.slice(-4)}`;
}
