/*
 * Sends the player to the checkout page in a browser and finds out what has come of it. `checkout`
 * fetches a signed token, opens the page with the ticket as its `correlationId`, and waits in a
 * popup for a return, a cancel or the timeout. However the wait ends, only an approved purchase
 * whose `developerPayload` equals the ticket counts as paid.
 */
import { Game } from '../../engine/game/game.ts';
import { popup } from '../../framework/popups/popup.ts';
import { closes } from '../../framework/views/view.ts';
import { type Device, IDeepLinks, IDevice } from '../../net/device.ts';
import { IGameSession } from '../../net/session.ts';
import { queryOf } from '../../runtime/base/uri.ts';
import { IBrowser } from '../../runtime/browser.ts';
import { minutes } from '../../runtime/durations.ts';
import type { Host } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import { int, or, text } from '../../runtime/record.ts';
import { config } from '../../runtime/settings.ts';
import { after } from '../../runtime/signal.ts';
import { type Purchase, unansweredPurchase, unpaidPurchase } from '../billing/purchase.ts';
import { ExternalPayments } from './api.ts';
import { ExternalPaymentsServer } from './server.ts';

const log = logger('ExternalPaymentFlowGuard', Category.PAYMENTS);

const Settings = config({ EXTERNAL_PAYMENTS_CHECKOUT_URL: text, EXTERNAL_PAYMENTS_TIMEOUT_MS: or(int, minutes(10)) });

const DEEPLINK_URL = 'glimmerbay://epayments';
const UNIVERSAL_LINK_DOMAIN = 'links.glimmerbay.example';
const IOS_VERSION_WITH_ASSOCIATED_DOMAINS = 17;

/**
 * The universal link needs all three conditions: iOS, a major version of at least 17, and our
 * domain among the associated ones. "17.2.1" is read as 17 and passes, "16.7" as 16 and does not.
 * A device that tells nothing of its system gets the deep link.
 */
export function getReturnLink({ system = {} }: Pick<Device, 'system'>): string {
  const { platform = '', version = '', associatedDomains = [] } = system;
  const hasUniversalLinks =
    platform.toLowerCase() === 'ios' &&
    Number(version.split('.')[0]) >= IOS_VERSION_WITH_ASSOCIATED_DOMAINS &&
    associatedDomains.some((domain) => domain.includes(UNIVERSAL_LINK_DOMAIN));
  return hasUniversalLinks ? `https://${UNIVERSAL_LINK_DOMAIN}/payment-return` : DEEPLINK_URL;
}

/** A link without a query comes as the page has opened it, any other with the mark in its query. */
const isReturn = (link: string) => /[/?&](epayments|payment-return)(=true(&|$)|$)/.test(link);

/**
 * Nothing found may also mean that the server was out of reach, so it does not prove that the
 * player has not paid.
 */
async function findApproved(host: Host, ticket: string): Promise<Purchase | undefined> {
  const approved = await host.ask(ExternalPayments.approved);
  return approved === 'OUT_OF_REACH' ? undefined : approved.find(({ developerPayload }) => developerPayload === ticket);
}

/** Any page can open the return link, so it proves nothing: the server is asked. So it is when the player comes back by themselves. */
export const WaitingPopup = popup(
  'ExternalPayments/sceneWaiting@.object',
  { cancel: closes('cancelBtn', 'CANCEL') },
  (_, ticket: string, host) =>
    new Promise<Purchase | 'RETURNED' | 'TIMEOUT'>((end) => {
      // The first call of `end` wins. A return link ends the wait even without a purchase.
      host.on(host.get(IDeepLinks), async (link) => isReturn(link) && end((await findApproved(host, ticket)) ?? 'RETURNED'));
      // Coming back without the link ends the wait only if a purchase is found, since the player
      // may just have switched apps for a moment.
      host.on(host.get(Game).resumed, () => findApproved(host, ticket).then((purchase) => purchase && end(purchase)));
      host.on(after(host.get(Settings).EXTERNAL_PAYMENTS_TIMEOUT_MS), () => end('TIMEOUT'));
    }),
);

/** Whatever this answers, a purchase that is paid later is delivered by the recovery. */
export async function checkout(host: Host, { productName, ticket }: { productName: string; ticket: string }): Promise<Purchase> {
  const [device, browser] = [host.get(IDevice), host.get(IBrowser)];
  // The token comes before the browser opens: if this request fails, no page is shown.
  const { signedUserToken } = await host.ask(ExternalPaymentsServer.userToken, { correlationId: ticket });
  const fields = {
    appUid: host.get(IGameSession).userId,
    appUserToken: signedUserToken,
    packageName: 'com.glimmerbay.game',
    platform: device.platform ?? 'web',
    productId: productName,
    correlationId: ticket,
    returnURL: getReturnLink(device),
  };
  browser.browseUri(`${host.get(Settings).EXTERNAL_PAYMENTS_CHECKOUT_URL}?${queryOf(Object.entries(fields))}`);
  const end = await host.show(WaitingPopup, ticket);
  void browser.close();
  // Asked once more even after a cancel or a timeout, because the payment may have been approved
  // in the meantime.
  const purchase = typeof end === 'object' ? end : await findApproved(host, ticket);
  if (purchase) return purchase;
  // Cancelling and returning unpaid end alike; only the timeout leaves the purchase unanswered.
  if (end !== 'TIMEOUT') return unpaidPurchase('EXTERNAL', productName, 'USER_CANCELED');
  const why = 'Failed to execute external payment flow. Timeout expired';
  log.warn(why);
  return unansweredPurchase('EXTERNAL', productName, why);
}
