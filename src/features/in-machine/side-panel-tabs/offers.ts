import { Pictures } from '../../../framework/views/pictures.ts';
import { featureTypeOf, type PersonalOffer, personalOffers } from '../../../offers/personal-offers/api.ts';
import { type Host, perSession } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import type { PageOption } from '../../../store/pages/api.ts';
import { loadPrices } from '../../../store/payments/api.ts';

const log = logger('SidePanelDeals', Category.PAYMENTS);

/** In the order in which the deals tab shows them. */
export const dealTypes = ['MIRRORED_OFFERS', 'SEASONAL_OFFER', 'LIMITED_STOCK_OFFER'] as const;
type DealType = (typeof dealTypes)[number];
const triggeredTypes = [...dealTypes, 'REGULAR'];

/** The offers that the tab has shown so far. */
const known = perSession(() => ({ ids: new Set<string>() }));

/** On the tab's first opening, and whenever an offer has gone since: the server may have a new one. */
export async function triggerDeals(host: Host): Promise<void> {
  const [offers, seen] = [host.get(personalOffers), host.get(known)];
  const idsNow = () => new Set(offers.allActiveOffers.map(({ offerId }) => offerId));
  const now = idsNow();
  if (seen.ids.size > 0 && [...seen.ids].every((id) => now.has(id))) return;
  await host.wait(offers.triggerOffers('OPEN_MSP_DEALS_TAB', triggeredTypes));
  seen.ids = idsNow();
}

export interface Deal {
  readonly id: string;
  readonly offer: PersonalOffer;
  readonly option: PageOption;
}

/** Nothing for an offer that can't be shown. */
export function dealOf(offer: PersonalOffer): Deal | undefined {
  const { paymentPage, offerId: id } = offer;
  if (!paymentPage || paymentPage.options.length === 0) return void log.warn('Offer has no valid payment page', id);
  const option = paymentPage.firstOption;
  if (option.benefits.length === 0) return void log.warn('Offer has no payment options', id);
  return { id, offer, option };
}

/** It stands beside a mirrored offer that has lost its twin. */
export const promoPicture = 'SidePanelTabs/promo';

interface Deals {
  readonly deals: readonly Deal[];
  readonly hasPromoBanner: boolean;
}

/** The offers of the tab, with all that must be loaded for them; after them the player's other ones. */
export async function gatherDeals(host: Host, offers: readonly PersonalOffer[]): Promise<Deals> {
  const ofType = (type: DealType) => offers.filter(({ record }) => record.offerTypeId === type);
  const grouped = dealTypes.flatMap(ofType);
  const others = offers.filter((offer) => !grouped.includes(offer) && !offer.record.takeOrLeave && !featureTypeOf(offer.record));
  const deals = [...grouped, ...others].flatMap((offer) => dealOf(offer) ?? []);
  const hasPromoBanner = ofType('MIRRORED_OFFERS').length % 2 === 1;
  const options = deals.map(({ option }) => option);
  await Promise.all([
    options.length > 0 && loadPrices(host, options),
    hasPromoBanner && host.wait(host.get(Pictures).get(promoPicture, host)),
  ]);
  return { deals, hasPromoBanner };
}
