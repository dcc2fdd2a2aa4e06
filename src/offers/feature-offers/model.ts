import { IRemoteAssetsHandler } from '../../framework/views/view.ts';
import { type DynamicAsset, dynamicAsset } from '../../runtime/assets/dynamic-assets.ts';
import { type Host, perSession, Session } from '../../runtime/host.ts';
import { Ended } from '../../runtime/life.ts';
import { Category, logger } from '../../runtime/log.ts';
import type { PaymentPageType, TransactionSourceType } from '../../runtime/server/kinds.ts';
import type { PopupTriggerType } from '../../store/api.ts';
import { getPaymentPageById, getPaymentPageByType, optionWithAtLeast, type PageOption, type PaymentPage } from '../../store/pages/api.ts';
import { SkuId } from '../../store/rewards/api.ts';
import type { PersonalOffer } from '../personal-offers/api.ts';
import type { FeatureOfferTrigger, FeatureOfferType } from './api.ts';

const log = logger('FeatureOfferFlowController', Category.PAYMENTS);

/** What the asker says of an offer. */
export interface FeatureOfferData {
  readonly type: FeatureOfferType;
  readonly trigger: FeatureOfferTrigger;
  readonly personalOffer?: PersonalOffer;
  readonly popupTrigger: PopupTriggerType;
  readonly source: TransactionSourceType;
  readonly withOverlay: boolean;
  readonly missingGems?: number;
}
export const dataText = (data: FeatureOfferData | undefined): string =>
  data
    ? `FeatureOfferData(Type: ${data.type}, offer trigger: ${data.trigger}, PO: ${String(data.personalOffer)}, popup trigger: ${data.popupTrigger})`
    : '*none*';

/** Where the operators dress an offer. Other spellings than "true" count as no. */
function dynamicAssetsOf(asset: DynamicAsset | undefined) {
  const isTrue = (name: string) => asset?.text(name)?.toLowerCase() === 'true';
  return {
    backgroundImageUrl: asset?.media('popup_bg') ?? asset?.text('popup_bg') ?? '',
    needToHideCloseButton: isTrue('hide_close_btn'),
    dynamicSeparatorIconUrl: asset?.media('separator_icon') ?? asset?.text('separator_icon') ?? '',
    isSeparatorHidden: isTrue('hide_separator_icon'),
  };
}

/** All that a popup needs to open at once. */
export interface FeatureOffer extends FeatureOfferData {
  readonly page: PaymentPage;
  readonly assets: ReturnType<typeof dynamicAssetsOf>;
}

export const hasFreeOption = ({ page }: FeatureOffer): boolean => page.options.some(({ currencyId }) => currencyId === 'FREE');

/** Where the options are sold one after the other, the one whose turn it is. 0 is the first one, whatever its id; after the last there is none. */
export function getActiveOption({ page, personalOffer }: FeatureOffer): PageOption | undefined {
  const active = personalOffer?.record.activeOptionId;
  return page.options.find(({ optionId }) => optionId === active) ?? (active === 0 ? page.options[0] : undefined);
}

/** Offers that need no personal one, and where their options are. */
const pageTypes: Readonly<Partial<Record<FeatureOfferType, PaymentPageType>>> = {
  SECOND_CURRENCY: 'SECOND_CURRENCY_OFFER',
  PUZZLE_GAME_OUT_OF_GEMS_OFFER: 'PUZZLE_GAME_OUT_OF_GEMS',
};

export const assetsTagOf = ({ type }: Pick<FeatureOfferData, 'type'>): string =>
  type === 'ROLLING_OFFER' ? 'RollingOffer' : 'FeatureOffer';

/** An offer that is sized to what the player lacks has one option. */
function sized(page: PaymentPage, { missingGems }: FeatureOfferData): PaymentPage {
  const option = missingGems === undefined ? undefined : optionWithAtLeast(page, SkuId.GEMS, missingGems);
  return option ? { ...page, options: [option], firstOption: option } : page;
}

async function load(host: Host, data: FeatureOfferData): Promise<FeatureOffer | undefined> {
  const { personalOffer, type } = data;
  const pageType = pageTypes[type];
  const [page, hasAssets] = await Promise.all([
    personalOffer ? getPaymentPageById(host, personalOffer.record.paymentPageId) : pageType && getPaymentPageByType(host, pageType),
    host.get(IRemoteAssetsHandler).request(assetsTagOf(data)),
  ]);
  if (!page || !hasAssets) return undefined;
  const asset = page.dynamicAssetId ? await host.ask(dynamicAsset(page.dynamicAssetId)) : undefined;
  return { ...data, page: sized(page, data), assets: dynamicAssetsOf(asset) };
}

type Loading = Promise<FeatureOffer | undefined>;
/** By the personal offers that they belong to. What did not come, or is no longer true, is not kept. */
const loadings = perSession(() => new Map<PersonalOffer, Loading>());

export const forgetLoading = (host: Host, { personalOffer }: FeatureOfferData): void =>
  void (personalOffer && host.get(loadings).delete(personalOffer));

/** It outlives the screen that asks, since another one may show the offer. */
export function startOfferDataLoading(host: Host, data: FeatureOfferData): Loading {
  const { personalOffer } = data;
  const known = personalOffer && host.get(loadings).get(personalOffer);
  if (known) return known;
  const session = host.get(Session);
  const loading = session.wait(load(session, data));
  if (personalOffer) {
    host.get(loadings).set(personalOffer, loading);
    const forget = () => host.get(loadings).get(personalOffer) === loading && forgetLoading(session, data);
    loading.then((offer) => offer ?? forget(), forget);
  }
  return loading;
}

/** Never fails: without its data an offer is not shown. */
export async function prepareData(host: Host, data: FeatureOfferData): Promise<FeatureOffer | undefined> {
  log.info(`Starting to prepare data for offer ${dataText(data)}`);
  try {
    const offer = await host.wait(startOfferDataLoading(host, data));
    return offer && { ...offer, ...data, page: data.personalOffer?.paymentPage ?? offer.page };
  } catch (error) {
    if (error instanceof Ended) {
      log.warn(`Data preparation cancelled for offer ${dataText(data)}`);
      if (host.ended) throw error;
    } else log.warn(`Failed to prepare data for offer ${dataText(data)}. Reason: ${String(error)}`);
    return undefined;
  } finally {
    log.info(`Done preparing data for offer ${dataText(data)}`);
  }
}
