import { popup } from '../../../framework/popups/popup.ts';
import { closes, counted, holder, label, sceneView } from '../../../framework/views/view.ts';
import { games } from '../../../lobby/api.ts';
import { createIcon } from '../../../lobby/tiles/api.ts';
import { showRewards } from '../../../store/rewards/api.ts';
import { anteBetParts, anteBetSwitch } from './antebet.ts';
import { listMissions } from './missions.ts';
import type { QuestMachine } from './model.ts';

const BigSku = sceneView('GlimQuestV3/Popups/EnterScreen/Rewards/sceneBigSkuHolder.object', {
  icon: holder('skuHolder'),
  caption: label('amountTxt'),
});

/** What one machine asks for and pays, on the way to it. */
export const EnterScreen = popup(
  'GlimQuestV3/Popups/EnterScreen/sceneEnterScreen@.object',
  {
    ...anteBetParts,
    title: label('titleTxt'),
    machine: holder('machineHolder'),
    missions: holder('missions'),
    rewards: holder('rewards'),
    play: counted(closes('playBtn', 'PLAY')),
    close: closes('closeBtn', 'CLOSE'),
  },
  (view, { machineId, missions, reward }: QuestMachine, host) => {
    const game = host.get(games).getById(machineId);
    view.title.text = (game?.name ?? '').toLocaleUpperCase();
    listMissions(host, view.missions, missions);
    anteBetSwitch(host, view, 'enter_screen');
    if (game) host.start(() => createIcon(host, view.machine, game));
    host.start(() => showRewards(host, view.rewards, reward.skus, { tile: BigSku }));
  },
  { showing: { replaces: true } },
);
EnterScreen.example = {
  index: 0,
  machineId: 11_007,
  missions: [],
  reward: { skus: [], miniGamePicks: 0 },
  isCollected: false,
  miniGame: undefined,
};
