import { changePlace } from '../../engine/layout/layout.ts';
import type { SceneNode } from '../../engine/nodes/node.ts';
import { Modules } from '../../framework/feature.ts';
import { bindImage } from '../../framework/views/dynamic-art.ts';
import { rows } from '../../framework/views/rows.ts';
import { build } from '../../framework/views/view.ts';
import { guestOf } from '../../framework/widgets/widget.ts';
import { answer, IEventBusService } from '../../runtime/bus.ts';
import type { Host } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import { Observable, stateSwitch } from '../../runtime/observable.ts';
import { isSidePanelActive } from '../side-panel/api.ts';
import { openEntries } from '../side-panel/open-entries.ts';
import { PanelView, TabView } from '../side-panel/views.ts';
import { leftPanels, type LeftPanelType, leftPanelTypes, MachinesLeftSidePanel, type ShowMe } from './api.ts';
import { SideBarNotes } from './notes.ts';

const log = logger('LeftSideBar', Category.MACHINE);

/** The most important type that passes. One may have been put before all others. */
export const topPriorityPanelType = (highest: LeftPanelType, passes: (type: LeftPanelType) => boolean): LeftPanelType =>
  [highest, ...leftPanelTypes].find((type) => type !== 'NOTHING' && passes(type)) ?? 'NOTHING';

export async function leftSideBar(visit: Host, side: SceneNode): Promise<void> {
  if (isSidePanelActive(visit)) return;
  const host = visit.child();
  host.on(Modules.started, () => isSidePanelActive(host) && host.end());
  host.get(SideBarNotes).HasSeenLeftSideBar = true;
  const registered = host.get(leftPanels);
  const active = openEntries(host, registered);
  const opened = new Observable<LeftPanelType>('NOTHING');
  let highest: LeftPanelType = 'NOTHING';
  let isCollapsed = false;
  const isActive = (type: LeftPanelType) => active.value.some((panel) => panel.type === type);
  const collapse = () => {
    isCollapsed = true;
    opened.value = 'NOTHING';
  };
  const showLeftPanelByType = (type: LeftPanelType) => {
    if (!registered.value.some((panel) => panel.type === type)) return;
    if (!isActive(type)) return log.error(`Panel is null. Panel Type - ${type}`);
    isCollapsed = false;
    opened.value = type;
  };

  // The widgets name the first panel as soon as the machine is there, before the bar has been drawn.
  host.on(MachinesLeftSidePanel.hideAllPanels, collapse);
  host.on(MachinesLeftSidePanel.setHighestPriority, (type) => {
    highest = leftPanelTypes.find((known) => known === type) ?? 'NOTHING';
    if (!isCollapsed) opened.value = topPriorityPanelType(highest, isActive);
  });

  const view = await build(host, PanelView, side);
  view.info.visible = false;
  for (const shape of ['wide', 'narrow'] as const) changePlace(view.tabs, shape, { margin: [0, 0, 0, 0] }); // its room
  const bus = host.get(IEventBusService);
  host.own(() => {
    if (!isSidePanelActive(visit)) side.visible = false;
    bus.publish(MachinesLeftSidePanel.contentReleased, undefined, visit);
  });

  const tabs = rows(host, view.tabs, TabView, (tab, { id, icon }: { id: LeftPanelType; icon: Parameters<typeof bindImage>[1] }, me) => {
    tab.badge.visible = false;
    opened.watch(me, (type) => (tab.tabPagesButton.state = type === id ? 'active' : 'inactive'));
    return bindImage(me, icon, tab.icon);
  });
  host.on(tabs.tapped, ([, { id }]) => (opened.value === id ? collapse() : showLeftPanelByType(id)));
  active.watch(host, (panels) => {
    side.visible = panels.length > 0; // the reels take the room of a bar that has nothing to show
    tabs.show(panels.map(({ type: id, icon }) => ({ id, icon })));
    if (!isCollapsed && !isActive(opened.value)) opened.value = topPriorityPanelType(highest, isActive);
  });
  stateSwitch(host, opened, (me, type) => {
    const panel = active.value.find((one) => one.type === type);
    return panel?.content(guestOf(me, panel.owner), view.content);
  });

  answer(MachinesLeftSidePanel, {
    async showMe(me, { panelType, blockedPanelType, panelShownAction, panelTask, switchBack }: ShowMe) {
      const before = opened.value;
      if (before === blockedPanelType) return;
      if (before !== panelType) showLeftPanelByType(panelType);
      panelShownAction?.();
      await me.wait(panelTask);
      if (switchBack?.() && before !== panelType && !host.ended) showLeftPanelByType(before);
    },
  })(host);
}
