import { request, topic } from '../runtime/bus.ts';
import type { Host } from '../runtime/host.ts';
import type { TransactionSourceType } from '../runtime/server/kinds.ts';
import type { PageOption } from './pages/page.ts';
import type { PurchaseFlowResult, PurchaseRequest } from './payments/request.ts';

export { DEFAULT_OFFER_TRIGGER, Payments, recoveredPayments } from './payments/events.ts';
export type { BuyOfferPopupResult, PurchaseFlowResult, PurchaseRequest } from './payments/request.ts';

/** Sells one option of a payment page, from the overlay to the celebration: `await buy(host, page.firstOption, { source: 'QUEST_BOOSTER' })`. */
export async function buy(host: Host, option: PageOption, request: PurchaseRequest): Promise<PurchaseFlowResult> {
  const { purchase } = await host.wait(import('./payments/purchase-flow.ts'));
  return purchase(host, option, request);
}

export type GlimStoreTabType = 'COINS' | 'GEMS' | 'OFFERS' | 'GLIM_BUCKS' | 'UNKNOWN';

export interface OpenGlimStoreRequest {
  /** By default the coins. */
  readonly tab?: GlimStoreTabType;
  readonly transactionSourceType?: TransactionSourceType;
  readonly inAppId?: string;
  readonly activationSource?: string;
  readonly hasGlimBucksReward?: boolean;
  readonly popupTrigger?: 'UNKNOWN' | 'INAPP' | 'LOGIN' | 'ICON';
}

export const GlimStore = topic('GLIM_STORE', {
  /** Shows the store, and answers when it has closed. */
  open: request<OpenGlimStoreRequest, { readonly transactionId?: string }>('OPEN_GLIM_STORE', {}),
});
