import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import loginAssets from '../../assets/stills/login_assets.json';
import { factsFor } from '../../local/device/facts.ts';
import { pluginsFor } from '../../local/device/plugins.ts';
import { settings } from '../../local/server/settings.ts';
import { version as embedded } from '../../package.json';
import { type HostApi, PointerEventType, ResourceType } from '../native/api.ts';
import { phone } from '../native/bridge/testkit.ts';
import { build } from '../native/build.ts';

/** What the servers answer, by the end of the address. */
const answers: Readonly<Record<string, object>> = {
  'dynamicConfig.json': { client: {}, event_streaming: { service_url: 'https://h/events' } },
  '/events': {},
  'languages.json': { languages: [] },
};
/** A graphics card that takes everything. */
const gl = new Proxy(
  {},
  { get: (_, name) => (name === '_getWindowWidth' ? () => 1280 : name === '_getWindowHeight' ? () => 720 : () => ({})) },
);

beforeEach(() => {
  vi.useFakeTimers();
  for (const how of ['debug', 'warn', 'error'] as const) vi.spyOn(console, how).mockReturnValue();
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

/** Files of versions that have come broken. */
const broken = ['/6.6.6/late-preloader.js', '/6.6.5/late-preloader.js', '/6.6.4/game.js'];

/** An app on a host without any browser, up to the moment when its first script has run. */
async function start(own: Partial<HostApi> = {}, versions: object = settings.clientVersions) {
  const asked: string[] = [];
  const { scope, run } = await phone({
    ...factsFor(() => {}),
    __getLoadedClients: (done) => done([]),
    __removeCachedFile: () => true,
    __market: 'googleplay',
    WebGL2RenderingContext: function WebGL2RenderingContext() {
      return gl;
    } as never,
    __pickStage: (stages) => scope.__onDebugConfigReady(JSON.stringify(JSON.parse(stages)[0])),
    __preloadResource: (address, __, done) => (asked.push(address.split('/').at(-1)!), setTimeout(() => done(200))),
    __openResource: (id, type) =>
      type === ResourceType.IMAGE
        ? { id, type, width: 840, height: 148 }
        : id.endsWith('login_assets.json')
          ? JSON.stringify(loginAssets)
          : undefined,
    __loadScript: (address, loaded, failed) => void script(address).then(loaded, failed),
    __httpRequest(address, _method, _body, _kind, _headers, done, _progress, headed) {
      const [, answer] = Object.entries({ ...answers, 'prod.json': versions }).find(([file]) => address.includes(file)) ?? [];
      headed(answer ? 200 : 404, `HTTP/1.1 ${answer ? 200 : 404}`);
      done(answer ? 200 : 404, new TextEncoder().encode(JSON.stringify(answer ?? {})).buffer);
    },
    ...own,
  });
  async function script(address: string): Promise<void> {
    if (broken.some((file) => address.endsWith(file))) throw new Error('This version is broken.');
    if (address.endsWith('/late-preloader.js')) await (late = run('../startup/late/main.ts'));
  }
  let late: Promise<unknown> | undefined;
  Object.assign(scope, { plugins: pluginsFor({ market: 'googleplay' }, (address) => void asked.push(address)) });
  await run('../startup/early/main.ts');
  /** Lets the app run until this holds, for two minutes at most. */
  async function until(is: () => boolean): Promise<boolean> {
    for (let ms = 0; ms < 120_000 && !is(); ms += 50) {
      await vi.advanceTimersByTimeAsync(50);
      await late?.catch(() => {}); // how long a busy computer takes to load it doesn't count
      scope.__onFrame();
    }
    return is();
  }
  return {
    scope,
    asked,
    until,
    /** The player comes in as a guest. */
    async logIn(): Promise<void> {
      scope.__documentDispatchEvent('deviceready');
      await until(() => scope.__nativePreloader?.current === 'login' || asked.includes('game.js'));
      for (const type of [PointerEventType.PRESS, PointerEventType.RELEASE]) scope.__nativeMouseEvent(type, 640, 653, 1);
      await until(() => asked.includes('game.js'));
    },
  };
}

test('from the first script to the game, nothing of a browser is missed but what the bridge makes', async () => {
  const { scope, asked, logIn } = await start();
  await logIn();
  expect([asked.includes('game.js'), scope.flash_vars.client_type_id]).toEqual([true, 36]);
});

test('a host that falls silent leaves the player with a button, not with the splash', async () => {
  const { asked, until } = await start();
  expect(await until(() => asked.includes('generic_error_popup_btn.webp'))).toBe(true);
});

/** Keeps these versions of the game, and what they store. Without any it never says which. */
function deviceWith(versions: readonly string[] | undefined) {
  let kept = versions;
  const storage = new Map<string, string>();
  const functions: Partial<HostApi> = {
    __storageGet: (key) => storage.get(key),
    __storagePut: (key, value) => void storage.set(key, value),
    __storageDelete: (key) => void storage.delete(key),
    __getLoadedClients: (done) => kept && done(kept),
    __removeLoadedClient: (version) => void (kept = kept?.filter((other) => other !== version)),
  };
  return {
    functions,
    get kept() {
      return kept;
    },
    /** As the running game does with the version that the start has planned. */
    fetch: (version: string) => void (kept = [...kept!, version]),
  };
}

const offering = (version: string, severity = 'Normal') => ({ versions: [{ version, severity, releaseType: 'Stable' }] });

test.each([
  {
    why: 'an urgent version is fetched, and the old one goes',
    kept: ['5.0.0'],
    versions: offering('7.0.0', 'Critical'),
    plays: '7.0.0',
    keeps: [],
  },
  { why: 'a broken one does not lock the player out', kept: ['6.6.6'], versions: offering('6.6.6'), plays: embedded, keeps: [] },
  {
    why: 'a broken update leaves them the last good one',
    kept: ['4.0.0', '5.0.0'],
    versions: offering('6.6.6', 'Critical'),
    plays: '5.0.0',
    keeps: ['5.0.0'],
  },
  {
    why: 'two broken ones do, too',
    kept: ['5.0.0', '6.6.5', '6.6.6'],
    versions: offering('6.6.6'),
    plays: '5.0.0',
    keeps: ['5.0.0'],
  },
  {
    why: 'what is older than the app is not played again',
    kept: ['0.0.9'],
    versions: offering('6.6.6', 'Critical'),
    plays: embedded,
    keeps: [],
  },
  { why: 'nothing stable is on offer', kept: ['5.0.0'], versions: { versions: [] }, plays: '5.0.0', keeps: ['5.0.0'] },
  {
    why: 'only a trial is on offer',
    kept: ['5.0.0'],
    versions: { versions: [{ version: '7.0.0', releaseType: 'Beta' }] },
    plays: embedded,
    keeps: ['5.0.0'],
  },
  { why: 'the app never says what it keeps', kept: undefined, versions: offering('7.0.0'), plays: embedded, keeps: undefined },
  {
    why: 'the app must be replaced at once',
    kept: ['5.0.0'],
    versions: { excludedRuntimesSkipPopup: [build.runtime] },
    plays: embedded,
    keeps: ['5.0.0'],
    isSentToStore: true,
  },
])('$plays starts: $why', async ({ kept, versions, plays, keeps, isSentToStore = false }) => {
  const device = deviceWith(kept);
  const { scope, asked, logIn } = await start(device.functions, versions);
  await logIn();
  scope.hideLatePreloader!(); // as the game does with its first screen
  expect([scope.app_vars.client!.version, device.kept, asked.includes(build.stores.googleplay!)]).toEqual([plays, keeps, isSentToStore]);
});

test('a version that breaks before its first screen leaves the last good one, which the next start plays', async () => {
  const device = deviceWith(['5.0.0', '6.6.4']);
  const { scope, until, logIn } = await start(device.functions, offering('6.6.4'));
  await logIn();
  const isTold = await until(() => scope.__nativePreloader?.current === 'genericError');
  const next = await start(device.functions, offering('6.6.4'));
  await next.logIn();
  expect([isTold, scope.app_vars.client!.version, next.scope.app_vars.client!.version]).toEqual([true, '6.6.4', '5.0.0']);
});

test('a version that crashes at each start is left after the third, until there is a newer one', async () => {
  const device = deviceWith(['5.0.0', '6.6.3']);
  const played: string[] = [];
  for (const newest of ['6.6.3', '6.6.3', '6.6.3', '6.6.3', '6.6.3', '7.0.0', '7.0.0']) {
    const { scope, logIn } = await start(device.functions, offering(newest));
    await logIn();
    const { client, clientVersionToLoad } = scope.app_vars;
    played.push(client!.version);
    if (client!.version === '6.6.3') continue; // the app is gone
    scope.hideLatePreloader!();
    if (clientVersionToLoad) device.fetch(clientVersionToLoad);
  }
  // The first start comes to the login, so it doesn't count.
  expect(played).toEqual(['6.6.3', '6.6.3', '6.6.3', '6.6.3', '5.0.0', '5.0.0', '7.0.0']);
});

test('a new version is not blamed for starts without a network, nor for those that end at the login', async () => {
  const device = deviceWith(['5.0.0', '6.0.0']);
  const offline: Partial<HostApi> = { ...device.functions, __httpRequest: (...[, , , , , done]) => done(0, null, '', 7) };
  const played: string[] = [];
  const online = device.functions;
  for (const functions of [offline, offline, offline, offline, online, online, online, online]) {
    const { scope, until } = await start(functions, offering('6.0.0'));
    scope.__documentDispatchEvent('deviceready');
    await until(() => scope.__nativePreloader?.current === (functions === online ? 'login' : 'connectionError'));
    played.push(`${scope.app_vars.client!.version} ${scope.__nativePreloader?.current}`);
  }
  const four = (text: string) => Array.from({ length: 4 }, () => text);
  expect(played).toEqual([...four('6.0.0 connectionError'), ...four('6.0.0 login')]);
});
