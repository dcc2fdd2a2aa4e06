import type { Fields } from '../../runtime/analytics/events.ts';
import type { Host } from '../../runtime/host.ts';
import { logEvent } from '../../runtime/server.ts';
import { serializeBenefits } from './benefits.ts';
import type { PageOption, PaymentPage } from './page.ts';

export const BUSINESS_MONITORING = 'BUSINESS_MONITORING';
export const userActions = { cancelled: '0', completed: '1', storeBonusCollected: '2' } as const;

/** What analytics hears of one popup that shows a payment page. */
export function paymentPageAnalytics(host: Host, popup: { guid: string; name: string; trigger: string }) {
  const tell = (name: string, page: PaymentPage, templateId: string, more: Fields = {}) =>
    logEvent(host, name, {
      popup_guid: popup.guid,
      popup_name: popup.name,
      trigger: popup.trigger,
      page_id: page.pageId,
      page_type: page.pageType,
      resolve_request_id: page.pageResolveRequestId,
      template_id: templateId,
      ...more,
    });
  const offered = ({ options }: PaymentPage) => `[${options.map(({ benefits }) => serializeBenefits(benefits)).join(',')}]`;
  return {
    logShown: (page: PaymentPage, templateId = '', { source = '', inAppId = '' } = {}) =>
      tell('PAYMENT_PAGE_SHOWN', page, templateId, { source, in_app_id: inAppId, benefits: offered(page) }),
    logPurchased: (page: PaymentPage, optionId: number, transactionId: string, templateId = '') =>
      tell('PAYMENT_PAGE_PURCHASED', page, templateId, { option_id: optionId, transaction_id: transactionId }),
    logExpired: (page: PaymentPage, templateId = '') => tell('PAYMENT_PAGE_EXPIRED', page, templateId),
    logClosed: (page: PaymentPage, templateId = '') => tell('PAYMENT_PAGE_CLOSED', page, templateId),
  };
}

/** What the player has done on a payment page. */
export function paymentPageEvents(host: Host, category = BUSINESS_MONITORING) {
  const blank = { page_type: '', source: '', option_id: '', product_name: '', cost: '', transaction_id: '', offer_id: '' };
  const tell = (user_action: string, fields: Partial<typeof blank> = {}) =>
    logEvent(host, 'PAYMENT_PAGE_USER_ACTION', { category, ...blank, ...fields, user_action });
  return {
    completed: (option: PageOption, source: string, transactionId: string, offerId = '') =>
      tell(userActions.completed, {
        page_type: option.paymentPageType,
        source,
        option_id: String(option.optionId),
        product_name: option.mobileProductName,
        cost: String(option.cost),
        transaction_id: transactionId,
        offer_id: offerId,
      }),
    canceled: (pageType: string, source: string, optionId: number | '' = '') =>
      tell(userActions.cancelled, { page_type: pageType, source, option_id: String(optionId) }),
    collectStoreBonus: () => tell(userActions.storeBonusCollected),
  };
}

/** The same for a dialog that offers something. */
export function monetizationDialogEvents(host: Host, dialogType: string, trigger: string, pageId: number, offerId = '') {
  const tell = (name: string, more: Fields = {}) =>
    logEvent(host, name, { dialog_type: dialogType, trigger, page_id: String(pageId), offer_id: offerId, ...more });
  return {
    impressionSuccess: (more?: Fields) => tell('MONETIZATION_DIALOG_IMPRESSION_SUCCESS', more),
    impressionFail: () => tell('MONETIZATION_DIALOG_IMPRESSION_FAIL'),
    completed: () => tell('MONETIZATION_DIALOG_USER_ACTION', { user_action: userActions.completed }),
    cancelled: () => tell('MONETIZATION_DIALOG_USER_ACTION', { user_action: userActions.cancelled }),
  };
}
