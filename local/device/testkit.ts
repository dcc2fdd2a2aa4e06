/** Starts the app without a browser, on a device whose screen shows nothing but can be tapped. Time passes at once. */

import { afterEach, beforeEach, vi } from 'vitest';
import loginAssets from '../../assets/stills/login_assets.json';
import { editions, type Market } from '../../src/native/editions.ts';
import { StorageStub } from '../../src/runtime/base/storage-stub.ts';
import { operated } from '../../src/stand-in/operators.ts';
import type { Picture } from '../../src/startup/screens/pictures.ts';
import { settings } from '../server/settings.ts';
import { deviceDetails, foreign, place } from './foreign.ts';
import { pluginsFor } from './plugins.ts';
import type { Query } from './plugins/world.ts';

export interface Start {
  readonly market?: Market;
  /** How the plug-ins answer. */
  readonly query?: Query;
  /** Sections of the configuration, beside the usual ones. */
  readonly config?: object;
  /** By a part of the address: a record, a text, a status, or an error for no answer at all. */
  readonly server?: Readonly<Record<string, unknown>>;
  /** The end of the name of a script or picture that is not there. */
  readonly missing?: string;
  /** What the first script and the app have left. */
  readonly vars?: Partial<typeof app_vars>;
  readonly isRelease?: boolean;
  /** The app is somebody else's. */
  readonly isStranger?: boolean;
  /** The switch in the developers' stage picker. */
  readonly isNewUser?: boolean;
}

let globals: ReadonlySet<string>;
beforeEach(() => {
  vi.useFakeTimers();
  for (const how of ['warn', 'error'] as const) vi.spyOn(console, how).mockReturnValue();
  vi.stubGlobal('localStorage', new StorageStub());
  globals = new Set(Object.keys(globalThis));
});
afterEach(() => {
  end();
  vi.useRealTimers();
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

/** Nothing but its storage is left of an app that has ended. */
function end(): void {
  vi.clearAllTimers();
  vi.resetModules();
  for (const name of Object.keys(globalThis)) if (!globals.has(name)) Reflect.deleteProperty(globalThis, name);
}

/** Milliseconds: longer than the app waits for anything. */
const long = 61_000;

/** Answers when the app has done all that it does by itself. A second call is the next start on the same device. */
export async function start({
  market = 'googleplay',
  query = {},
  config,
  server,
  missing = '?',
  vars,
  isRelease = false,
  isStranger = false,
  isNewUser,
}: Start = {}) {
  end();
  const { canvas, document, Image, scripts } = page(missing);
  const events: Record<string, unknown>[] = [];
  /** What the device has done: addresses that it has opened, and whatever else the plug-ins note. */
  const deeds: unknown[][] = [];
  let isReloading = false;
  const answers = {
    'dynamicConfig.json': { ...operated.config, event_streaming: { service_url: '/events' }, ...config },
    'languages.json': settings.languages,
    'login_assets.json': loginAssets,
    accesstoken: { longLivedFacebookAccessToken: 'lasting-token', expiresIn: 5_184_000 },
    ...server,
  };
  const open = (address: string) => {
    deeds.push(['open', address]);
    if (address.startsWith('glimmerbay:')) say('intentParamsReceived', { dataString: address });
  };
  const say = (event: string, detail?: unknown) => document.dispatchEvent(new CustomEvent(event, { detail }));
  const campaigns = new EventTarget();
  const plugins = (manner?: typeof foreign) => pluginsFor({ ...query, market }, open, (...deed) => deeds.push(deed), undefined, manner);
  const env = { market, marketVersion: '1.0', marketUrl: 'store://glimmerbay', release: isRelease };
  const world = {
    window: globalThis,
    document,
    Image,
    addEventListener: campaigns.addEventListener.bind(campaigns),
    innerWidth: canvas.width,
    innerHeight: canvas.height,
    devicePixelRatio: 1,
    navigator: { userAgent: 'Phone', platform: 'Linux' },
    location: { href: '', reload: () => (isReloading = true) },
    plugins: isStranger || editions[market].platform === 'web' ? undefined : plugins(),
    app_vars: { earlyPreloaderEnv: JSON.stringify(env), client: { location: 'client', version: '1.0' }, ...vars },
    __onIntent: (intent: unknown) => deeds.push(['intent', intent]),
    __onCrashContextUpdated() {},
    __debugCreateNewUser: isNewUser,
    async fetch(address: string, { body }: { readonly body?: string } = {}) {
      if (address.endsWith('/events')) events.push(...JSON.parse(body!));
      return respond(Object.entries(answers).find(([part]) => address.includes(part))?.[1] ?? 404);
    },
  };
  for (const [name, value] of Object.entries(world)) vi.stubGlobal(name, value);
  if (isStranger) {
    const { device } = plugins();
    place({ ...plugins(foreign), ...(device && { deviceDetails: deviceDetails(device) }) });
  }

  if (editions[market].platform === 'web') await (await import('../../src/startup/web.ts')).startPage();
  else await import('../../src/startup/late/main.ts');
  await vi.advanceTimersByTimeAsync(long);

  const touch = (type: string, { x, y }: { readonly x: number; readonly y: number }) =>
    canvas.dispatchEvent(Object.assign(new Event(type), { clientX: x, clientY: y }));
  const placeOf = (picture: Picture) => window.__nativePreloader!.placeOf(picture);
  return {
    events,
    deeds,
    placeOf,
    touch,
    /** Where the player is. */
    get at() {
      const screen = window.__nativePreloader?.current?.replace('splashDefault', 'splash');
      return isReloading ? 'reload' : scripts.length > 0 && (screen ?? 'splash') === 'splash' ? 'game' : screen;
    },
    /** They try, whether the button is there or not. */
    async tap(button: Picture): Promise<void> {
      const place = placeOf(button);
      if (place) for (const type of ['mousedown', 'mouseup']) touch(type, place);
      await vi.advanceTimersByTimeAsync(long);
    },
    /** The game or the app calls something out in the document. */
    async say(event: string, detail?: unknown): Promise<void> {
      say(event, detail);
      await vi.advanceTimersByTimeAsync(0);
    },
    /** A campaign sends a message. */
    push: (detail: object) => void campaigns.dispatchEvent(new CustomEvent('push', { detail })),
    /** The details of an event of the document, from now on. */
    hear(event: string): unknown[] {
      const heard: unknown[] = [];
      document.addEventListener(event, (said) => heard.push((said as CustomEvent).detail));
      return heard;
    },
  };
}

function respond(answer: unknown) {
  if (answer instanceof Error) throw answer;
  const status = typeof answer === 'number' ? answer : 200;
  return { status, ok: status < 400, headers: new Map(), text: async () => (typeof answer === 'string' ? answer : JSON.stringify(answer)) };
}

function page(missing: string) {
  const scripts: string[] = [];
  const load = (target: EventTarget, address: string) =>
    queueMicrotask(() => target.dispatchEvent(new Event(address.endsWith(missing) ? 'error' : 'load')));
  const canvas = Object.assign(new EventTarget(), {
    style: {},
    width: 1280,
    height: 720,
    getContext: () => new Proxy({}, { get: () => () => ({}) }),
    getBoundingClientRect: () => ({ left: 0, top: 0, width: 1280 }),
  });
  const document = Object.assign(new EventTarget(), {
    deviceready: true,
    getElementById: () => canvas,
    createElement: () => new EventTarget(),
    head: { appendChild: (script: EventTarget & { src: string }) => (scripts.push(script.src), load(script, script.src)) },
  });
  class Image extends EventTarget {
    readonly width = 120;
    readonly height = 40;
    set src(address: string) {
      load(this, address);
    }
  }
  return { canvas, document, Image, scripts };
}
