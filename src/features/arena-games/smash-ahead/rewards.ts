import type { SceneNode } from '../../../engine/nodes/node.ts';
import { holder, label, sceneView } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { showRewards, type Sku } from '../../../store/rewards/api.ts';

const WonReward = sceneView('SmashAhead/Arena/sceneWonReward.object', { icon: holder('rewardIcon'), caption: label('rewardTxt') });
/** What is behind the wall, or what the player has from there, in a row. */
export const showWon = (host: Host, into: SceneNode, rewards: readonly Sku[]): Promise<unknown> =>
  showRewards(host, into, rewards, { tile: WonReward, isShort: 'always' });
