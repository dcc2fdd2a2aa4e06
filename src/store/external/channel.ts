/** To the payment service, the checkout page is one more store: it holds paid purchases until they are acknowledged. */

import { feature } from '../../framework/feature.ts';
import { answer } from '../../runtime/bus.ts';
import { Category, logger } from '../../runtime/log.ts';
import { isOutOfReach } from '../../runtime/server.ts';
import { type Purchase, purchaseOf } from '../billing/purchase.ts';
import { purchaseDataOf } from '../billing/store-records.ts';
import { ExternalPayments } from './api.ts';
import { type Approved, ExternalPaymentsServer } from './server.ts';

const log = logger('ExternalPaymentsModelBuilder', Category.PAYMENTS);

/**
 * The answer holds three parallel lists that belong together by index. Any response code but 0
 * yields no purchases, whatever the lists hold.
 */
export function approvedPurchases({ responseCode, skus, purchasesData, purchasesDataSignatures }: Approved): Purchase[] {
  if (responseCode !== 0) return [];
  return skus.flatMap((sku, i) => {
    const [signedData, signature] = [purchasesData[i], purchasesDataSignatures[i]];
    // A gap costs only its own purchase: with two skus and one signature, the first is kept, the
    // second logged and dropped.
    if (!sku || !signedData || !signature) {
      log.error(`The approved purchase of ${sku} has come without its data or signature`);
      return [];
    }
    // The token becomes `storeId`, which `acknowledge` sends back as `purchaseToken`;
    // `developerPayload` is what the checkout compares with its ticket.
    const { purchaseToken: storeId, developerPayload } = purchaseDataOf(signedData);
    return purchaseOf('EXTERNAL', sku, { storeId, developerPayload, values: { signedData, signature } });
  });
}

export default feature({
  always: [
    answer(ExternalPayments, {
      async approved(host) {
        try {
          return approvedPurchases(await host.ask(ExternalPaymentsServer.approved));
        } catch (error) {
          // Out of reach is told apart from an empty list, which would mean that nothing is
          // waiting.
          if (isOutOfReach(error)) return 'OUT_OF_REACH' as const;
          throw error;
        }
      },
      acknowledge: async (host, { storeId }) =>
        (await host.ask(ExternalPaymentsServer.acknowledge, { purchaseToken: storeId })).responseCode === 0,
    }),
  ],
});
