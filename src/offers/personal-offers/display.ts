import { covered } from '../../framework/popups/waiting.ts';
import { interrupt } from '../../framework/screen/interrupt.ts';
import { isServed, willAnswer } from '../../runtime/bus.ts';
import { type Host, perSession } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import { OwnedList } from '../../runtime/observable.ts';
import type { BuyOfferPopupResult, PopupTriggerType } from '../../store/api.ts';
import { type HowToShow, type OfferDisplay, OfferPopups } from './api.ts';
import { loadOfferAssets } from './offer-assets.ts';
import { displayKindOf, type PersonalOffer } from './offer.ts';
import { personalOffers } from './service.ts';

const log = logger('PersonalOffersController', Category.PAYMENTS);

export const notShown = (why: string): BuyOfferPopupResult => (log.warn(why), { is: 'notShown' });

/** Those that are on the screen, or wait for it. */
export const displayQueue = perSession(() => new OwnedList<PersonalOffer>());
const preloadQueue = perSession(() => new Set<PersonalOffer>());

function displayOf(
  offer: PersonalOffer,
  { transactionSourceType = 'UNKNOWN', popupTrigger = 'UNKNOWN', showWithOverlay = true, showImmediately = false }: HowToShow,
): OfferDisplay {
  const isOfLogin = offer.isOfLogin && !offer.isShown && offer.opensByItself;
  return {
    offer,
    transactionSource: transactionSourceType === 'UNKNOWN' ? 'PERSONAL_OFFER_FACELIFT' : transactionSourceType,
    popupTrigger: popupTrigger === 'UNKNOWN' && isOfLogin ? 'LOGIN' : popupTrigger,
    withOverlay: showWithOverlay,
    isImmediate: showImmediately || offer.record.needShowImmediately,
  };
}

export async function tryShowOffer(host: Host, offer: PersonalOffer, how: HowToShow = {}): Promise<BuyOfferPopupResult> {
  const [queue, service] = [host.get(displayQueue), host.get(personalOffers)];
  if (queue.value.includes(offer)) return notShown(`Unable to show offer: already in display queue. Offer: ${String(offer)}`);
  const display = displayOf(offer, how);
  if (display.isImmediate && !host.place?.isAlive)
    return notShown(`Unable to show offer: view context is not available. Offer: ${String(offer)}`);

  const result = await host.run(async (me) => {
    queue.add(me, offer);
    const show = async (there: Host) => {
      if (offer.isPageOld) await covered(there, () => service.renewOldPages(), { overlay: display.withOverlay ? 'loading' : 'invisible' });
      const own = OfferPopups[displayKindOf(offer)];
      return there.ask((await willAnswer(there, own)) ? own : OfferPopups.DEFAULT, display);
    };
    return display.isImmediate
      ? show(me)
      : interrupt(me, { rank: how.waitForLoginInApps === false ? 'news' : 'offer', in: ['LOBBY', 'GAME'] }, show);
  });
  if (result?.is === 'closed' && offer.record.takeOrLeave) await host.wait(service.cancelTakeOrLeaveOffer(offer));
  return result ?? { is: 'notShown' };
}

async function tryPreloadOffer(host: Host, offer: PersonalOffer, how: HowToShow): Promise<void> {
  const queue = host.get(preloadQueue);
  const kind = displayKindOf(offer);
  if (queue.has(offer) || kind === 'DEFAULT') return;
  const isFeatureOffer = kind === 'FEATURE_OFFER';
  if (!isServed(host, isFeatureOffer ? OfferPopups.preloadFeatureOffer : OfferPopups[kind])) return;
  queue.add(offer);
  const loaded = isFeatureOffer ? host.ask(OfferPopups.preloadFeatureOffer, displayOf(offer, how)) : loadOfferAssets(host, offer, kind);
  await loaded.finally(() => queue.delete(offer));
}

/** No more than so many come by themselves at one time. */
const mostAutoDisplayed = 2;

export async function showUnseenAutoDisplayOffers(host: Host, popupTrigger: PopupTriggerType): Promise<void> {
  const top = host
    .get(personalOffers)
    .allActiveOffers.filter(({ opensByItself }) => opensByItself)
    .slice(0, mostAutoDisplayed);
  for (const offer of top) if (!offer.isShown) await tryPreloadOffer(host, offer, { popupTrigger });
  for (const offer of top) {
    if (offer.isShown || host.get(displayQueue).value.includes(offer)) continue;
    log.info(`Try to show offer with auto-display: ${String(offer)}`);
    await tryShowOffer(host, offer, { popupTrigger });
  }
}

export function markAsShown(offer: PersonalOffer | undefined): void {
  const tag = '[PersonalOffersHandleImpressionCommand]';
  if (!offer) return log.warn(`${tag} Unable to mark offer as shown: offer is empty`);
  if (!offer.isShown) log.info(`${tag} Marking offer as shown: ${String(offer)}`);
  offer.isShown = true;
}
