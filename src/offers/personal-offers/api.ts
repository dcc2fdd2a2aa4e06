import { request, topic } from '../../runtime/bus.ts';
import type { TransactionSourceType } from '../../runtime/server/kinds.ts';

export const PersonalOffers = topic('PERSONAL_OFFERS', {
  openByTemplateId: request<{
    templateId: string;
    transactionSourceType: TransactionSourceType;
    showImmediately: boolean;
    inAppId: string;
    popupTrigger: 'INAPP';
  }>('OPEN_PERSONAL_OFFER_BY_TEMPLATE_ID'),
  /** Shows the offers that wait for this occasion, if there are any. */
  triggerOffers: request<{ trigger: string }>('TriggerOffers'),
});
