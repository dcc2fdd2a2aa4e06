/*
 * Sends the events of the start to analytics, and keeps those that come too early. `postpone`
 * collects them in `app_vars.esdata`; `openAnalytics` sets the address, sends the early ones among
 * them and leaves the rest there. `track` drops an event with a warning while there is no address,
 * so the opening has to come first. Ids, language and client version are read from `app_vars` when
 * an event is sent.
 */
import type { Pairs } from '../../native/plugins.ts';
import { Category, logger } from '../../runtime/log.ts';
import type { EventOptions } from '../../runtime/server.ts';
import { newGuid, storedOnce } from './stored.ts';

const log = logger('EventStream', Category.INIT);

/** Noted before anybody takes events, and sent as soon as somebody does. */
const early = ['DYNAMIC_CLIENT_LOADING_START', 'DYNAMIC_CLIENT_LOADING_END', 'DYNAMIC_CLIENT_UPDATED', 'DYNAMIC_CLIENT_ERROR'] as const;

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
    ...early,
  ],
  FACEBOOK: [
    'FACEBOOK_LOGIN_START',
    'FACEBOOK_LOGIN_SUCCESS',
    'FACEBOOK_LOGIN_ERROR',
    'FACEBOOK_LOGIN_EXCEPTION',
    'FACEBOOK_ACCESS_TOKEN_TRACKING',
    'FACEBOOK_ACCESS_TOKEN_EXCHANGE',
    'FACEBOOK_ACCESS_TOKEN_EXCHANGE_SUCCESS',
    'FACEBOOK_ACCESS_TOKEN_EXCHANGE_ERROR',
    'FACEBOOK_ACCESS_TOKEN_UPDATE_ERROR',
    'FACEBOOK_LOGIN_STATUS_TRACKING',
    'FACEBOOK_LOGIN_USER_CANCELLED_DIALOG',
    'FALLBACK_TO_STANDALONE',
    'LOGIN_SCREEN_PROCESS_STARTED',
    'LOGIN_SCREEN_SUCCESS',
    'LOGIN_SCREEN_DECLINE',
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
/**
 * Made from the lists above, so a new event has to be entered there, under its topic, before
 * `track` accepts it.
 */
export type StartEvent = (typeof events)[Topic][number];

const topicOf = (name: StartEvent) => (Object.keys(events) as Topic[]).find((topic) => events[topic].some((known) => known === name))!;

/**
 * Without a noted start, about zero.
 */
const sinceStart = () => Date.now() - (app_vars.application_start_timestamp ?? Date.now());
/**
 * An error would become "{}" as JSON, so its message is taken instead. Other objects become text
 * within the event.
 */
const written = (value: unknown) => (value instanceof Error ? value.message : typeof value === 'object' ? JSON.stringify(value) : value);

/** Where an event stands on the player's way in. Not all of them say it in the same way. */
function placeOf(name: StartEvent): Pairs {
  const topic = topicOf(name);
  const [page] = (performance.getEntriesByType?.('navigation') ?? []) as PerformanceNavigationTiming[];
  const isInFunnel = topic !== 'GOOGLE_PLAY_GAMES';
  // Fields that are undefined vanish when the event is turned into JSON, so such an event lacks
  // the key altogether.
  return {
    funnel_id: isInFunnel ? app_vars.funnel_id : undefined,
    start_time_ms: isInFunnel && name !== 'FILE_STORAGE_INIT' && name !== 'captcha_shown' ? sinceStart() : undefined,
    time_elapsed_ms: topic === 'captcha' ? sinceStart() : Math.round(page?.domContentLoadedEventEnd ?? 0),
  };
}

let address = '';

/** It is known who takes events: everything that has happened so far goes out. */
export function openAnalytics(service: string): void {
  // Comes before the first `track`, which refuses events without an address. The two ids below
  // must be there by then as well, since the events carry them.
  address = service;
  app_vars.funnel_id ??= newGuid();
  app_vars.client_runtime_guid = storedOnce('client_runtime_guid', newGuid);
  track('application_opened', { start_time_ms: 0 });
  const waiting = app_vars.esdata ?? {};
  // The keys are copied before the loop, so deleting in it is harmless. Other names stay for the
  // game.
  for (const name of Object.keys(waiting).filter(isEarly)) {
    // Several notes of one name go out as a single event, in which later fields replace earlier
    // ones.
    track(name, Object.assign({}, ...waiting[name]!));
    delete waiting[name];
  }
  track('configuration_loaded');
}
const isEarly = (name: string): name is (typeof early)[number] => early.some((known) => known === name);

/** Tells analytics at once. Nobody waits for it, and what gets lost is lost. */
export function track(name: StartEvent, fields: Pairs = {}, { group, subGroup }: EventOptions = {}): void {
  if (!address) return log.warn(`Nobody takes the event ${name}.`);
  // The order matters: the caller's fields replace what stands above them, such as the zero start
  // time of "application_opened", but not the time stamp, player id and client type below.
  const event = {
    event_group: group ?? 'CLIENT_INSTRUMENTATION',
    event_sub_group: subGroup ?? topicOf(name),
    event_type: name,
    event_name: name,
    language: app_vars.language,
    click_url: location.href,
    os_version: navigator.platform,
    user_agent: navigator.userAgent,
    client_runtime_guid: app_vars.client_runtime_guid,
    app_version: app_vars.client?.version,
    ...placeOf(name),
    ...Object.fromEntries(Object.entries(fields).map(([key, value]) => [key, value === null ? null : written(value)])),
    client_timestamp: Date.now(),
    user_guid: storedOnce('guid_ES', newGuid),
    facility: 'gb_client',
    client_type: flash_vars.client_type_id,
  };
  fetch(address, { method: 'POST', headers: { 'Content-Type': 'application/json' }, body: JSON.stringify([event]) }).catch(() => {});
}

/** Leaves an event for later: for `openAnalytics`, or for the game. */
export function postpone(name: string, fields: Pairs = {}): void {
  const waiting = (app_vars.esdata ??= {});
  // Early events get their time now, because `track` would otherwise measure it when they are
  // sent: noted after 800 ms and sent after 3000, an event still says 800.
  (waiting[name] ??= []).push(isEarly(name) ? { ...fields, start_time_ms: sinceStart() } : fields);
}
