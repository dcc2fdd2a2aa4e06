import { feature, IObservableViewContext, isIn } from '../../framework/feature.ts';
import { opened, outlet } from '../../framework/screen/outlets.ts';
import { roomCovers } from '../../framework/toolkit/tooltip.ts';
import { build, holder, sceneView } from '../../framework/views/view.ts';
import { noticeTurn } from '../../framework/widgets/notices.ts';
import type { Host } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import { menuSync } from '../api.ts';
import { type InGameNotificationData, type NotificationResult, notificationsContainer, notificationsQueue } from './api.ts';
import { showToast } from './toast.ts';

const log = logger('InGameNotifications', Category.FEATURE);

const Container = sceneView('Notification/sceneContainer.object', { container: holder(notificationsContainer) });
const MachineContainer = sceneView('Notification/sceneMachineContainer.object', { container: holder(notificationsContainer) });

async function show(host: Host, notification: InGameNotificationData): Promise<NotificationResult> {
  const { containerId, pluggableViewFactory } = notification;
  const ownContainer = async () => (await build(host, isIn(host, 'GAME') ? MachineContainer : Container)).container;
  if (!containerId || !pluggableViewFactory) return showToast(host, await ownContainer(), notification);

  const into = containerId === notificationsContainer ? await ownContainer() : opened(host, outlet(containerId));
  if (into) return (await pluggableViewFactory(host, into)) ?? 'SHOWN';
  log.warn(`A notification is left out: its container "${containerId}" is not on the screen`);
  return 'NOTHING';
}

/** While the player is in one room. A toast that is cut short by their leaving counts as shown. */
async function showInTurn(host: Host): Promise<void> {
  const queue = host.get(notificationsQueue);
  const place = host.get(IObservableViewContext).viewContext!;
  const menuClosed = menuSync(host); // a toast would lie on its first lines
  for (;;) {
    await menuClosed(host);
    while (place.isLocked) await host.next(place.contextUnlocked);
    const demand = queue.getNotification();
    if (!demand) await host.next(queue.newNotificationAdded);
    else {
      const showing = host.run(async (me) => {
        await noticeTurn(me, { type: 'Toast', isUrgent: true });
        me.on(me.get(roomCovers).changed, () => me.end()); // it would lie on the title of what comes
        return show(me, demand.model);
      });
      const result = showing.then(
        (outcome) => outcome ?? 'SHOWN',
        (error: unknown) => (host.ended ? 'SHOWN' : (host.report(error), 'NOTHING')),
      );
      void result.then(demand.setResult);
      await host.wait(result);
    }
  }
}

function cancelAtEnd(host: Host): void {
  const queue = host.get(notificationsQueue);
  host.own(() => queue.cancelAll());
}

// What waits in a machine is about that machine, so it does not follow the player out.
export default feature({ always: [cancelAtEnd], lobby: [showInTurn], game: [showInTurn, cancelAtEnd] });
