import type { SceneNode } from '../../../engine/nodes/node.ts';
import { holder, label, sceneView } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { short } from '../../../runtime/words.ts';
import { amountOf, hasAmount, rewardCaption, showRewards, type Sku } from '../../../store/rewards/api.ts';

/** Stones are small, so an amount is written in a few digits. */
export const captionOf = (host: Host, sku: Sku): string => (hasAmount(sku) ? short(amountOf(sku), 1) : rewardCaption(host, sku));

const WonReward = sceneView('SmashAhead/Arena/sceneWonReward.object', { icon: holder('rewardIcon'), caption: label('rewardTxt') });
/** What is behind the wall, or what the player has from there, in a row. */
export async function showWon(host: Host, into: SceneNode, rewards: readonly Sku[]): Promise<void> {
  const tiles = await showRewards(host, into, rewards, { tile: WonReward });
  for (const [i, { caption }] of tiles.entries()) if (caption) caption.text = captionOf(host, rewards[i]!);
}
