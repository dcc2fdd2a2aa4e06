import { event, request, topic } from '../runtime/bus.ts';
import type { Host } from '../runtime/host.ts';
import type { CurrencyId, PaymentPageType, TransactionSourceType } from '../runtime/server/kinds.ts';
import { currentOption, type PageOption } from './pages/page.ts';
import type { PurchaseFlowResult, PurchaseRequest } from './payments/request.ts';
import type { PurchaseSkuResult } from './payments/results.ts';
import type { Sku } from './rewards/sku.ts';
import type { UserMessage } from './tiles/tile.ts';

export { DEFAULT_OFFER_TRIGGER, deliveries, PaymentPopups, Payments, recoveredPayments } from './payments/events.ts';
export { rewardsOfPayment } from './payments/payment.ts';
export { type BuyOfferPopupResult, hasPaid, type PurchaseFlowResult, type PurchaseRequest, whatOf } from './payments/request.ts';

/**
 * Sells one option of a payment page, from the overlay to the celebration: `await buy(host, page.firstOption, { source: 'QUEST_BOOSTER' })`.
 * An order for the same thing that is still open is finished in place of a new one, so nobody pays twice.
 */
export async function buy(host: Host, option: PageOption, request: PurchaseRequest): Promise<PurchaseFlowResult> {
  const { purchase } = await host.wait(import('./payments/purchase-flow.ts'));
  return purchase(host, currentOption(option), request);
}

/**
 * Before a price is shown again for something that may be on its way: `await settleOrder(host, whatOf(option, { params: { gameId } }))`.
 * Nothing where it can be sold. It charges nobody.
 */
export async function settleOrder(host: Host, what: string): Promise<'delivered' | 'pending' | undefined> {
  const { settleOpenOrder } = await host.wait(import('./payments/purchase-flow.ts'));
  return host.wait(settleOpenOrder(host, what));
}

export type GlimStoreTabType = 'COINS' | 'GEMS' | 'OFFERS' | 'GLIM_BUCKS' | 'UNKNOWN';

export type PopupTriggerType = 'UNKNOWN' | 'INAPP' | 'LOGIN' | 'ICON';

export interface OpenGlimStoreRequest {
  /** By default the coins. */
  readonly tab?: GlimStoreTabType;
  readonly transactionSourceType?: TransactionSourceType;
  readonly inAppId?: string;
  readonly activationSource?: string;
  readonly hasGlimBucksReward?: boolean;
  readonly popupTrigger?: PopupTriggerType;
}

/** Empty when the player has only looked. */
export interface GlimStoreResult {
  readonly transactionId?: string;
  readonly isSuccess?: boolean;
  readonly purchaseCurrency?: CurrencyId;
  readonly paymentPageType?: PaymentPageType;
  readonly skuResults?: readonly PurchaseSkuResult[];
  /** The message whose tap has closed the store. What it promises has been done. */
  readonly userMessageModel?: UserMessage;
}

export const GlimStore = topic('GLIM_STORE', {
  /** Shows the store, and answers when it has closed. */
  open: request<OpenGlimStoreRequest, GlimStoreResult>('OPEN_GLIM_STORE', {}),
  /** Has the server pay the store's free coins without opening it. Nothing while they are not ready. */
  collectBonus: request<void, readonly Sku[] | undefined>('CollectStoreBonus'),
  /** Answered while the store is open. */
  hasOptionFor: request<{ currencyId: CurrencyId }, boolean>('HasOptionForOptionalCurrency', false),
  contentReloaded: event('GlimStoreContentReloaded'),
  stampPanelExpanded: event('StampPanelExpanded'),
  closed: event<GlimStoreResult>('GlimStoreClosed'),
});
