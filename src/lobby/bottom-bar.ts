import type { SceneNode } from '../engine/nodes/node.ts';
import { offer } from '../framework/slots.ts';
import { build, button, holder, label, sceneView, states } from '../framework/view.ts';
import type { Host } from '../runtime/host.ts';
import { BarLeftSlot, BarRightSlot } from './api.ts';
import { bonusButton } from './timed-bonus.ts';

export const barParts = {
  left: holder('leftLayout'),
  right: holder('rightLayout'),
  bonus: states('bonus', 'TIMER', 'FREE_COINS'),
  timer: label('timerTxt'),
  collect: button('collectBtn'),
  bonusCoins: label('bonusTxt'),
};
const BottomBar = sceneView('BottomBar2023/scenePanel@.object', barParts);

export async function bottomBar(host: Host, into: SceneNode): Promise<void> {
  const view = await build(host, BottomBar, into);
  offer(host, BarLeftSlot, view.left);
  offer(host, BarRightSlot, view.right);
  await bonusButton(host, view);
}
