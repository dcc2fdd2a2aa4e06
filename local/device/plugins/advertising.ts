/*
 * Builds the plug-ins for tracking, attribution, advertisements and consent from one `World`,
 * whose query decides how they behave. What the player has said is held in a `memory`, whereas the
 * ads keep their state in variables of `ads`, anew for each set of plug-ins. Calls that pass
 * through `answer` fail when the query says so; the ads read the query themselves and report to
 * listeners. An ad must be initialized, loaded and shown in this order.
 */
import { type AdEvent, type Ads, type Consent, type Plugins, TrackingStatus } from '../../../src/native/plugins.ts';
import type { FilmEnd } from '../film.ts';
import { memory, type World } from './world.ts';

export const advertising = (world: World) =>
  ({ tracking: tracking(world), attribution: attribution(world), ads: ads(world), consent: consent(world) }) satisfies Partial<Plugins>;

/** On iOS there is no id before the player has said yes. */
function tracking({ platform, query, answer }: World): Plugins['tracking'] {
  const said = memory<TrackingStatus>('tracking');
  // Only iOS looks at the stored answer, and having none means that the question is still open.
  // Elsewhere the status is AUTHORIZED whatever is stored.
  const status = () => (platform === 'ios' ? (said.get() ?? TrackingStatus.NOT_DETERMINED) : TrackingStatus.AUTHORIZED);
  return {
    getInfo: () =>
      answer('tracking', { limitAdTracking: status() !== TrackingStatus.AUTHORIZED, id: '00000000-0000-0000-0000-000000000001' }),
    mayAsk: () => answer('tracking', platform === 'ios'),
    hasQuestion: async () => status() === TrackingStatus.NOT_DETERMINED,
    // Decides at once from the query, without a dialog. Afterwards `hasQuestion` is false.
    ask: async () => said.set(query['tracking'] === 'cancel' ? TrackingStatus.DENIED : TrackingStatus.AUTHORIZED),
    getStatus: async () => status(),
  };
}

/** `?advertised=585`: an advertisement for that machine has brought the player. */
function attribution({ query: { advertised }, answer, note }: World): Plugins['attribution'] {
  const hasStarted = memory<boolean>('attribution');
  const source = advertised ? { af_status: 'Non-organic', media_source: 'harbour_news', campaign: advertised } : { af_status: 'Organic' };
  return {
    getId: () => answer('attribution', '1700000000000-4711'),
    getSdkVersion: async () => '6.0.0',
    setUserId: () => note('attribution knows the player'),
    setStore: (name) => note('attribution store', name),
    // Calls back during the registration itself, and not at all without an advertisement.
    // `?advertised=585` gives "585" both here and as the `campaign` of the conversion.
    onDeepLink(call) {
      if (advertised) call({ status: 'success', data: { deep_link_value: 'gameid', deep_link_sub1: advertised } });
    },
    onAppOpened() {},
    async start() {
      // Read before it is set, so the first start says "true" and later ones "false". If `answer`
      // throws, nothing is set and the next start is still the first.
      const conversion = await answer('attribution', { ...source, is_first_launch: String(!hasStarted.get()) });
      hasStarted.set(true);
      return conversion;
    },
  };
}

/** To turn back means to close a film before its reward; with `error` there is none to show, and a `stuck` one never begins. */
function ads({ query, note, showFilm }: World): Ads {
  const state = { isInitialized: false, hasUserConsent: false, isDoNotSell: false };
  const loaded = new Set<string>();
  const listeners: ((event: AdEvent) => void)[] = [];
  // Events come in a later turn, after the caller has got control back. They keep the order of
  // `types`: every listener hears the first before any hears the second.
  const tell = (adUnitId: string, placement: string, types: readonly AdEvent['type'][]) =>
    setTimeout(() => {
      const ad = { adUnitId, placement, networkName: 'Harbour News', revenue: 0.01, creativeId: 'film-1' };
      for (const type of types) for (const call of listeners) call({ type, ...ad, ...(type.endsWith('Failed') && { errorCode: 204 }) });
    });
  const fixed = ({ success: 'watched', cancel: 'skipped', error: 'failed' } as Record<string, FilmEnd>)[query['ads'] ?? ''];
  // `?ads=cancel` settles the end as "skipped" without showing a film. With no such word the film
  // decides, and where there is no `showFilm` it counts as watched.
  const play = async (): Promise<FilmEnd> => fixed ?? (await showFilm?.()) ?? 'watched';
  const load = (unit: string) => {
    // Before `initialize`, or with `error`, nothing is added, and the event is `loadFailed` unless
    // the unit was loaded earlier.
    if (state.isInitialized && query['ads'] !== 'error') loaded.add(unit);
    tell(unit, '', [loaded.has(unit) ? 'loaded' : 'loadFailed']);
  };
  const show =
    (isRewarded: boolean) =>
    async (unit: string, placement = '') => {
      // Checks and uses up the ad in one step: a second show without another load ends in
      // `displayFailed`.
      if (!loaded.delete(unit)) return void tell(unit, placement, ['displayFailed']);
      if (query['ads'] === 'stuck') return;
      tell(unit, placement, ['displayed']);
      const end = await play();
      // The reward is told before `hidden`, so a listener that reacts to the closing knows of it
      // already. Interstitials and skipped films give `hidden` alone.
      const reward = isRewarded && end === 'watched' ? (['rewarded'] as const) : [];
      tell(unit, placement, end === 'failed' ? ['displayFailed'] : [...reward, 'hidden']);
    };
  const noted =
    (what: string) =>
    (...details: unknown[]) =>
      note(`ads ${what}`, ...details);
  return {
    initialize(_, done) {
      state.isInitialized = true;
      // `done` runs after `initialize` has returned, with the state already set.
      setTimeout(done);
    },
    isInitialized: () => state.isInitialized,
    onEvent: (call) => void listeners.push(call),
    loadRewardedAd: load,
    loadInterstitial: load,
    isRewardedAdReady: (unit) => loaded.has(unit),
    isInterstitialReady: (unit) => loaded.has(unit),
    showRewardedAd: show(true),
    showInterstitial: show(false),
    hasUserConsent: () => state.hasUserConsent,
    setHasUserConsent: (has) => void (state.hasUserConsent = has),
    isDoNotSell: () => state.isDoNotSell,
    setDoNotSell: (isOn) => void (state.isDoNotSell = isOn),
    isTablet: () => false,
    setRewardedAdExtraParameter: noted('parameter'),
    setUserId: noted('user'),
    setMuted: noted('muted'),
    addSegment: noted('segment'),
    trackEvent: noted('event'),
    setVerboseLogging: noted('verbose'),
    setCreativeDebuggerEnabled: noted('debugger'),
    setTestDeviceAdvertisingIds: noted('test devices'),
    showMediationDebugger: noted('debugger opens'),
  };
}

/** The player agrees to everything; to turn back means to refuse everything. */
function consent({ query, answer }: World): Consent {
  const agreed = memory<boolean>('consent');
  // Undefined means never asked, which differs from a refusal: the list is then empty, not one
  // entry with `status` false.
  const consents = () => (agreed.get() === undefined ? [] : [{ templateId: 'ads', dataProcessor: 'Advertising', status: agreed.get() }]);
  const decide = async (isYes: boolean) => {
    // Stored only once `answer` has succeeded, so a failure leaves the former decision in place.
    agreed.set(await answer('consent', isYes));
    return consents();
  };
  // A refusal is an ordinary result here, DENY_ALL, and not an error as a cancelled call elsewhere
  // may be.
  const isYes = query['consent'] !== 'cancel';
  const layer = async () => ({
    userInteraction: isYes ? 'ACCEPT_ALL' : 'DENY_ALL',
    controllerId: 'harbour',
    consents: await decide(isYes),
  });
  return {
    configure: () => answer('consent', true),
    isReady: () => answer('consent', { shouldCollectConsent: agreed.get() === undefined }),
    showFirstLayer: layer,
    showSecondLayer: layer,
    getConsents: () => answer('consent', consents()),
    acceptAll: () => decide(true),
    denyAll: () => decide(false),
    // Back to never asked, so `isReady` wants consent collected again.
    clearUserSession: async () => agreed.set(undefined),
  };
}
