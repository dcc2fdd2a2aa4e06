import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { factsFor } from '../../local/device/facts.ts';
import { pluginsFor } from '../../local/device/plugins.ts';
import { settings } from '../../local/server/settings.ts';
import { PointerEventType, ResourceType } from './api.ts';
import { phone } from './bridge/testkit.ts';

/** What the servers answer, by the end of the address. */
const answers: Readonly<Record<string, object>> = {
  'dynamicConfig.json': { client: {}, event_streaming: { service_url: 'https://h/events' } },
  '/events': {},
  'prod.json': settings.clientVersions,
  'languages.json': { languages: [] },
};
/** A graphics card that takes everything. */
const gl = new Proxy(
  {},
  { get: (_, name) => (name === '_getWindowWidth' ? () => 1280 : name === '_getWindowHeight' ? () => 720 : () => ({})) },
);

beforeEach(() => {
  vi.useFakeTimers();
  for (const how of ['debug', 'error'] as const) vi.spyOn(console, how).mockReturnValue();
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

/** An app on a host without any browser, up to the moment when its first script has run. */
async function start() {
  const asked: string[] = [];
  const { scope, run } = await phone({
    ...factsFor(() => {}),
    __getLoadedClients: (done) => done([]),
    __market: 'googleplay',
    WebGL2RenderingContext: function WebGL2RenderingContext() {
      return gl;
    } as never,
    __pickStage: (stages) => scope.__onDebugConfigReady(JSON.stringify(JSON.parse(stages)[0])),
    __preloadResource: (address, __, done) => (asked.push(address.split('/').at(-1)!), setTimeout(() => done(200))),
    __openResource: (id, type) => (type === ResourceType.IMAGE ? { id, type, width: 840, height: 148 } : undefined),
    __loadScript: (address, loaded, failed) =>
      void (address === 'client/late-preloader.js' ? run('late/main.ts') : Promise.resolve()).then(loaded, failed),
    __httpRequest(address, _method, _body, _kind, _headers, done, _progress, headed) {
      const [, answer] = Object.entries(answers).find(([file]) => address.includes(file)) ?? [];
      headed(answer ? 200 : 404, `HTTP/1.1 ${answer ? 200 : 404}`);
      done(answer ? 200 : 404, new TextEncoder().encode(JSON.stringify(answer ?? {})).buffer);
    },
  });
  Object.assign(scope, { plugins: pluginsFor({ market: 'googleplay' }, () => {}) });
  await run('early/main.ts');
  return {
    scope,
    asked,
    /** Lets the app run until this holds, for two minutes at most. */
    async until(is: () => boolean): Promise<boolean> {
      for (let ms = 0; ms < 120_000 && !is(); ms += 50) {
        await vi.advanceTimersByTimeAsync(50);
        scope.__onFrame();
      }
      return is();
    },
  };
}

test('from the first script to the game, nothing of a browser is missed but what the bridge makes', async () => {
  const { scope, asked, until } = await start();
  scope.__documentDispatchEvent('deviceready');
  await until(() => scope.__nativePreloader?.current === 'login');
  for (const type of [PointerEventType.PRESS, PointerEventType.RELEASE]) scope.__nativeMouseEvent(type, 640, 653, 1);
  expect([await until(() => asked.includes('game.js')), scope.flash_vars.client_type_id]).toEqual([true, 36]);
});

test('a host that falls silent leaves the player with a button, not with the splash', async () => {
  const { asked, until } = await start();
  expect(await until(() => asked.includes('generic_error_popup_btn.webp'))).toBe(true);
});
