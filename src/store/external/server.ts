import { int, lenient, list, must, type Of, text } from '../../runtime/record.ts';
import { get, post, server } from '../../runtime/server.ts';

/** By its place in the three lists a purchase is put together, so what can't be read stays as a gap. */
const texts = list(lenient(text));
export const Approved = { responseCode: int, skus: texts, purchasesData: texts, purchasesDataSignatures: texts };
export type Approved = Of<typeof Approved>;

export const ExternalPaymentsServer = server('stage_data:external_payments_service_path', {
  /** By which the checkout page knows the player, for this one purchase. */
  userToken: post('user-token', { correlationId: must(text) }, { signedUserToken: must(text) }),
  approved: get('purchases/approved', {}, Approved),
  acknowledge: post('purchases/acknowledge', { purchaseToken: must(text) }, { responseCode: int }, { isRepeatable: true }),
});
