import type { SceneNode } from '../../../engine/nodes/node.ts';
import { tooltip, tooltipItems, tooltipText } from '../../../framework/toolkit/tooltip.ts';
import { rows } from '../../../framework/views/rows.ts';
import { build, button, counted, holder, label, optional, progress, sceneView, sprite, states } from '../../../framework/views/view.ts';
import { games } from '../../../lobby/api.ts';
import { showHeroes } from '../../../lobby/tiles/api.ts';
import { editionOf } from '../../../machine/api.ts';
import type { Host } from '../../../runtime/host.ts';
import { shareOf } from '../../../runtime/numbers.ts';
import { words } from '../../../runtime/words.ts';
import { faceOf, type Sku } from '../../../store/rewards/api.ts';
import { isMissionCompleted, machineStatus, type QuestIsland, type QuestMachine } from './model.ts';
import { playMiniGame } from './rewards.ts';
import type { QuestVisit } from './visit.ts';

const item = { item: holder('item'), machineScene: optional(holder('machineSceneHolder')), skuScene: optional(holder('skuSceneHolder')) };
const MachineItem = sceneView('GlimQuestV3/Arena/PathElements/sceneMachineIconLayoutItem.object', item);
const RewardItem = sceneView('GlimQuestV3/Arena/PathElements/sceneRewardItemLayoutItem.object', item);

const MachineIcon = sceneView('GlimQuestV3/Arena/PathElements/sceneMachineIcon.object', {
  status: states('machineIcon', 'LOCKED', 'AVAILABLE', 'ACTIVE', 'COMPLETED', 'COLLECTED', 'JUST_COLLECTED'),
  picture: sprite('machinePicture'),
  name: label('machineNameTxt'),
  progress: progress('machineProgress'),
  count: label('machineCountTxt'),
  play: counted(button('playBtn')),
  miniGame: counted(button('miniGameBtn')),
  picks: label('miniGameBadgeTxt'),
});
const PathReward = sceneView('GlimQuestV3/Arena/PathElements/sceneReward.object', {
  look: states('pathReward', 'waiting', 'taken'),
  open: button('rewardBtn'),
});
const Tooltip = sceneView('GlimQuestV3/Arena/sceneTooltip.object', { ground: holder('tooltipBg'), lines: holder('tooltipBgHolder') });
const tooltipMs = 3000;

/** What a machine or an island pays. Nothing opens where it pays nothing. */
async function rewardTooltip(host: Host, target: SceneNode, skus: readonly Sku[]): Promise<void> {
  if (skus.length === 0) return;
  const parts = [tooltipText(words(host, 'quest_prize')), tooltipItems(skus.map((sku) => faceOf(sku)))];
  const fill = async (view: { readonly lines: SceneNode }, me: Host) => {
    for (const part of parts) await part(me, view.lines);
  };
  await tooltip(host, target, Tooltip, fill, tooltipMs);
}

async function machineIcon(host: Host, into: SceneNode, island: QuestIsland, machine: QuestMachine, visit: QuestVisit): Promise<void> {
  const view = await build(host, MachineIcon, into);
  const { machineId, missions, miniGame } = machine;
  const status = machineStatus(island, machine);
  showHeroes(host, view.picture, editionOf(machineId));
  view.name.text = (host.get(games).getById(machineId)?.name ?? '').toLocaleUpperCase();
  view.status.state = status;
  const done = missions.filter(isMissionCompleted).length;
  view.progress.value = shareOf(done, missions.length);
  view.count.text = `${done} / ${missions.length}`;
  view.miniGame.visible = miniGame !== undefined;
  view.picks.text = String(miniGame?.picksAmount ?? '');
  host.on(visit.justCompletedMachine, ({ islandIndex, machineIndex }) => {
    if (islandIndex === island.index && machineIndex === machine.index) view.status.state = 'JUST_COLLECTED';
  });
  host.on(view.miniGame.tapped, () => visit.during(() => playMiniGame(host, machine)));
  host.on(view.play.tapped, () => {
    if (status === 'ACTIVE' || status === 'AVAILABLE') visit.openMachineRequested.emit(machineId);
  });
}

interface PathItem {
  readonly id: string;
  readonly island: QuestIsland;
  readonly machine: QuestMachine;
  readonly isReward: boolean;
}

/** The machines of an island in their order, each followed by what it pays. */
export function showPath(host: Host, into: SceneNode, visit: QuestVisit): (island: QuestIsland) => void {
  const shown = rows(
    host,
    into,
    ({ isReward }: PathItem) => (isReward ? RewardItem : MachineItem),
    async (view, { island, machine, isReward }, me) => {
      if (!isReward) {
        view.item.id = `machine_${machine.index}`;
        return machineIcon(me, view.machineScene!, island, machine, visit);
      }
      const reward = await build(me, PathReward, view.skuScene!);
      reward.look.state = machine.isCollected ? 'taken' : 'waiting';
      me.on(reward.open.tapped, () => rewardTooltip(me, reward.open, machine.reward.skus));
    },
  );
  return (island) =>
    shown.show(
      island.machines.flatMap((machine) =>
        [false, true].map((isReward) => ({ id: `${island.index} ${machine.index} ${isReward}`, island, machine, isReward })),
      ),
    );
}
