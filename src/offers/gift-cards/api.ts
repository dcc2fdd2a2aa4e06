import { request, topic } from '../../runtime/bus.ts';

export const ExternalGiftCards = topic('GB.ExternalGiftCards', {
  /** Redeems a code that the player brings: "GiftCardCode", "ViewContextId", "isRestoring". Those within the client need only the first. */
  redeem: request<{ GiftCardCode: string; ViewContextId?: string; isRestoring?: boolean }>('RedeemExternalGiftCard'),
});
