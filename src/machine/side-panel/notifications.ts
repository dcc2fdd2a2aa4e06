import type { SceneNode } from '../../engine/nodes/node.ts';
import { build, holder, sceneView } from '../../framework/views/view.ts';
import { widgetAnchor } from '../../framework/widgets/tile.ts';
import { type Host, IFrames, perSession } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import { clamp } from '../../runtime/numbers.ts';
import { mapped, OwnedList, stateSwitch } from '../../runtime/observable.ts';
import type { WidgetType } from '../../runtime/server/kinds.ts';
import type { Disposable } from '../../runtime/signal.ts';
import { activeMission } from './active-missions.ts';
import { type PanelId, sidePanelState } from './state.ts';

const log = logger('MachineSidePanel', Category.MACHINE);

/** What waits for the player in the panel. It goes when they do what its `trigger` names, such as a "click". */
export type Notification = { readonly trigger?: string } & (
  | { readonly panel: 'features'; readonly widgetType: WidgetType }
  | { readonly panel: 'missions'; readonly missionId: string; readonly missionType: string }
  | { readonly panel: 'gifts' | 'clan' }
  | { readonly panel: 'offers'; readonly inappId: string; readonly subType: 'main' | 'newsfeed' }
);
const idOf = (notification: Notification): string =>
  'widgetType' in notification
    ? notification.widgetType
    : 'missionId' in notification
      ? notification.missionId
      : 'inappId' in notification
        ? notification.inappId
        : notification.panel;

interface Entry {
  readonly notification: Notification;
  readonly host: Host;
}
export const sidePanelNotifications = perSession(() => new OwnedList<Entry>());

/** Marks something in the panel in red, until the player has seen to it, the mark is disposed or its owner ends. */
export function notify(owner: Host, notification: Notification): Disposable & { readonly consumed: Promise<void> } {
  const host = owner.child();
  const consumed = new Promise<void>((done) => host.own(done));
  owner.get(sidePanelNotifications).add(host, { notification, host });
  return { consumed, dispose: () => host.end() };
}

/** The player has done this with a widget, a mission or a message. */
export function removeNotification(host: Host, id: string, trigger: string): void {
  for (const { notification, host: own } of host.get(sidePanelNotifications).value)
    if (idOf(notification) === id && (notification.trigger ?? 'click') === trigger) own.end();
}

/** Where messages of the operators stand in the panel, by their ids. */
export const inappAnchors = perSession(() => new Map<string, SceneNode>());

/** The places for marks: one on each tab, and one beside what the open tab shows. */
export class NotificationContainers {
  readonly #nodes = new Map<string, SceneNode>();

  register(owner: Host, id: string, node: SceneNode): void {
    this.#nodes.set(id, node);
    owner.own(() => this.#nodes.get(id) === node && this.#nodes.delete(id));
  }
  tryGetContainer(id: string): SceneNode | undefined {
    return this.#nodes.get(id);
  }
}
export const contentContainerId = 'msp_content';
export const tabContainerId = (panel: PanelId): string => `msp_tab_${panel}`;

/** Features, missions and offers are marked where they stand while their tab is open; gifts and the clan always on their tab. */
const markedInContent: Readonly<Record<Notification['panel'], boolean>> = {
  features: true,
  missions: true,
  offers: true,
  gifts: false,
  clan: false,
};

export function getNotificationContainer(
  containers: NotificationContainers,
  { panel }: Notification,
  activePanelId: PanelId | undefined,
): SceneNode | undefined {
  const isInContent = markedInContent[panel] as boolean | undefined;
  if (isInContent === undefined)
    return void log.error('Notification container not found for this MspNotificationEvent. Check getNotificationContainer implementation');
  const id = isInContent && panel === activePanelId ? contentContainerId : tabContainerId(panel);
  const container = containers.tryGetContainer(id);
  if (!container) log.error(`Notification container not found for ${id}. Probably it's not initialized yet.`);
  return container;
}

function anchorOf(host: Host, notification: Notification): SceneNode | undefined {
  if ('widgetType' in notification) return widgetAnchor(host, notification.widgetType);
  if ('missionId' in notification) return activeMission(host, notification.missionId)?.node;
  return 'inappId' in notification ? host.get(inappAnchors).get(notification.inappId) : undefined;
}

/** How far down a mark stands: at the upper edge of its anchor, or at the edge of the list behind which that is scrolled. */
export function markAt(anchor: { readonly y: number; readonly height: number }, viewportHeight: number, markHeight: number): number {
  const y = Math.min(anchor.y, viewportHeight);
  return y < 0 ? Math.max(y + anchor.height, 0) : y - markHeight;
}

const Mark = sceneView('MachineSidePanel/sceneNotification.object', { mark: holder('notification') });

/** Keeps a mark for each notification beside what it tells of. */
export function showMarks(host: Host, containers: NotificationContainers): void {
  const activePanel = mapped(host.get(sidePanelState), ({ activePanelId }) => activePanelId);
  const shown = new Set<Entry>();
  host.get(sidePanelNotifications).watch(host, (all) => {
    for (const entry of all) {
      if (shown.has(entry)) continue;
      shown.add(entry);
      const me = host.child();
      me.own(entry.host.own(() => me.end()));
      me.own(() => shown.delete(entry));
      stateSwitch(me, activePanel, (visit, active) => showMark(visit, containers, entry.notification, active));
    }
  });
}

async function showMark(
  host: Host,
  containers: NotificationContainers,
  notification: Notification,
  active: PanelId | undefined,
): Promise<void> {
  if (notification.panel !== active || !markedInContent[notification.panel]) return; // its tab counts it
  const container = getNotificationContainer(containers, notification, active);
  if (!container) return;
  const { mark } = await build(host, Mark, container);
  const stand = () => {
    const anchor = anchorOf(host, notification);
    mark.visible = anchor !== undefined;
    if (!anchor || anchor.isDisposed) return;
    const { x, y } = container.fromScreen(anchor.toScreen({ x: anchor.width, y: 0 }));
    mark.x = clamp(x, 0, container.width) - mark.width;
    mark.y = markAt({ y, height: anchor.height }, container.height, mark.height);
  };
  host.on(host.get(IFrames), stand); // what it marks may come late, and scroll
  stand();
}
