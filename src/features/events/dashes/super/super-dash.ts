import { hasFlag } from '../../../../framework/feature.ts';
import { clock } from '../../../../runtime/clock.ts';
import type { Host } from '../../../../runtime/host.ts';
import { live, untold, updating } from '../../../../runtime/live.ts';
import { mapped, stateSwitch } from '../../../../runtime/observable.ts';
import { orNothing } from '../../../../runtime/server.ts';
import { achievements, followAchievements } from '../../../albums/achievements/api.ts';
import { type TimeChallenge, TimeChallengeMoved, TimeChallenges } from '../../time-challenges/api.ts';
import { SuperChallenges } from '../api.ts';
import { announced, challenges } from '../challenges/challenges.ts';
import { isOver, type MissionChallenge, type MissionProgress, progressOf, setMission } from '../challenges/missions.ts';
import { log } from '../log.ts';
import { sharpDasher, shownBooster } from './booster.ts';
import { type SuperChallengeState, SuperDashServer, superDashKey } from './server.ts';

/** One long mission behind those of the day. */
export interface SuperDashInfo {
  readonly status: 'LOCKED' | 'ACTIVE';
  readonly expiration: number;
  /** The missions of the day that open it. */
  readonly opensAfter: { readonly progress: number; readonly target: number } | undefined;
  /** The player may take another one in its place, where the operators let them. */
  readonly canChange: boolean;
  readonly challenge: TimeChallenge | undefined;
}

export function superDashFrom({ ttl, conditions }: SuperChallengeState, challenge: TimeChallenge | undefined): SuperDashInfo {
  const { completed, skip } = conditions ?? {};
  return {
    status: completed && completed.progress < completed.target ? 'LOCKED' : 'ACTIVE',
    expiration: clock.now() + ttl,
    opensAfter: completed,
    canChange: skip === undefined || skip.progress < skip.target,
    challenge,
  };
}

/** The next moment at which its timer has run out. */
export const superDashEnd = ({ expiration, challenge }: SuperDashInfo): number =>
  challenge?.expiration !== undefined && challenge.expiration > clock.now() ? challenge.expiration : expiration;

const load = async (host: Host, asked?: SuperChallengeState) => {
  log.info('Refreshing SuperDash infos');
  const [state, told] = await Promise.all([
    asked ?? host.ask(orNothing(SuperDashServer.state)),
    host.ask(orNothing(TimeChallenges.get), { key: superDashKey }),
  ]);
  return state && superDashFrom(state, told?.challenge);
};

/** Nothing while there is none, or none that makes sense. */
export const superDash = live<SuperDashInfo | undefined>(announced(SuperChallenges, { ask: (host) => load(host) }), {
  movedBySpins: true,
  freshUntil: (now) => (now ? superDashEnd(now) : clock.now() + 60_000),
});

/** Takes another one in its place, also if the player leaves the screen meanwhile. */
export const changeSuperDash = updating(
  superDash,
  {
    async ask(session: Host) {
      const state = await session.ask(SuperDashServer.change);
      return state && load(session, state);
    },
  },
  (now) => now ?? untold,
);

const noMission = { achievementId: '', rewardId: '', bundleId: '', assetKeys: [] };
/** Before the missions of the day have opened it. */
export const lockedMission: MissionChallenge = { id: -1, index: 0, status: 'LOCKED', extendable: false, ...noMission };
/** In the words of the daily missions. */
export const missionFrom = ({ status, mission, assetKeys = [] }: TimeChallenge): MissionChallenge => ({
  id: -1,
  index: 0,
  status: status === 'COLLECT_REWARD' ? 'FINISHED' : 'RUNNING',
  extendable: true,
  ...(mission ?? noMission),
  assetKeys: [...assetKeys, ...(mission?.assetKeys ?? [])],
});

/** How far one is that is counted as no achievement. */
const ownProgress = ({ progress, target }: TimeChallenge): MissionProgress | undefined =>
  target > 0
    ? progressOf({ id: '', uniqueId: '', type: '', description: '', progress, target, eventsCount: 0, conditions: {}, timestamp: 0 })
    : undefined;

const stepOf = (now: SuperDashInfo | undefined) => {
  const [challenge, mission] = [now?.challenge, now?.challenge?.mission];
  const progress = mission?.achievementId ? '' : challenge?.progress;
  return now && [now.status, challenge?.status, mission?.achievementId, mission?.rewardId, progress].join();
};

/** After more spins have been bought for it. */
export async function renewSuperDash(host: Host): Promise<void> {
  const { achievementId } = (await host.ask(superDash))?.challenge?.mission ?? noMission;
  if (achievementId) await host.get(achievements([achievementId])).refresh();
  await host.get(superDash).refresh();
}

/** Keeps the mission of the super dash beside those of the day, and asks what has come of one that is over. */
export async function followSuperDash(host: Host): Promise<void> {
  if (!hasFlag(host, 'superDash')) return;
  host.get(shownBooster);
  const now = host.get(superDash);
  let finished: number | undefined;
  host.get(challenges).watch(host, (today) => {
    const before = finished;
    finished = today?.regular.finishedCount;
    if (before !== undefined && before !== finished && now.isKnown && now.value?.status === 'LOCKED') host.start(() => now.refresh());
  });
  host.on(TimeChallengeMoved, ({ key }) => void (key === superDashKey && host.start(() => now.refresh())));
  stateSwitch(host, mapped(now, stepOf), async (me) => {
    const challenge = now.value?.status === 'ACTIVE' ? now.value.challenge : undefined;
    if (!challenge || (challenge.status !== 'PROGRESS' && challenge.status !== 'COLLECT_REWARD')) return setMission(me, 'SUPER', undefined);
    const mission = { type: 'SUPER', challenge: missionFrom(challenge), isLast: false } as const;
    const { achievementId } = mission.challenge;
    if (!achievementId) return setMission(me, 'SUPER', { ...mission, progress: ownProgress(challenge) });
    await me.ask(achievements([achievementId])).catch((error: unknown) => {
      if (me.ended) return;
      log.error('Error getting the progress of the super dash:', error);
      setMission(me, 'SUPER', { ...mission, progress: undefined });
    });
    followAchievements(me, [achievementId], ([known]) => {
      const progress = known && progressOf(known);
      const isOutOfSpins = progress?.spins?.left === 0 && progress.percentage < 100;
      const status = isOutOfSpins && mission.challenge.status === 'RUNNING' ? 'FAILED' : mission.challenge.status;
      setMission(me, 'SUPER', { ...mission, challenge: { ...mission.challenge, status }, progress });
      if (progress && isOver(progress) && !isOutOfSpins && challenge.status === 'PROGRESS') me.start(() => now.refresh());
    });
  });
  for (const asked of [challenges, superDash, sharpDasher]) host.start((me) => me.ask<void, unknown>(asked)); // one may fail without the others
}
