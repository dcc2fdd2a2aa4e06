import type { SceneNode } from '../../../engine/nodes/node.ts';
import { waitForMachineIdle } from '../../../framework/machine-activity.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { interrupt } from '../../../framework/screen/interrupt.ts';
import { build, button, closes, counted, label, progress, sceneView, states } from '../../../framework/views/view.ts';
import { addToShowingQueue } from '../../../framework/widgets/notices.ts';
import { isQuestEdition, Machines } from '../../../machine/api.ts';
import type { Host } from '../../../runtime/host.ts';
import { move } from '../../../runtime/steps.ts';
import { latest } from '../../../runtime/turns.ts';
import { words } from '../../../runtime/words.ts';
import { openArena } from './arena.ts';
import { questEvents } from './events.ts';
import { questTip } from './help.ts';
import { missionCount, missionRule } from './missions.ts';
import { currentMission, missionProgress, type QuestState } from './model.ts';
import { prefer, questPreferences } from './preferences.ts';
import { shownQuest } from './state.ts';

const MissionLine = sceneView('GlimQuestV3/FeatureWidget/sceneMissionLine.object', {
  line: states('missionLine', 'expanded', 'folded'),
  fold: button('foldBtn'),
  words: button('missionWords'),
  rule: label('lineRuleTxt'),
  progress: progress('lineProgress'),
  count: label('lineCountTxt'),
});

const missionIn = (state: QuestState | undefined, machineId: number) => {
  const machine = state?.islands
    .filter(({ status }) => status === 'ACTIVE')
    .flatMap(({ machines }) => machines)
    .find((one) => one.machineId === machineId);
  return machine && currentMission(machine);
};

/** The mission of the moment, as far as the reels have told it. */
async function missionLine(host: Host, into: SceneNode, machineId: number): Promise<void> {
  const view = await build(host, MissionLine, into);
  const fillTo = latest(host, (me, value: number) => me.animate(move(view.progress, { value }, 500)));
  host.get(questPreferences).watch(host, ({ keepExpanded }) => (view.line.state = keepExpanded ? 'expanded' : 'folded'));
  host.on(view.fold.tapped, () => prefer(host, { keepExpanded: !host.get(questPreferences).value.keepExpanded }));
  host.on(view.words.tapped, () => questTip(host, view.words, 'logo', view.rule.text));
  host.get(shownQuest).watch(host, (state) => {
    const mission = missionIn(state, machineId);
    view.line.visible = mission !== undefined;
    if (!mission) return;
    view.rule.text = missionRule(host, mission);
    view.count.text = missionCount(mission);
    host.start(() => fillTo(missionProgress(mission)));
  });
}

/** Tells of missions when the reels rest, and leads to the arena when the machine is done. */
async function tellNews(host: Host): Promise<void> {
  const events = host.get(questEvents);
  events.isTold = true;
  host.own(() => void (events.isTold = false));
  for (;;) {
    await waitForMachineIdle(host);
    const event = events.take();
    if (!event) await host.next(events.added);
    else if (event.kind === 'missionCompleted')
      addToShowingQueue(host, 'QUEST_V3', {
        type: 'QuestMissionCompleted',
        content: words(host, 'quest_missionDone', event.missionIndex + 1),
        focusWidget: true,
      });
    else if (event.kind === 'machineCompleted') {
      host.publish(Machines.reloadBets); // nothing is left here that an ante-bet would hurry
      await host.attempt(interrupt(host, { rank: 'reward', in: ['GAME'] }, (me) => openArena(me)));
    }
  }
}

const FreeSpinsPopup = popup('quest_free_spins/sceneFreeSpins@.object', { play: counted(closes('playBtn', 'PLAY')) }, undefined, {
  assets: 'quest_free_spins',
});

/** Free spins of a quest edition are its own, so who comes back finds the series that they have left. */
async function tellOfFreeSpins(host: Host): Promise<void> {
  const activity = await host.next(Machines.activities);
  if (activity.areFreespinsActive) await host.show(FreeSpinsPopup);
}

/** Fills the place above the bar of quest editions, and only there. */
export async function questMachine(host: Host, into: SceneNode): Promise<void> {
  const open = await host.ask(Machines.current);
  if (!open || !isQuestEdition(open.machine)) return;
  host.start(tellNews);
  host.start(tellOfFreeSpins);
  await missionLine(host, into, open.machine);
}
