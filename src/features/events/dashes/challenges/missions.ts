import { afterReels } from '../../../../machine/api.ts';
import { type Host, perSession } from '../../../../runtime/host.ts';
import { clamp, wholePercent } from '../../../../runtime/numbers.ts';
import { mapped, Observable, stateSwitch } from '../../../../runtime/observable.ts';
import { type Achievement, achievements, followAchievements } from '../../../albums/achievements/api.ts';
import { type DashesMissionType, missionPriority } from '../api.ts';
import { log } from '../log.ts';
import type { DashesChallenge } from '../server.ts';
import { challenges, startReadyChallenges } from './challenges.ts';
import { type Challenges, type ChallengeSet, supportsProgress } from './model.ts';

/** How far the player is with a challenge. */
export interface MissionProgress {
  readonly achievement: Achievement;
  /** From 0 to 100. */
  readonly percentage: number;
  /** So many spins are left of so many. Without a limit there is none. */
  readonly spins: { readonly left: number; readonly limit: number } | undefined;
}
/** Of the day, or of the super dash. */
export type MissionChallenge = Omit<DashesChallenge, 'type'>;
/** The mission of one set, for whatever shows only one: the machine's icon, the side panel. */
export interface DashesMission {
  readonly type: DashesMissionType;
  readonly challenge: MissionChallenge;
  /** Only one more of its set is to be done. */
  readonly isLast: boolean;
  readonly progress: MissionProgress | undefined;
}
export type DashesMissions = Readonly<Partial<Record<DashesMissionType, DashesMission | undefined>>>;

export function progressOf(achievement: Achievement): MissionProgress {
  const { progress, target, eventsCount, conditions } = achievement;
  const limit = conditions?.['spinsLimit'];
  return {
    achievement,
    percentage: target > 0 ? wholePercent(clamp(progress / target, 0, 1)) : 100,
    spins: limit ? { left: Math.max(0, limit - eventsCount), limit } : undefined,
  };
}
export const isOver = ({ percentage, spins }: MissionProgress) => percentage >= 100 || spins?.left === 0;

const missionIn = (set: ChallengeSet, type: DashesMissionType, known: readonly Achievement[]): DashesMission | undefined => {
  const { currentChallenge: challenge, finishedCount, totalCount } = set;
  if (!challenge || challenge.status === 'LOCKED') return undefined;
  const achievement = supportsProgress(challenge) ? known.find(({ id }) => id === challenge.achievementId) : undefined;
  return { type, challenge, isLast: finishedCount === totalCount - 1, progress: achievement && progressOf(achievement) };
};

const newestMissions = perSession(() => new Observable<DashesMissions>({}));
/** The super dash puts its own beside them. */
export const setMission = (host: Host, type: DashesMissionType, mission: DashesMission | undefined): void =>
  void (host.get(newestMissions).value = { ...host.get(newestMissions).value, [type]: mission });
export const shownMissions = afterReels<DashesMissions>(newestMissions, {});

/** Where there is room for one mission only, the one that matters most. */
export const leadingMission = (missions: DashesMissions): DashesMission | undefined =>
  Object.values(missions)
    .filter((one) => one !== undefined)
    .sort((a, b) => missionPriority[b.type] - missionPriority[a.type])[0];

/** A new answer brings the same missions at another millisecond. */
const stepOf = (now: Challenges | undefined) =>
  now && [now.regular, now.power].flatMap((set) => set.challenges.map(({ id, status, rewardId }) => `${id} ${status} ${rewardId}`)).join();

const runningIn = (now: Challenges | undefined) =>
  [now?.regular, now?.power].flatMap((set) => set?.currentChallenge ?? []).filter(supportsProgress);
const countedIn = (running: readonly DashesChallenge[]) => running.map(({ achievementId }) => achievementId);

/** After more spins have been bought: the limit stands in what the server counts, not in the mission. */
export async function renewMissions(host: Host): Promise<void> {
  const running = runningIn(await host.ask(challenges));
  if (running.length > 0) await host.get(achievements(countedIn(running))).refresh();
  await host.get(challenges).refresh();
}

const startAgainMs = 30_000;
/** Until a mission has begun, the player's spins don't count for it. */
async function startReady(me: Host): Promise<void> {
  try {
    await startReadyChallenges(me);
  } catch (error) {
    if (me.ended) return;
    log.error('Error starting the challenges that are ready:', error);
    me.start(async (later) => {
      await later.delay(startAgainMs);
      await startReady(later);
    });
  }
}

/** Keeps the missions true: begins those that are ready, and asks what has come of one that is over. */
export async function followMissions(host: Host): Promise<void> {
  host.own(() => void (host.get(newestMissions).value = {}));
  stateSwitch(host, mapped(host.get(challenges), stepOf), async (me) => {
    await startReady(me);
    const now = me.get(challenges).value;
    const running = runningIn(now);
    const show = (known: readonly Achievement[]) => {
      const today = {
        REGULAR: now && missionIn(now.regular, 'REGULAR', known),
        POWER: now && missionIn(now.power, 'POWER', known),
      };
      // Both at once: between the last regular one and the first power one the day has no gap.
      me.get(newestMissions).value = { ...me.get(newestMissions).value, ...today };
      const ended = known.filter((one) => isOver(progressOf(one)));
      if (ended.some(({ id }) => running.some((one) => one.achievementId === id && one.status === 'RUNNING')))
        me.start(() => me.get(challenges).refresh());
    };
    if (running.length === 0) return show([]);
    await me.ask(achievements(countedIn(running))).catch((error: unknown) => {
      if (me.ended) return;
      log.error('Error getting progress and rewards for current challenge:', error);
      show([]);
    });
    followAchievements(me, countedIn(running), show);
  });
  await host.ask(challenges);
}
