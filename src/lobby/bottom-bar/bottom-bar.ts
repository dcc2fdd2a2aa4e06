import { solid } from '../../engine/input/touch.ts';
import type { SceneNode } from '../../engine/nodes/node.ts';
import { offer } from '../../framework/screen/outlets.ts';
import { build, button, holder, picture, sceneView, states } from '../../framework/views/view.ts';
import { dynamicAsset } from '../../runtime/assets/dynamic-assets.ts';
import type { Host } from '../../runtime/host.ts';
import { BarLeftOutlet, BarRightOutlet } from '../api.ts';
import { bottomPlaceholder, HrPower, HrPowerOutlet, PlaceholderOutlet, TabsOutlet } from './api.ts';
import { bonusParts } from './bonus-button.ts';
import { PanelDispatcher } from './dispatcher.ts';
import { featureIcons } from './icons.ts';
import { bonusButton } from './timed-bonus.ts';

const BottomBar = sceneView('BottomBar2023/scenePanel@.object', {
  ...bonusParts,
  ground: picture('ground'),
  left: holder('leftLayout'),
  right: holder('rightLayout'),
  leftViews: holder('leftViews'),
  rightViews: holder('rightViews'),
  tabs: holder('tabsHolder'),
  hrPower: button('hrPowerContainer'),
  placeholder: holder('placeholder'),
  showStates: states('showStates', 'PanelOpenShow', 'PanelCloseShow'),
  fade: holder('fade'),
  underlay: holder('underlay'),
});

export async function bottomBar(host: Host, into: SceneNode): Promise<void> {
  const view = await build(host, BottomBar, into);
  view.ground.node.touch = view.showStates.touch = view.bonus.touch = solid; // tiles glide on beneath
  const dispatcher = new PanelDispatcher();
  host.get(bottomPlaceholder).bind(host, view);
  offer(host, BarLeftOutlet, view.leftViews);
  offer(host, BarRightOutlet, view.rightViews);
  offer(host, TabsOutlet, view.tabs);
  offer(host, PlaceholderOutlet, view.placeholder);
  offer(host, HrPowerOutlet, view.hrPower);
  host.on(view.hrPower.tapped, () => host.publish(HrPower.clicked));
  host.start(async () => {
    const season = await host.ask(dynamicAsset('LOBBY'));
    view.ground.picture = season?.text('bar') ?? season?.media('bar') ?? '';
  });
  host.start(() => featureIcons(host, view, dispatcher.isFree));
  await bonusButton(host, view, dispatcher);
}
