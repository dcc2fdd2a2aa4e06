import type { SceneNode } from '../../../engine/nodes/node.ts';
import { feature } from '../../../framework/feature.ts';
import { fill } from '../../../framework/outlets.ts';
import { build, list, sceneView } from '../../../framework/view.ts';
import { widgetList } from '../../../framework/widgets/tile.ts';
import { widgets } from '../../../framework/widgets/widget.ts';
import { MachineRightSlot } from '../../../machine/api.ts';
import type { Host } from '../../../runtime/host.ts';
import { mapped, stateSwitch } from '../../../runtime/observable.ts';

const Panel = sceneView('Widgets/sceneWidgetsPanel.object', { widgets: list('widgets') });

/** Beside the reels, while any feature has a widget. */
function widgetsPanel(host: Host, side: SceneNode): void {
  const hasWidgets = mapped(host.get(widgets), (all) => all.length > 0);
  stateSwitch(host, hasWidgets, async (me, isNeeded) => isNeeded && widgetList(me, (await build(me, Panel, side)).widgets));
}

export default feature({ game: [fill(MachineRightSlot, widgetsPanel, 2)] });
