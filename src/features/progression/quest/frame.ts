import { fills } from '../../../engine/layout/layout.ts';
import type { SceneNode } from '../../../engine/nodes/node.ts';
import { SpriteNode } from '../../../engine/nodes/sprite.ts';
import { build, button, counted, holder, label, sceneView } from '../../../framework/views/view.ts';
import { showHeroes } from '../../../lobby/tiles/api.ts';
import { editionOf } from '../../../machine/api.ts';
import type { Host } from '../../../runtime/host.ts';
import { mapped, stateSwitch } from '../../../runtime/observable.ts';
import { words } from '../../../runtime/words.ts';
import { featurePreview } from '../../shared/lobby-feature-preview/api.ts';
import { openArena } from './arena.ts';
import { missionRule } from './missions.ts';
import { activeIsland, currentMachine, currentMission } from './model.ts';
import { shownQuest } from './state.ts';

const DynamicFrame = sceneView('GlimQuestV3/DynamicFrame/sceneDymanicFrame.object', {
  arena: holder('arenaHolder'),
  enterScreen: holder('enterScreen'),
  machine: holder('enterScreenHolder'),
  line: label('frameLineTxt'),
  inApp: counted(button('inAppBtn')),
  play: counted(button('framePlayBtn')),
});

/** The quest between the machines of the hall: its sea, or the machine that the player has come to. */
async function dynamicFrame(host: Host, into: SceneNode): Promise<void> {
  const view = await build(host, DynamicFrame, into);
  const quest = host.get(shownQuest);
  quest.watch(host, (state) => {
    const machine = state && currentMachine(state);
    const mission = machine && currentMission(machine);
    const isUnderWay = state !== undefined && activeIsland(state)?.status === 'ACTIVE';
    view.line.text = isUnderWay && mission ? missionRule(host, mission) : words(host, 'quest_frameLine');
  });
  const machineId = mapped(quest, (state) =>
    state && activeIsland(state)?.status === 'ACTIVE' ? currentMachine(state)?.machineId : undefined,
  );
  stateSwitch(host, machineId, (me, machine) => {
    view.arena.visible = machine === undefined;
    view.enterScreen.visible = machine !== undefined;
    if (machine === undefined) return;
    const heroes = me.own(Object.assign(new SpriteNode(view.machine.game), { layout: fills }));
    view.machine.add(heroes);
    showHeroes(me, heroes, editionOf(machine));
  });
  host.on(view.inApp.tapped, () => openArena(host));
  host.on(view.play.tapped, () => openArena(host, 'MACHINE'));
}

export const questFrame = featurePreview({ type: 'QUEST_V3', show: dynamicFrame });
