import type { SceneNode } from '../../../engine/nodes/node.ts';
import { build, label, sceneView, states } from '../../../framework/views/view.ts';
import { widget } from '../../../framework/widgets/widget.ts';
import { clock, countdown, timeText } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import { wholePercent } from '../../../runtime/numbers.ts';
import { stateSwitch } from '../../../runtime/observable.ts';
import { words } from '../../../runtime/words.ts';
import { missionsItem } from '../missions-center/api.ts';
import { openArena } from './arena.ts';
import { isBoosterBought, preloadQuestBoosterPage } from './booster.ts';
import { missionRule } from './missions.ts';
import { currentMachine, currentMission, isOver, missionProgress, type QuestState, waitingReward } from './model.ts';
import { shownQuest } from './state.ts';
import { logo, voyage } from './theme.ts';

const FeatureIcon = sceneView('GlimQuestV3/FeatureWidget/sceneFeatureIcon.object', {
  type: states('widgetType', 'Plain', 'BoosterOffer', 'BoosterActive'),
  timer: label('boosterTimer'),
});

/** The logo, and on it the booster: one that runs, or one that can be had. */
async function featureIcon(host: Host, into: SceneNode): Promise<void> {
  const view = await build(host, FeatureIcon, into);
  const show = async (me: Host, state: QuestState | undefined) => {
    const { status = 'UNKNOWN', expiration = 0 } = state?.progressionBooster ?? {};
    view.type.state = status === 'ACTIVE' ? 'BoosterActive' : 'Plain';
    if (status === 'ACTIVE') countdown(me, { to: () => expiration, tick: (left) => (view.timer.text = ` ${timeText(left)}`) });
    if (status === 'AVAILABLE' && (await preloadQuestBoosterPage(me))) view.type.state = 'BoosterOffer';
  };
  // The offer stays until its purchase is through, though the booster may run before.
  stateSwitch(host, host.get(isBoosterBought), (one, isBuying) => {
    if (isBuying) view.type.state = 'BoosterOffer';
    else stateSwitch(one, host.get(shownQuest), show);
  });
}

/** What calls the player: prizes and mini games that wait. */
export const callsFor = (state: QuestState): number =>
  Number(waitingReward(state) !== undefined) + state.islands.flatMap(({ machines }) => machines).filter(({ miniGame }) => miniGame).length;

export const questWidget = widget({
  type: 'QUEST_V3',
  title: 'quest_title',
  logo: featureIcon,
  flyIcon: logo,
  theme: voyage,
  source: shownQuest,
  open: (host) => openArena(host),
  state(state, host) {
    if (!state || isOver(state, clock.now())) return false;
    const calls = callsFor(state);
    const look = { until: state.expiration, dot: calls, frame: calls > 0 ? 'shining' : 'plain' };
    const machine = currentMachine(state);
    const mission = machine && currentMission(machine);
    if (!mission || machine.missions.length === 0) return { ...look, action: words(host, 'quest_open') };
    const progress = missionProgress(mission);
    return { ...look, progress, counter: `${wholePercent(progress)}%` };
  },
});

export const questMission = missionsItem(shownQuest, (state, host) => {
  if (!state || isOver(state, clock.now())) return undefined;
  const machine = currentMachine(state);
  const mission = machine && currentMission(machine);
  return {
    id: 'QUEST_V3',
    title: words(host, 'quest_title'),
    description: mission ? missionRule(host, mission) : words(host, 'quest_mission'),
    prize: logo,
    progress: mission && missionProgress(mission),
    until: state.expiration,
    isReady: callsFor(state) > 0,
    checkIt: (me) => openArena(me),
  };
});
