import { type Device, IDevice } from '../net/device.ts';
import { loginModes } from '../net/login-modes.ts';
import { type } from '../runtime/inject.ts';
import { Signal } from '../runtime/signal.ts';

declare global {
  /** Where the host and the page around the game find it. */
  var gb: { externalApi: ExternalApi; variables: object; clientweb: { ExternalApi: { instance: ExternalApi } } } | undefined;
  /** What the page's tag manager reads. */
  var dataLayer: object[] | undefined;
  interface Window {
    /** A site that has accounts of its own logs its players out by itself. */
    sign_out?(): unknown;
  }
}

/** The game as the world outside sees it, whoever is logged in. Host and page emit these signals, features listen to them. */
export class ExternalApi {
  static {
    type(this, () => ({ needs: [IDevice] }));
  }
  readonly pushNotificationPointerPopupClosed = new Signal();
  readonly enableNotificationsMenuSetting = new Signal();
  readonly failedToRegisterForPushes = new Signal();
  readonly registeredForPushes = new Signal();
  readonly getPaymentPageInfoCalled = new Signal<unknown>();
  readonly createTransactionCalled = new Signal<unknown>();
  readonly bannerShownOccurred = new Signal<unknown>();
  readonly bannerClickOccurred = new Signal<unknown>();
  readonly eventStreamEventOccurred = new Signal<unknown>();
  /** Nobody outside knows who is logged in, so the game ends the session by itself. */
  readonly loggedOut = new Signal();
  /** The payment server's requests, for the payment pages of our own site, while somebody is logged in. */
  paymentServiceApi: object | undefined;

  constructor(private readonly device: Pick<Device, 'edition' | 'loginMode' | 'restart'>) {}

  sendPurchaseEventToGtm(transactionId: string, cost: string): void {
    globalThis.dataLayer?.push({ event: 'purchase', transactionId, cost });
  }
  sendPaymentFinishEventToGtm(transactionId: string, cost: string, currency: string, status: string): void {
    globalThis.dataLayer?.push({ event: 'payment_finish', transactionId, cost, currency, status });
  }
  sendDepositEventToGtm(transactionId: string, cost: string, currency: string, quantity: number, productName: string): void {
    globalThis.dataLayer?.push({ event: 'deposit', transactionId, cost, currency, quantity, productName });
  }

  /** A portal has no sign-out of its own that the game could call. Its page hears the same event as the scripts of an app. */
  getIsMsn(): boolean {
    return globalThis.app_vars?.isMsn === true;
  }

  /** Whoever has logged the player in forgets them: the scripts before the game, or the site around it. */
  async logOut(): Promise<void> {
    const { edition, loginMode } = this.device;
    const isApp = edition !== 'web';
    if (isApp || this.getIsMsn()) {
      document.dispatchEvent(new CustomEvent(isApp && loginMode === loginModes.FACEBOOK ? 'facebookLogout' : 'requestLogout'));
      return;
    }
    const signOut = signOutOfSite();
    if (signOut) await signOut();
    else if (this.loggedOut.used) this.loggedOut.emit();
    else this.device.restart(); // nobody has come in: only a new page has another word of its platform
  }
}

function signOutOfSite(): (() => unknown) | undefined {
  try {
    return parent.sign_out?.bind(parent);
  } catch {
    return undefined; // a page of another origin lets nobody look
  }
}

export function publish(externalApi: ExternalApi): void {
  globalThis.gb = { externalApi, variables: {}, clientweb: { ExternalApi: { instance: externalApi } } };
}
