import type { SceneNode } from '../../engine/nodes/node.ts';
import { feature } from '../../framework/feature.ts';
import { build, list, sceneView } from '../../framework/views/view.ts';
import { arrangeTiles } from '../../framework/widgets/arrange-tiles.ts';
import { widgetAskForFocus, widgetList } from '../../framework/widgets/tile.ts';
import { isNamed, type Widget, widgets } from '../../framework/widgets/widget.ts';
import { openMachine } from '../../machine/api.ts';
import { leftPanel, MachinesLeftSidePanel } from '../../machine/left-side-bar/api.ts';
import { isSidePanelActive } from '../../machine/side-panel/api.ts';
import { type Host, Session } from '../../runtime/host.ts';
import { mapped } from '../../runtime/observable.ts';
import { games } from '../api.ts';
import { categoryOf, Widgets, widgetsInfo } from './api.ts';
import { filterWidgetsForMachineCurrency } from './gems.ts';

const Panel = sceneView('Widgets/sceneWidgetsPanel.object', { widgets: list('widgets') });

function followTouchableWidth(host: Host, panel: SceneNode): void {
  host.on(
    Widgets.changeTouchableWidth,
    ({ width }) => (panel.touchableArea = { x: panel.width - width, y: 0, width, height: panel.height }),
  );
  host.on(Widgets.setDefaultTouchableWidth, () => (panel.touchableArea = undefined));
}

/** Beside the reels of players without the newer side panel, while any of their widgets has something to show. */
async function widgetsPanel(host: Host): Promise<void> {
  if (isSidePanelActive(host)) return;
  const [{ machine: machineId }, all] = await Promise.all([openMachine(host), host.ask(widgetsInfo)]);
  const info = await filterWidgetsForMachineCurrency(host, all, host.get(games).getById(machineId)?.facts.currency);
  const { widgets: listed, forcedPanelType } = categoryOf(info, 'WIDGETS');
  const widgetTypes = [...new Set(listed.map(({ type }) => type))];

  const choose = (offered: readonly Widget[]) => widgetTypes.flatMap((type) => offered.filter((one) => one.type === type));
  leftPanel({
    type: 'WIDGETS',
    icon: 'MachineSidePanel/features',
    isOpen: (me) => mapped(me.get(widgets), (offered) => choose(offered).length > 0),
    async content(me, into) {
      const view = await build(me, Panel, into);
      const arrange = arrangeTiles(me, view.widgets);
      mapped(me.get(widgets), (offered) => choose(offered).length).watch(me, arrange);
      widgetList(me, view.widgets, choose);
      followTouchableWidth(me, view.widgets);
    },
  })(host);
  // Whoever looks at the panel of another feature is led here.
  host.on(host.get(widgetAskForFocus), ({ widget, opensTab }) => {
    const isHere = choose(host.get(widgets).value).some((one) => isNamed(one, widget));
    if (opensTab && isHere)
      host.start((me) => me.ask(MachinesLeftSidePanel.showMe, { panelType: 'WIDGETS', panelTask: Promise.resolve() }));
  });
  host.publish(Widgets.contentRequested, { widgetTypes, contentMode: 'DEFAULT', machineId });
  const session = host.get(Session);
  host.own(() => session.publish(Widgets.contentReleased));
  if (forcedPanelType !== 'NOTHING') host.publish(MachinesLeftSidePanel.setHighestPriority, forcedPanelType);
}

export default feature({ game: [widgetsPanel] });
