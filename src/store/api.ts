import { request, topic } from '../runtime/bus.ts';
import type { TransactionSourceType } from '../runtime/server/kinds.ts';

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
