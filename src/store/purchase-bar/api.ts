import type { SceneNode } from '../../engine/nodes/node.ts';
import { request, topic } from '../../runtime/bus.ts';

export { purchasePass } from './server.ts';

/** Purchases earn points, and points earn the prizes along a bar. */
export const PurchaseBar = topic('GB.PurchaseBar', {
  /** Answered in the lobby. The panel stays until it is closed (a lasting one can't be), the round ends, or the container goes. */
  showPanel: request<{ container: SceneNode; isLasting?: boolean }, boolean>('ShowPurchaseBarPanel', false),
  hasAssets: request<void, boolean>('PurchaseBarAssetsCheck', false),
});
