import { int, list, must, type Of, text } from '../../runtime/record.ts';
import { get, post, server } from '../../runtime/server.ts';

const Approved = { responseCode: int, skus: list(text), purchasesData: list(text), purchasesDataSignatures: list(text) };
export type Approved = Of<typeof Approved>;

export const ExternalPaymentsServer = server('stage_data:external_payments_service_path', {
  /** By which the checkout page knows the player, for this one purchase. */
  userToken: post('user-token', { correlationId: must(text) }, { signedUserToken: must(text) }),
  approved: get('purchases/approved', {}, Approved),
  acknowledge: post('purchases/acknowledge', { purchaseToken: must(text) }, { responseCode: int }, { isRepeatable: true }),
});
