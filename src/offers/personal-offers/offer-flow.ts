/** What the popups of all offers have in common: from the page that they sell to the answer that their opener gets. */

import { covered } from '../../framework/popups/waiting.ts';
import { newId } from '../../runtime/base/bytes.ts';
import { at } from '../../runtime/clock.ts';
import type { Host, Question } from '../../runtime/host.ts';
import type { Undo } from '../../runtime/life.ts';
import { Category, logger } from '../../runtime/log.ts';
import type { Source } from '../../runtime/signal.ts';
import { words } from '../../runtime/words.ts';
import { buy, type BuyOfferPopupResult, DEFAULT_OFFER_TRIGGER, type PurchaseFlowResult, type PurchaseRequest } from '../../store/api.ts';
import { monetizationDialogEvents, type PageOption, type PaymentPage, paymentPageAnalytics } from '../../store/pages/api.ts';
import { type OfferDisplay, PersonalOffers } from './api.ts';
import type { PersonalOffer } from './offer.ts';
import { personalOffers } from './service.ts';

const log = logger('PersonalOfferPopup', Category.PAYMENTS);

export interface Showing extends OfferDisplay {
  readonly page: PaymentPage;
  readonly option: PageOption;
  /** The popup tells it once everything has come. */
  onShown(): void;
  /** Not every popup sells the offer's own option. */
  onBuying(option: PageOption): void;
}
/** `EMPTY`: what it would show is missing. */
type End = 'CLOSE' | 'EXPIRED' | 'EMPTY' | PurchaseFlowResult;

interface OfferPopupKind<M> {
  /** As the analysts know it. */
  readonly name: string;
  readonly popup: { with(options: { overlay: 'loading' | 'invisible' }): Question<Showing & M, End> };
  /** What this kind shows besides, and what must be there when it opens. Nothing keeps the popup from opening. */
  readonly load: (host: Host, showing: Omit<Showing, 'onShown' | 'onBuying'>) => M | undefined | Promise<M | undefined>;
}

/** Answers one row of `OfferPopups`. */
export const offerPopup =
  <M>({ name, popup, load }: OfferPopupKind<M>) =>
  async (host: Host, display: OfferDisplay): Promise<BuyOfferPopupResult> => {
    const { offer, popupTrigger: trigger, withOverlay } = display;
    const { paymentPage: page, option, offerId, templateId } = offer;
    const dialog = monetizationDialogEvents(host, name, trigger, offer.record.paymentPageId, offerId);
    const isTooLate = () => {
      if (offer.isExpired) log.warn('Popup not opened due to timer expiration');
      return isOver(host, offer);
    };
    if (isTooLate() || !page || !option) return (dialog.impressionFail(), { is: 'notShown' });

    const analytics = paymentPageAnalytics(host, { guid: newId(), name, trigger });
    let [isShown, wanted] = [false, option];
    const onBuying = (chosen: PageOption) => void (wanted = chosen);
    function onShown() {
      if (isTooLate()) return;
      log.info('Popup opened');
      isShown = true;
      analytics.logShown(page!, templateId);
      dialog.impressionSuccess();
      host.publish(PersonalOffers.shown, { offerId });
    }
    const overlay = withOverlay ? 'loading' : 'invisible';
    const show = async (me: Host, uncover: Undo): Promise<End> => {
      const model = await load(me, { ...display, page, option });
      uncover();
      if (!model) return 'EMPTY';
      return (await me.show(popup.with({ overlay }), { ...display, page, option, ...model, onShown, onBuying })) ?? 'CLOSE';
    };
    const answer = await covered(host, show, { overlay });
    if (typeof answer === 'object') {
      if (answer.status === 'COMPLETED') analytics.logPurchased(page, wanted.optionId, answer.transactionId, templateId);
      dialog.completed();
      return { is: 'purchased', purchase: answer };
    }
    if (!isShown) {
      if (answer === 'EMPTY') host.get(personalOffers).passOver(offer);
      return (dialog.impressionFail(), { is: 'notShown' });
    }
    if (answer === 'EXPIRED') log.info('Popup closed due to timer expiration');
    else dialog.cancelled();
    analytics[answer === 'EXPIRED' ? 'logExpired' : 'logClosed'](page, templateId);
    return { is: 'closed' };
  };

export function buyOffer(
  host: Host,
  { offer, transactionSource: source, onBuying }: Showing,
  option: PageOption,
  more: Partial<PurchaseRequest> = {},
): Promise<PurchaseFlowResult> {
  onBuying(option);
  return buy(host, option, { source, params: { offerId: offer.offerId }, refill: { GEMS: DEFAULT_OFFER_TRIGGER }, ...more });
}

/** Its time is up, or it has been bought elsewhere. */
const isOver = (host: Host, offer: PersonalOffer): boolean => !host.get(personalOffers).allActiveOffers.includes(offer);

/** Until something is bought, or the offer is over. That is not heard during a purchase, whose result counts. */
export async function sellUntilOver(
  host: Host,
  { offer }: OfferDisplay,
  wanted: Source<unknown>,
  purchase: () => Promise<PurchaseFlowResult | undefined>,
): Promise<'EXPIRED' | PurchaseFlowResult> {
  const changed = host.get(personalOffers).activeOffersChanged;
  for (;;) {
    if (isOver(host, offer)) return 'EXPIRED';
    const [what] = await host.choice({ wanted, late: at(offer.endTime), changed });
    if (what !== 'wanted' || isOver(host, offer)) continue; // the server may have prolonged it
    const result = offer.purchasesLeft === 0 ? undefined : await purchase();
    if (result?.outcome === 'delivered' || result?.outcome === 'pending') return result;
  }
}

/** How many are left: purchases of others count, too. */
export function followStock(host: Host, offer: PersonalOffer, show: (left: number | undefined) => void): void {
  show(offer.purchasesLeft);
  host.on(host.get(personalOffers).offerGroupStateChanged, () => show(offer.purchasesLeft));
}

export const stockText = (host: Host, { record, purchasesLeft }: PersonalOffer): string =>
  record.takeOrLeave ? words(host, 'offers_onlyNow') : purchasesLeft === undefined ? '' : words(host, 'tiles_left', purchasesLeft);
