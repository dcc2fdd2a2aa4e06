import type { SceneNode } from '../../engine/nodes/node.ts';
import { offer } from '../../framework/outlets.ts';
import { build, button, holder, label, picture, sceneView, sprite, states } from '../../framework/view.ts';
import type { Host } from '../../runtime/host.ts';
import { BarLeftOutlet, BarRightOutlet } from '../api.ts';
import { dress } from '../seasonal-art.ts';
import { bonusButton } from './timed-bonus.ts';

export const barParts = {
  ground: picture('ground'),
  left: holder('leftLayout'),
  right: holder('rightLayout'),
  bonus: states('bonus', 'TIMER', 'READY'),
  next: label('nextTxt'),
  timer: label('timerTxt'),
  icon: sprite('bonusIcon'),
  collect: button('collectBtn'),
  caption: label('collectTxt'),
  bonusCoins: label('bonusTxt'),
};
const BottomBar = sceneView('BottomBar2023/scenePanel@.object', barParts);

export async function bottomBar(host: Host, into: SceneNode): Promise<void> {
  const view = await build(host, BottomBar, into);
  offer(host, BarLeftOutlet, view.left);
  offer(host, BarRightOutlet, view.right);
  host.start(() => dress(host, view.ground, 'bar'));
  await bonusButton(host, view);
}
