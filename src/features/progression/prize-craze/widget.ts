import { addToShowingQueue } from '../../../framework/widgets/notices.ts';
import { widget } from '../../../framework/widgets/widget.ts';
import type { Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { shareOf, wholePercent } from '../../../runtime/numbers.ts';
import { words } from '../../../runtime/words.ts';
import { challengeDescription } from '../challenge-rules/api.ts';
import { missionsItem } from '../missions-center/api.ts';
import { openArena } from './arena.ts';
import { areAllMissionsCompleted, claimable, getFirstMissionInProgress, isMissionCompleted, isTerminal } from './model.ts';
import { reloadPrizeCrazeState, shownState } from './state.ts';
import { fiesta, logo } from './theme.ts';

export const prizeCrazeWidget = widget({
  type: 'PRIZE_CRAZE',
  title: 'prizeCraze_title',
  logo,
  theme: fiesta,
  source: shownState,
  open: openArena,
  state(state, host) {
    if (isTerminal(state)) return false;
    const [mission, prizes] = [getFirstMissionInProgress(state), claimable(state).length];
    const look = { until: state.endsAt, dot: prizes, frame: prizes > 0 ? 'shining' : 'plain' };
    if (!mission) return { ...look, action: words(host, 'prizeCraze_claim') };
    const progress = shareOf(mission.progress, mission.target, 1);
    return { ...look, progress, counter: `${wholePercent(progress)}%` };
  },
});

export const prizeCrazeMission = missionsItem(shownState, (state, host) => {
  if (isTerminal(state)) return undefined;
  const [mission, isReady] = [getFirstMissionInProgress(state), claimable(state).length > 0];
  return {
    id: 'PRIZE_CRAZE',
    title: words(host, 'prizeCraze_title'),
    description: (mission && challengeDescription(host, mission)) ?? words(host, 'prizeCraze_prizesWait'),
    prize: logo,
    progress: mission && shareOf(mission.progress, mission.target, 1),
    until: state.endsAt,
    isReady,
    checkIt: openArena,
  };
});

const notify = (host: Host, type: string, content: string) =>
  addToShowingQueue(host, 'PRIZE_CRAZE', { content, type, focusWidget: true, isUrgent: true });

const startLog = logger('MissionStart', Category.FEATURE);
const completedLog = logger('MissionCompleted', Category.FEATURE);
const allCompletedLog = logger('AllMissionsCompleted', Category.FEATURE);

function missionStartedNotice(host: Host): void {
  const announced = new Set<string>();
  host.get(shownState).watch(host, (state) => {
    const mission = getFirstMissionInProgress(state);
    const text = mission && !announced.has(mission.uniqueId) && challengeDescription(host, mission);
    if (!mission || !text) return;
    startLog.info(`New mission started - ${mission.uniqueId}: ${text}`);
    notify(host, 'PrizeCrazeMissionStarted', text);
    announced.add(mission.uniqueId);
  });
}

function firstMissionCompletedNotice(host: Host): void {
  const state = host.get(shownState);
  if (state.value.missions.some(isMissionCompleted)) return;
  const stop = host.on(state.changed, ({ missions }) => {
    const mission = missions.find(isMissionCompleted);
    if (!mission) return;
    stop();
    completedLog.info(`First mission completed - ${mission.uniqueId}`);
    notify(host, 'PrizeCrazeFirstMissionCompleted', words(host, 'prizeCraze_firstCompleted'));
  });
}

function allMissionsCompletedNotice(host: Host): void {
  const state = host.get(shownState);
  if (areAllMissionsCompleted(state.value)) return;
  const stop = host.on(state.changed, (now) => {
    if (!areAllMissionsCompleted(now)) return;
    stop();
    allCompletedLog.info('All missions completed!');
    notify(host, 'PrizeCrazeAllMissionsCompleted', words(host, 'prizeCraze_allCompleted'));
  });
}

/** For one visit to a machine. The cheer for a mission comes before the news of the next one. */
export async function widgetNotices(host: Host): Promise<void> {
  await reloadPrizeCrazeState(host);
  firstMissionCompletedNotice(host);
  allMissionsCompletedNotice(host);
  missionStartedNotice(host);
}
