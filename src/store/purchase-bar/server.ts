/*
 * Sets up dash points under the purchase bar's own names.
 */
import { dashPoints } from '../dash-points/dash-points.ts';

export const purchasePass = dashPoints({
  featureName: 'purchaseBar',
  updateMessage: 'PURCHASE_BAR_UPDATE',
  stateMessage: 'PURCHASE_BAR_STATE',
  bundlesFeatureName: 'purchaseBar',
});
