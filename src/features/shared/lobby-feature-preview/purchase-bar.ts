import type { SceneNode } from '../../../engine/nodes/node.ts';
import { build, holder, sceneView } from '../../../framework/views/view.ts';
import { whileAnswered } from '../../../runtime/bus.ts';
import type { Host } from '../../../runtime/host.ts';
import { mapped, stateSwitch } from '../../../runtime/observable.ts';
import { PurchaseBar, purchasePass } from '../../../store/purchase-bar/api.ts';
import { featurePreview } from './api.ts';

const Card = sceneView('PurchaseBar/scenePreview.object', { bar: holder('barHolder') });

const preview = featurePreview({
  type: 'PURCHASE_BAR',
  async show(host: Host, into: SceneNode) {
    const { bar } = await build(host, Card, into);
    await host.ask(PurchaseBar.showPanel, { container: bar, isLasting: true });
  },
});

/** The store stands below the features, so its bar comes into the hall from here. */
export const purchaseBarPreview = (lobby: Host): void =>
  whileAnswered(lobby, PurchaseBar.showPanel, async (host) => {
    const pass = host.get(purchasePass);
    await host.wait(pass.ready().catch(() => {})); // a server without such a bar refuses; while it is watched, it is asked again
    stateSwitch(host, mapped(pass, Boolean), (me, isRunning) => isRunning && preview(me));
  });
