import { edition, env, isPhone } from '../../host/environment.ts';
import { type Ads, type Consent, plugin, type Plugins } from '../../host/plugins.ts';
import { Category, logger } from '../../runtime/log.ts';

const log = logger('Phone', Category.THIRD_PARTY);

/** A plug-in that may be missing: then its questions have these answers, and all else does nothing. */
const facade = <N extends keyof Plugins>(name: N, answers: Partial<Record<keyof Plugins[N], unknown>>): Plugins[N] =>
  new Proxy({} as Plugins[N] & object, {
    get(_, operation) {
      const plug = plugin(name);
      return plug ? (Reflect.get(plug, operation) as Function).bind(plug) : () => answers[operation as keyof Plugins[N]];
    },
  });

const no = false;
export const ads: Ads = facade('ads', {
  isInitialized: no,
  hasUserConsent: no,
  isDoNotSell: no,
  isTablet: no,
  isRewardedAdReady: no,
  isInterstitialReady: no,
});

const nothingChosen = Promise.resolve({ userInteraction: '', controllerId: '', consents: [] });
const noConsents = Promise.resolve([]);
export const consent: Consent = facade('consent', {
  configure: Promise.resolve(no),
  isReady: Promise.resolve({ shouldCollectConsent: no }),
  showFirstLayer: nothingChosen,
  showSecondLayer: nothingChosen,
  getConsents: noConsents,
  acceptAll: noConsents,
  denyAll: noConsents,
  clearUserSession: Promise.resolve(),
});

const patience = 180_000; // ms after the last touch until the screen may go dark

/** Keeps the screen on while somebody plays. The game can ask for more. */
export const awake = {
  timer: undefined as ReturnType<typeof setTimeout> | undefined,
  isWanted: false,

  /** Once more from now on. */
  touch(): void {
    awake.pause();
    globalThis.__native?.keepAwake();
    if (!awake.isWanted) awake.timer = setTimeout(() => globalThis.__native?.allowSleep(), patience);
  },
  pause(): void {
    clearTimeout(awake.timer);
  },
  want(isWanted: boolean): void {
    awake.isWanted = isWanted;
    awake.touch();
  },
};

/** Lets the player send texts with his own apps. */
const encoded = encodeURIComponent;
export const sharing = {
  sendSms: (text: string): void => plugin('app')?.open(`sms:?body=${encoded(text)}`),
  sendEmail: (title: string, body: string): void => plugin('app')?.open(`mailto:?subject=${encoded(title)}&body=${encoded(body)}`),
  sendWhatsApp: (text: string): void => plugin('app')?.open(`whatsapp://send?text=${encoded(text)}`),
  canSendSms: (): boolean => isPhone,
  canSendEmail: (): boolean => isPhone,
  canSendWhatsApp: (): boolean => isPhone && env.market !== 'galaxy',
};

export function openStorePage(): void {
  if (!env.marketUrl) throw new Error('Redirect to market is not supported.');
  plugin('app')?.open(env.marketUrl);
}

export async function checkPermission(permission: string): Promise<void> {
  if (edition.platform !== 'android') return;
  const tell = (answer: object) => document.dispatchEvent(new CustomEvent('permissionStatus', { detail: { permission, ...answer } }));
  try {
    const hasPermission = await plugin('permissions')?.check(permission);
    if (hasPermission !== undefined) tell({ hasPermission });
  } catch (error) {
    tell({ error });
  }
}

export const logEvent = ({ name, params }: { readonly name: string; readonly params: object }): void => {
  if (!edition.can('firebase')) return;
  plugin('analytics')
    ?.logEvent(name, params)
    .catch((error: unknown) => log.warn(`${name} is not logged`, error));
};

export function openSettings(page: string): void {
  plugin('settings')
    ?.open(page)
    .catch((error: unknown) => log.error(`The settings "${page}" do not open`, error));
}
