import { describe, expect, test, vi } from 'vitest';
import loginAssets from '../../assets/stills/login_assets.json';
import { type LoginKind, type Market } from '../../src/native/editions.ts';
import type { Answer } from './plugins/world.ts';
import { start, type Start } from './testkit.ts';

/** How the server numbers each login of each edition. */
const clients = {
  googleplay: { guest: 36, facebook: 7, google: 476 },
  galaxy: { guest: 432, facebook: 431, google: 476 },
  amazon: { guest: 35, facebook: 6, google: 476 },
  pras: { guest: 153, facebook: 152, google: 476 },
  appstore: { guest: 29, facebook: 3, apple: 319 },
  microsoftstore: { guest: 146, facebook: 147 },
} satisfies Partial<Record<Market, Partial<Record<LoginKind, number>>>>;
const types = { guest: 1, facebook: 2, apple: 13, google: 14 };
const plugins = { facebook: 'facebook', apple: 'apple', google: 'googlePlayGames' };

type Network = keyof typeof plugins;
/** `in`: in the game with that login. `guest`: in it without. `wait`: the network's own dialog is open. */
type End = 'in' | 'guest' | 'login' | 'loginError' | 'reload' | 'wait';

/** Where the player ends who has tapped the button, and where one who has come in with it the last time. */
const ends: Record<Network, Record<Answer, readonly [first: End, next: End]>> = {
  facebook: {
    success: ['in', 'in'],
    cancel: ['login', 'in'],
    error: ['guest', 'guest'],
    missing: ['login', 'guest'],
    crash: ['guest', 'guest'],
    silent: ['wait', 'guest'],
  },
  apple: {
    success: ['in', 'in'],
    cancel: ['login', 'reload'],
    error: ['loginError', 'loginError'],
    missing: ['login', 'loginError'],
    crash: ['loginError', 'loginError'],
    silent: ['wait', 'in'],
  },
  google: {
    success: ['in', 'in'],
    cancel: ['login', 'in'],
    error: ['login', 'in'],
    missing: ['login', 'in'],
    crash: ['login', 'in'],
    silent: ['login', 'in'],
  },
};

type App = Awaited<ReturnType<typeof start>>;

const stores = Object.keys(clients) as (keyof typeof clients)[];
const apps = [
  ...stores.map((market) => ({ market, of: 'ours', isStranger: false })),
  // A desktop's page has the plug-ins as the game wants them.
  ...stores.flatMap((market) => (market === 'microsoftstore' ? [] : { market, of: 'somebody else’s', isStranger: true })),
];

describe.each(apps)('$market, $of', ({ market, isStranger }) => {
  const numbers: Partial<Record<LoginKind, number>> = clients[market];
  const networks = (Object.keys(plugins) as Network[]).filter((network) => numbers[network]);
  /** The place, and in the game also who they are there and at the next start. */
  const endOf = ({ at }: App) => (at === 'game' ? [at, flash_vars.client_type_id, window.getLoginType!()] : at);
  const game = (login: LoginKind) => ['game', numbers[login], types[login]];

  test('a new player sees the logins of their edition, and a guest is never asked again', async () => {
    const app = await start({ market, isStranger });
    const offered = (['guest', 'facebook', 'apple', 'google'] as const).filter((login) => app.placeOf(login));
    await app.tap('guest');
    const [first, guid] = [endOf(app), app_vars.guid];
    const next = endOf(await start({ market, isStranger }));
    expect([offered, first, next, app_vars.guid]).toEqual([['guest', ...networks], game('guest'), game('guest'), guid]);
  });

  const cases = networks.flatMap((network) => Object.entries(ends[network]).map(([answer, to]) => ({ network, answer, to })));
  test.each(cases)('$network answers with $answer: $to', async ({ network, answer, to }) => {
    const query = { [plugins[network]]: answer };
    const troubled = await start({ market, isStranger, query });
    await troubled.tap(network);
    const [first, guid] = [endOf(troubled), app_vars.guid];

    window.setLoginType!(0);
    await (await start({ market, isStranger })).tap(network);
    const next = endOf(await start({ market, isStranger, query }));

    const meant = (end: End) => ({ in: game(network), guest: game('guest'), wait: 'splash' })[end as string] ?? end;
    expect([first, next, app_vars.guid]).toEqual([...to.map(meant), guid]);
  });
});

test.each([
  ['site', {}, 225],
  ['site', { social_access_token: 'token' }, 26],
  ['guest', {}, 477],
  ['pwa', {}, 324],
  ['canvas', { social_access_token: 'token' }, 4],
] as const)('the page for %s with %o asks nothing', async (market, vars, client) => {
  const { at } = await start({ market, vars });
  expect([at, flash_vars.client_type_id]).toEqual(['game', client]);
});

describe.each(['googleplay', 'appstore', 'microsoftstore'] as const)('trouble on %s', (market) => {
  test.each<Start & { readonly why: string; readonly sees: string }>([
    { why: 'there is no network', server: { 'dynamicConfig.json': new Error('offline') }, sees: 'connectionError' },
    { why: 'the server is down', server: { 'dynamicConfig.json': 500 }, sees: 'connectionError' },
    { why: 'the list of pictures has no static ones', server: { 'login_assets.json': { en: {} } }, sees: 'genericError' },
    {
      why: 'it has a German picture without an English one',
      server: { 'login_assets.json': { static: {}, de: { a: 'a.png' } } },
      sees: 'genericError',
    },
    { why: 'the game itself is missing', missing: 'game.js', sees: 'genericError' },
    { why: 'the plug-in that knows the device has crashed', query: { device: 'crash' }, sees: 'genericError' },
  ])('$why: they are told, and then get in as who they were', async ({ why, sees, ...trouble }) => {
    await (await start({ market })).tap('guest');
    const { guid } = app_vars;
    const app = await start({ market, ...trouble });
    const seen = app.at;
    await app.tap('button-retry');
    expect([seen, app.at, (await start({ market })).at, app_vars.guid]).toEqual([sees, 'reload', 'game', guid]);
  });

  const extras = 'screen connection language tracking secureStorage attribution app push notifications appleStore sharing'.split(' ');
  test.each(['error', 'missing', 'crash', 'silent'])('all that is only nice to have answers with %s: they get in', async (answer) => {
    const app = await start({ market, query: Object.fromEntries(extras.map((name) => [name, answer])), missing: 'splash.webp' });
    await vi.advanceTimersByTimeAsync(60_000);
    await app.tap('guest');
    expect(app.at).toBe('game');
  });
});

test.each([
  ['googleplay', '<html>', 'game'],
  ['appstore', {}, 'game'],
  ['microsoftstore', '<html>', 'genericError'],
  ['microsoftstore', {}, 'genericError'],
] as const)('on %s with the configuration %j a player who is known gets to: %s', async (market, configuration, end) => {
  await (await start({ market })).tap('guest');
  expect((await start({ market, server: { 'dynamicConfig.json': configuration } })).at).toBe(end);
});

test('a start that ends without a configuration is reported all the same', async () => {
  const { events } = await start({ market: 'microsoftstore', isRelease: true, server: { 'dynamicConfig.json': '<html>' } });
  expect(events.map(({ event_name, message }) => message ?? event_name)).toEqual([
    'application_opened',
    'DYNAMIC_CLIENT_LOADING_START',
    'DYNAMIC_CLIENT_LOADING_END',
    'configuration_loaded',
    expect.stringMatching(/OOPS POPUP INITIATOR.*Empty response from Dynamic Config service/),
  ]);
});

test.each([
  {
    lacks: 'login_or login_terms login_coins login_chest login_bg_upright',
    why: 'the app is older than the game, and its screen was plainer',
  },
  { lacks: 'login_or', why: 'one decoration was forgotten' },
])('a login screen without $lacks lets players in: $why', async ({ lacks }) => {
  const known = Object.entries(loginAssets).map(([name, assets]) => [
    name,
    Object.fromEntries(Object.entries(assets).filter(([id]) => !lacks.split(' ').includes(id))),
  ]);
  const app = await start({ server: { 'login_assets.json': Object.fromEntries(known) } });
  await app.tap('guest');
  expect(app.at).toBe('game');
});

test.each([
  { app: 'an old one, which says less', says: '{"market":"appstore","marketVersion":"1.0"}', client: 29 },
  { app: 'one that says nothing', says: '', client: 36 },
  { app: 'one from a new store', says: '{"market":"fairground","platform":"ios","marketVersion":"99.0","moon":{"phase":3}}', client: 29 },
])('the game starts in any app: $app', async ({ says, client }) => {
  const app = await start({ vars: { earlyPreloaderEnv: says } });
  await app.tap('guest');
  expect([app.at, flash_vars.client_type_id]).toEqual(['game', client]);
});

test('an older game starts in a newer app, which has kept what it doesn’t know', async () => {
  await (await start()).tap('guest');
  const { guid } = app_vars;
  window.setLoginType!(77 as never); // a network that is yet to come
  localStorage.setItem('userSelectedLanguage', 'tlh');
  const says = {
    market: 'googleplay',
    marketVersion: '99.0',
    clientVersion: '98.0',
    languagesConfig: 'languages.json',
    moon: { phase: 3 },
  };
  const pictures = { ...loginAssets, static: { ...loginAssets.static, login_moon: 'moon.webp' }, tlh: {} };
  const app = await start({ vars: { earlyPreloaderEnv: JSON.stringify(says) }, server: { 'login_assets.json': pictures } });
  expect([app.at, flash_vars.client_type_id, app_vars.guid, app_vars.language]).toEqual(['game', 36, guid, 'en']);
});

test.each(['?', 'login_error_popup.webp', 'login_error_popup_btn.webp'])(
  'after a failed login with Apple the player finds back to the others; %s is missing',
  async (missing) => {
    const app = await start({ market: 'appstore', query: { apple: 'error' }, missing });
    for (const button of ['apple', 'button-ok', 'guest'] as const) await app.tap(button);
    expect(app.at).toBe('game');
  },
);

test.each([
  ['googleplay', 'game'],
  ['microsoftstore', 'login'],
] as const)('a developer who has played on %s wants to be a new player, and comes to the %s', async (market, place) => {
  await (await start({ market })).tap('facebook');
  const app = await start({ market, isNewUser: true });
  expect([app.at, window.getLoginType!()]).toEqual([place, place === 'game' ? types.guest : 0]);
});

test('a game that ends in an error after its first screen says so, and lets the player begin anew', async () => {
  const app = await start();
  await app.tap('guest');
  window.hideLatePreloader!();
  expect(app.at).toBe('game');
  window.showClientErrorPopup!(new Error('The lobby has gone'));
  await vi.advanceTimersByTimeAsync(0);
  window.__drawPreloader!();
  expect(app.at).toBe('genericError');
  await app.tap('button-retry');
  expect(app.at).toBe('reload');
});

test.each([
  { missing: '?', tries: 0, why: 'it runs' },
  { missing: 'game.js', tries: 1, why: 'it could not be loaded' },
])('asked to start again, the game tries $tries times: $why', async ({ missing, tries }) => {
  await (await start({ missing })).tap('guest');
  const appendChild = vi.spyOn(document.head, 'appendChild');
  window.startApp!();
  await vi.advanceTimersByTimeAsync(1000);
  expect(appendChild).toHaveBeenCalledTimes(tries);
});
