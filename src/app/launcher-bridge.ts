/** The game's side of all that the scripts before it, and the page around it, have and want to hear. */
import type { Credentials } from '../net/device.ts';
import type { SocialPlatform } from '../net/login-modes.ts';
import type { Launcher } from '../net/launcher.ts';
import type { Fields } from '../runtime/analytics/events.ts';
import type { Scope } from '../runtime/inject.ts';
import { type ISettingsProvider, settingsIn } from '../runtime/settings.ts';
import { ExternalApi } from '../shell/external-api.ts';

declare global {
  /** A page that shows the game may have these. */
  interface Window {
    loginCompleted?(isIn: boolean, userId?: string, sessionId?: string): void;
    loginToHubsign?(): void;
  }
}

export const credentials = (): Credentials => ({
  userId: app_vars.user_sn_id,
  name: app_vars.social_name,
  firstName: app_vars.social_first_name,
  lastName: app_vars.social_last_name,
  facebookAccessToken: app_vars.social_access_token,
  facebookOpenIdToken: app_vars.social_auth_token,
  identityToken: app_vars.identity_token,
  usesAuthCode: app_vars.apple_sign_in_use_authcode,
  authCode: app_vars.google_auth_code ?? app_vars.auth_code,
  hubsignAccessToken: app_vars.hsid_access_token,
  email: app_vars.email,
  gbidToken: app_vars.gbid_token,
});

const call = (name: string, detail?: object) => void document.dispatchEvent(new CustomEvent(name, { detail }));

function written(record: object): Fields {
  const known = Object.entries(record).filter(([, value]) => value !== undefined && value !== null);
  return Object.fromEntries(known.map(([key, value]) => [key, typeof value === 'object' ? JSON.stringify(value) : value]));
}

const connects: Readonly<Partial<Record<SocialPlatform, () => unknown>>> = {
  FACEBOOK: () => window.connectToSN?.(),
  APPLE_SIGN_IN: () => window.connectToAppleAsync?.(),
  HUBSIGN: () => window.loginToHubsign?.(),
};

export const launcher = (app: Scope): Launcher => ({
  loginCompleted(player) {
    window.loginCompleted?.(player !== undefined, player?.userId, player?.sessionId);
  },
  describePlayer: (player) => call('crashContextUpdated', player),
  connect: async (platform) => void (await connects[platform]?.()),
  logOut: () => app.get(ExternalApi).logOut(),
  start: { at: app_vars.application_start_timestamp!, funnelId: app_vars.funnel_id ?? '' },
  takeEvents() {
    const waiting = Object.entries(app_vars.esdata ?? {});
    app_vars.esdata = {};
    const ofHost = (app_vars.earlyEvents?.splice(0) ?? []).map(
      ({ name, params }) => [name, [params && typeof params === 'object' ? params : { params }]] as const,
    );
    return [...ofHost, ...waiting].flatMap(([name, all]) => all.map((fields) => [name, written(fields)] as const));
  },
  reportConversion: (value, isSale) => call('reportAdWordsConversion', { value, isSale }),
  logEvent: (name, params) => call('analyticsLogEvent', { name, params }),
});

/** The device's settings. The scripts before the game keep the list of their names, and a second copy of the vital ones. */
export function deviceSettings(): ISettingsProvider {
  const settings = settingsIn(localStorage);
  return {
    get: settings.get,
    set(key, json) {
      if (json !== undefined) call('setObjDataOnDisk', { dir: 'Settings', key, val: json.replace(/^"(.*)"$/s, '$1') });
      settings.set(key, json);
    },
  };
}

const readAt = Date.now();

/** Leaves the event that ends the start, when the player has the game before them. */
export function noteStart(): void {
  const { application_start_timestamp: began = Date.now(), client, mobile_market: target = '', funnel_id = '' } = app_vars;
  const [, browser = '', browser_version = ''] = /(Edg|Firefox|Chrome|Version)\/([\d.]+)/.exec(navigator.userAgent) ?? [];
  const elapsed = Date.now() - began;
  const fields = {
    event_name: 'APPLICATION_STARTED',
    startup_time_sec: Math.round(elapsed / 100) / 10,
    time_elapsed_ms: elapsed,
    static_init_time: readAt - began,
    funnel_id,
    target,
    browser: browser === 'Version' ? 'Safari' : browser,
    browser_version,
    user_agent: navigator.userAgent,
    is_webgl_supported: true,
    flash_version: '',
    asset_url: client?.location ?? '',
    click_url: app_vars.deeplinksUrl ?? location.href,
    is_app_restored: false,
  };
  (app_vars.esdata ??= {})['APPLICATION_STARTED'] = [fields];
}
