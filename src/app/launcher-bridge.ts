/** The game's side of all that the scripts before it, and the page around it, have and want to hear. */

import { detectBrowser } from '../engine/platform/browser.ts';
import type { Launcher } from '../net/launcher.ts';
import type { Fields } from '../runtime/analytics/events.ts';
import { accountStorageOver } from '../runtime/device-services.ts';
import type { Scope } from '../runtime/inject.ts';
import { type ISettingsProvider, settingsIn } from '../runtime/settings.ts';
import { ExternalApi } from '../shell/external-api.ts';
import { logins } from './login-bridge.ts';

declare global {
  /** A page that shows the game may have these. */
  interface Window {
    loginCompleted?(isIn: boolean, userId?: string, sessionId?: string): void;
    getPwaPersistentStorage?(this: void, key: string): string | undefined;
    setPwaPersistentStorage?(this: void, key: string, value: string | undefined): void;
  }
}

const call = (name: string, detail?: object) => void document.dispatchEvent(new CustomEvent(name, { detail }));

function written(record: object): Fields {
  const known = Object.entries(record).filter(([, value]) => value !== undefined && value !== null);
  return Object.fromEntries(known.map(([key, value]) => [key, typeof value === 'object' ? JSON.stringify(value) : value]));
}

/** A phone's host has one, and so has the page of an installed web app. One that fails must not keep the player out. */
function accountStorage(): ISettingsProvider | undefined {
  const { getPwaPersistentStorage: get, setPwaPersistentStorage: set } = window;
  const outside = globalThis.__accountKeyValueStorage ?? (get && set && { get: (key: string) => get(key) ?? '', set });
  const storage = accountStorageOver(outside);
  return outside && { get: (key) => storage.get(key, ''), set: (key, value = '') => storage.set(key, value) };
}

export const launcher = (app: Scope): Launcher => ({
  loginCompleted(player) {
    window.loginCompleted?.(player !== undefined, player?.userId, player?.sessionId);
  },
  describePlayer: (player) => call('crashContextUpdated', player),
  ...logins,
  accountStorage: accountStorage(),
  protectedStorage: app_vars.mobile_platform === 'android' ? undefined : window.getSecureStorageInstance?.(),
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
  const { browserName, browserVersion } = detectBrowser();
  const elapsed = Date.now() - began;
  const fields = {
    event_name: 'APPLICATION_STARTED',
    startup_time_sec: Math.round(elapsed / 100) / 10,
    time_elapsed_ms: elapsed,
    static_init_time: readAt - began,
    funnel_id,
    target,
    browser: browserName === 'None' ? '' : browserName,
    browser_version: browserVersion,
    user_agent: navigator.userAgent,
    is_webgl_supported: true,
    flash_version: '',
    asset_url: client?.location ?? '',
    click_url: app_vars.deeplinksUrl ?? location.href,
    is_app_restored: false,
  };
  (app_vars.esdata ??= {})['APPLICATION_STARTED'] = [fields];

  // An id is a guest's password, so only its beginning is told.
  const { mobile_platform: platform, iosMismatchedGuid: mismatched, guid = '' } = app_vars;
  if (platform === 'ios' && mismatched && mismatched !== guid)
    app_vars.esdata['IOS_GUID_MISMATCH'] = [{ mismatched_guid: mismatched.slice(0, 8), local_guid: guid.slice(0, 8) }];
}
