import { popup } from '../../../framework/popups/popup.ts';
import { back, button, closes, counted, holder, label, sceneView } from '../../../framework/views/view.ts';
import { words } from '../../../runtime/words.ts';
import { flyRewards, showRewards, type Sku } from '../../../store/rewards/api.ts';

const Reward = sceneView('LevelBar/Popups/sceneReward.object', { icon: holder('rewardIcon'), caption: label('rewardTxt') });

/** What a mission has brought. */
export const MissionWonPopup = popup(
  'LevelBar/Popups/sceneMissionWon@.object',
  { rewards: holder('rewards'), collect: counted(button('collectBtn')) },
  async (view, rewards: readonly Sku[], host) => {
    host.start(() => showRewards(host, view.rewards, rewards, { tile: Reward }));
    await host.choice({ collect: view.collect.tapped, back });
    await flyRewards(host, view.rewards, rewards);
    return 'COLLECT' as const;
  },
  { back: false },
);

/** All that a level brings. */
export const BundlePopup = popup(
  'LevelBar/Popups/sceneBundle@.object',
  { line: label('levelTxt'), rewards: holder('rewards'), close: closes('closeBtn', 'CLOSE') },
  (view, { level, rewards }: { readonly level: number; readonly rewards: readonly Sku[] }, host) => {
    view.line.text = words(host, 'levelBar_bundleLine', level);
    host.start(() => showRewards(host, view.rewards, rewards, { tile: Reward }));
  },
);

export const BoosterOverPopup = popup('LevelBar/Popups/sceneBoosterOver@.object', {
  levels: closes('levelsBtn', 'LEVELS'),
  close: closes('closeBtn', 'NONE'),
});

MissionWonPopup.example = [];
BundlePopup.example = { level: 10, rewards: [] };
