import { newId } from '../../runtime/base/bytes.ts';
import { Category, logger } from '../../runtime/log.ts';
import type { Pairs } from '../../host/plugins.ts';

const log = logger('EventStream', Category.INIT);

/** What happens before the game is there, by topic. */
const events = {
  GB_LOADING: [
    'LOG',
    'application_opened',
    'configuration_loaded',
    'FILE_STORAGE_INIT',
    'LOGIN_SCREEN_DISPLAYED',
    'LOGIN_SCREEN_SKIPPED',
    'initial_user_login_mode_selection',
    'SUCCEED_LAUNCH_FROM_APPSFLYER',
    'FAILED_LAUNCH_FROM_APPSFLYER',
    'DYNAMIC_CLIENT_LOADING_START',
    'DYNAMIC_CLIENT_LOADING_END',
    'DYNAMIC_CLIENT_UPDATED',
    'DYNAMIC_CLIENT_ERROR',
  ],
  FACEBOOK: [
    'FACEBOOK_LOGIN_START',
    'FACEBOOK_LOGIN_SUCCESS',
    'FACEBOOK_LOGIN_ERROR',
    'FACEBOOK_ACCESS_TOKEN_TRACKING',
    'FACEBOOK_ACCESS_TOKEN_EXCHANGE',
    'FACEBOOK_ACCESS_TOKEN_EXCHANGE_SUCCESS',
    'FACEBOOK_ACCESS_TOKEN_EXCHANGE_ERROR',
    'FACEBOOK_LOGIN_STATUS_TRACKING',
    'FACEBOOK_LOGIN_USER_CANCELLED_DIALOG',
    'FALLBACK_TO_STANDALONE',
  ],
  GOOGLE_PLAY_GAMES: [
    'GPG_STATUS',
    'GPG_IS_AUTHENTICATED',
    'GPG_IS_AUTHENTICATED_ERROR',
    'GPG_SIGN_IN',
    'GPG_SIGN_IN_ERROR',
    'GPG_SERVER_SIDE_ACCESS',
    'GPG_SERVER_SIDE_ACCESS_ERROR',
    'GPG_CURRENT_PLAYER',
    'GPG_CURRENT_PLAYER_ERROR',
  ],
  captcha: ['captcha_shown', 'captcha_passed'],
} as const;
type Topic = keyof typeof events;
export type StartEvent = (typeof events)[Topic][number];

const topics = new Map<StartEvent, string>(
  Object.entries(events).flatMap(([topic, names]) => names.map((name): [StartEvent, string] => [name, topic])),
);

/** Left by the first script, and sent as soon as somebody takes events. */
const early = ['DYNAMIC_CLIENT_LOADING_START', 'DYNAMIC_CLIENT_LOADING_END', 'DYNAMIC_CLIENT_UPDATED', 'DYNAMIC_CLIENT_ERROR'] as const;

/** Ids that are made once: they say which events belong together. */
export function storedOnce(key: string, make: () => string = newId): string {
  const value = localStorage.getItem(key) || make();
  localStorage.setItem(key, value);
  return value;
}

const sinceStart = () => Date.now() - (app_vars.application_start_timestamp ?? Date.now());
const written = (value: unknown) => (value instanceof Error ? value.message : typeof value === 'object' ? JSON.stringify(value) : value);

let address = '';

/** Everything that has happened so far goes out now. */
export function openAnalytics(service: string): void {
  address = service;
  app_vars.funnel_id ??= newId();
  app_vars.client_runtime_guid = storedOnce('client_runtime_guid');
  track('application_opened', { start_time_ms: 0 });
  const waiting = app_vars.esdata ?? {};
  for (const name of early)
    if (waiting[name]) {
      track(name, Object.assign({}, ...waiting[name]));
      delete waiting[name];
    }
  track('configuration_loaded');
}

/** Tells analytics at once. Nobody waits for it, and what gets lost is lost. */
export function track(name: StartEvent, fields: Pairs = {}): void {
  if (!address) return log.warn(`Nobody takes the event ${name}.`);
  const event = {
    event_group: 'CLIENT_INSTRUMENTATION',
    event_sub_group: topics.get(name),
    event_type: name,
    event_name: name,
    language: app_vars.language,
    click_url: location.href,
    os_version: navigator.platform,
    user_agent: navigator.userAgent,
    client_runtime_guid: app_vars.client_runtime_guid,
    app_version: app_vars.client?.version,
    funnel_id: app_vars.funnel_id,
    start_time_ms: sinceStart(),
    time_elapsed_ms: sinceStart(),
    client_timestamp: Date.now(),
    user_guid: storedOnce('guid_ES'),
    facility: 'gb_client',
    client_type: flash_vars.client_type_id,
    ...Object.fromEntries(Object.entries(fields).map(([key, value]) => [key, written(value)])),
  };
  fetch(address, { method: 'POST', headers: { 'Content-Type': 'application/json' }, body: JSON.stringify([event]) }).catch(() => {});
}

/** Leaves an event for later: for `openAnalytics`, or for the game. */
export function postpone(name: string, fields: Pairs = {}): void {
  const waiting = (app_vars.esdata ??= {});
  (waiting[name] ??= []).push({ start_time_ms: sinceStart(), ...fields });
}
