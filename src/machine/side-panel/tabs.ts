import type { SceneNode } from '../../engine/nodes/node.ts';
import type { Vector2D } from '../../engine/nodes/values.ts';
import { hasFlag } from '../../framework/feature.ts';
import { showBadge } from '../../framework/views/kit-views.ts';
import { rows } from '../../framework/views/rows.ts';
import type { ViewOf } from '../../framework/views/view.ts';
import { anchorWidget } from '../../framework/widgets/tile.ts';
import { type Host, perSession } from '../../runtime/host.ts';
import { clamp } from '../../runtime/numbers.ts';
import { mapped, Observable, stateSwitch } from '../../runtime/observable.ts';
import { byKey, num } from '../../runtime/record.ts';
import { saved } from '../../runtime/settings.ts';
import { type OwnedTab, sidePanelTabs } from './api.ts';
import { draggable } from './drag.ts';
import { getNotificationContainer, type NotificationContainers, sidePanelNotifications, tabContainerId } from './notifications.ts';
import { openEntries } from './open-entries.ts';
import { changeState, type PanelId, panelIds, sidePanelState } from './state.ts';
import { TabView } from './views.ts';

/** By the ids of the tabs, from above. */
const Order = saved({ MSP_TAB_POSITIONS: byKey(num) });

/** By it, tutorials find a tab. */
export const tabNodeId = (panel: PanelId): string => `mspTab_${panel}`;

/** While it runs, tabs can't be moved. */
export const isTutorialActive = perSession(() => new Observable(false));

export type Tab = OwnedTab & { readonly id: PanelId; readonly priority: number };

/** The tabs that have something to show, in the order that the player has given them. */
function openTabs(host: Host): Observable<readonly Tab[]> {
  const tabs = new Observable<readonly Tab[]>([]);
  const known = hasFlag(host, 'gb20PanelOffersTab') ? panelIds : panelIds.filter((id) => id !== 'offers');
  openEntries(host, host.get(sidePanelTabs)).watch(host, (open) => {
    const positions = host.get(Order).MSP_TAB_POSITIONS;
    tabs.value = known
      .flatMap((id, place): Tab | [] => {
        const tab = open.findLast(({ panel }) => panel === id);
        return tab ? { ...tab, id, priority: positions[id] ?? place } : [];
      })
      .sort((a, b) => a.priority - b.priority);
  });
  return tabs;
}

/** Puts the tab where it was dropped, and remembers all places. */
export function moved<T>(tabs: readonly T[], from: number, to: number): readonly T[] {
  if (to < 0 || to === from) return tabs;
  const others = tabs.toSpliced(from, 1);
  return others.toSpliced(to, 0, tabs[from]!);
}

/** A finger that strays sideways still moves the tab up and down. */
function withinWidth(column: SceneNode, touch: Vector2D): Vector2D {
  const { x, y } = column.fromScreen(touch);
  return column.toScreen({ x: clamp(x, 1, column.width - 1), y });
}

/** The column of tabs. The one that is open shines; a second tap closes the panel. */
export function tabColumn(host: Host, into: SceneNode, containers: NotificationContainers): Observable<readonly Tab[]> {
  const [tabs, state] = [openTabs(host), host.get(sidePanelState)];
  const letMove = (me: Host, node: SceneNode, tab: Tab) => {
    const drop = (touch: Vector2D) => {
      Object.assign(node, { x: 0, y: 0 });
      const [all, from] = [tabs.value, tabs.value.indexOf(tab)];
      const now = moved(all, from, shown.indexAtPosition(withinWidth(into, touch)));
      if (now === all) return;
      host.get(Order).MSP_TAB_POSITIONS = Object.fromEntries(now.map(({ id }, place) => [id, place]));
      tabs.value = now;
    };
    stateSwitch(me, host.get(isTutorialActive), (free, isActive) => isActive || free.on(draggable(free, node), drop));
  };
  const shown = rows(host, into, TabView, (view, tab: Tab, me) => {
    view.tab.id = tabNodeId(tab.id);
    containers.register(me, tabContainerId(tab.id), view.badge);
    state.watch(me, ({ activePanelId }) => (view.tabPagesButton.state = activePanelId === tab.id ? 'active' : 'inactive'));
    const openOne = mapped(state, ({ activePanelId }) => activePanelId);
    stateSwitch(me, openOne, (one, open) => {
      if (open !== tab.id) for (const type of tab.widgetTypes ?? []) anchorWidget(one, { type }, view.tab, open !== undefined);
    });
    countMarks(me, view, tab, containers);
    letMove(me, view.tab, tab);
    view.icon.picture = `MachineSidePanel/${tab.id}`;
  });
  tabs.watch(host, (all) => shown.show(all));
  host.on(shown.tapped, ([, { id }]) =>
    changeState(host, { activePanelId: state.value.activePanelId === id ? undefined : id, activeFeatureId: undefined }),
  );
  return tabs;
}

/** Counts what waits behind a tab. What is open says it itself. */
function countMarks(host: Host, view: ViewOf<typeof TabView>, tab: Tab, containers: NotificationContainers): void {
  const [notifications, state] = [host.get(sidePanelNotifications), host.get(sidePanelState)];
  let dots = 0;
  const show = () => {
    const { activePanelId } = state.value;
    const marks = notifications.value.filter(
      ({ notification }) =>
        notification.panel === tab.id && getNotificationContainer(containers, notification, activePanelId) === view.badge,
    );
    showBadge(view.badge, marks.length + (activePanelId === tab.id ? 0 : dots));
  };
  host.on(notifications.changed, show);
  host.on(state.changed, show);
  tab.dots?.(host).watch(host, (count) => {
    dots = count;
    show();
  });
  show();
}
