import { popup } from '../../../framework/popups/popup.ts';
import { bindImage } from '../../../framework/views/dynamic-art.ts';
import { back, button, counted, holder, label, picture } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { words } from '../../../runtime/words.ts';
import { faceliftAssetKey, timesUpAssetName } from './assets.ts';
import { playDidorovo } from './board.ts';
import { showPodium } from './podium.ts';
import type { LevelRushRallyChallenge } from './server.ts';
import { failedFlowActive } from './state.ts';

/** The gold podium is reached, or a board that was won has not been taken yet. */
export const ChallengeSucceed = popup(
  'LevelRushRally/ChallengeSucceed/sceneChallengeSucceed@.object',
  { podium: holder('goldPodium'), line: label('succeedTxt'), play: counted(button('playBoardBtn')) },
  async (view, challenge: LevelRushRallyChallenge, host) => {
    view.line.text = words(host, challenge.status === 'SUCCEEDED' ? 'rally_succeeded' : 'rally_boardWaits');
    const chosen = host.choice({ play: view.play.tapped, back }); // also a tap that comes during the cheer
    chosen.catch(() => {});
    const podium = await showPodium(host, view.podium, challenge, challenge.heldPodium);
    await podium.appear();
    await chosen;
    await playDidorovo(host, view.podium, challenge);
    return 'PLAYED' as const;
  },
  { back: false },
);

/** The time is up. The board of the highest podium that was reached is the player's all the same. */
const ChallengeFailed = popup(
  'LevelRushRally/ChallengeFailed/sceneChallengeFailed@.object',
  {
    picture: picture('timesUp', 'fit'),
    line: label('failedTxt'),
    podium: holder('keptPodium'),
    go: counted(button('failedBtn')),
    goText: label('failedBtnTxt'),
  },
  async (view, challenge: LevelRushRallyChallenge, host) => {
    const hasBoard = challenge.bonusId !== '';
    view.picture.node.visible = !hasBoard;
    view.line.text = words(host, hasBoard ? 'rally_failedWithBoard' : 'rally_failed', challenge.currentMilestone.finishLevel);
    view.goText.text = words(host, hasBoard ? 'rally_takeBoard' : 'rally_ok');
    if (hasBoard) host.start(() => showPodium(host, view.podium, challenge, challenge.heldPodium));
    else
      host.start((me) =>
        bindImage(me, { assetId: faceliftAssetKey(challenge.challengeConfigId), assetName: timesUpAssetName }, view.picture),
      );
    await host.choice({ go: view.go.tapped, back });
    if (hasBoard) await playDidorovo(host, view.podium, challenge);
    return 'CLOSE' as const;
  },
  { back: false },
);

export async function showFailed(host: Host, challenge: LevelRushRallyChallenge): Promise<void> {
  const isActive = host.get(failedFlowActive);
  isActive.value = true;
  await host.show(ChallengeFailed, challenge).finally(() => (isActive.value = false));
}
