import { afterEach, expect, test, vi } from 'vitest';
import { inboxOf } from '../../features/shared/in-app-messages/stand-in.ts';
import { holdNotices } from '../../framework/screen/hold-notices.ts';
import { offer } from '../../framework/screen/outlets.ts';
import { placeOf } from '../../framework/screen/place.ts';
import { GameServer, startGame } from '../../framework/testkit.ts';
import { LobbyPluginOutlet } from '../../lobby/api.ts';
import { GameSettingsServer } from '../../runtime/server/game-settings.ts';
import { currencyStandIn } from '../../store/balance/stand-in.ts';
import { adService } from './ads.ts';
import { Ads, watchAd } from './api.ts';
import { encodeCustomDataToBase64 } from './custom-data.ts';
import { type AdEvent, eventsOf } from './device.ts';
import { getInsetsForAspectRatio } from './insets.ts';
import { adsModule } from './module.ts';
import { AdsCooldownState } from './restrictions.ts';
import { AdsServer } from './server.ts';
import { adsStandIn } from './stand-in.ts';

vi.spyOn(console, 'warn').mockReturnValue();
vi.spyOn(console, 'error').mockReturnValue();
afterEach(() => {
  vi.unstubAllGlobals();
  vi.useRealTimers();
});

type Film = 'watched' | 'watched, and rewarded late' | 'skipped' | 'broken' | 'silent';

/** A phone whose films are over at once. */
function stubPhone({ film = 'watched' as Film, agrees = true } = {}) {
  const phone = { film, agrees, loads: 0, customData: '' };
  const loaded = new Set<string>();
  let hear: (event: AdEvent) => void;
  const tell = (adUnitId: string, placement: string, ...types: AdEvent['type'][]) =>
    setTimeout(() => types.forEach((type) => hear({ type, adUnitId, placement, networkName: 'News', revenue: 0.01, creativeId: 'c' })));
  vi.stubGlobal('appLovinPlugin', {
    onEvent: (call: typeof hear) => (hear = call),
    isInitialized: () => true,
    setUserId() {},
    setHasUserConsent() {},
    setDoNotSell() {},
    isRewardedAdReady: (unit: string) => loaded.has(unit),
    isInterstitialReady: () => false,
    loadRewardedAd: (unit: string) => (phone.loads++, loaded.add(unit), tell(unit, '', 'loaded')),
    showRewardedAd(unit: string, placement: string, customData: string) {
      phone.customData = customData;
      loaded.delete(unit);
      if (phone.film === 'broken') tell(unit, placement, 'displayFailed');
      else if (phone.film !== 'silent')
        tell(unit, placement, 'displayed', ...(phone.film === 'watched' ? (['rewarded'] as const) : []), 'hidden');
      if (phone.film === 'watched, and rewarded late') setTimeout(() => tell(unit, placement, 'rewarded'), 300);
    },
  });
  vi.stubGlobal('usercentricsPlugin', {
    configure: async () => true,
    isReady: async () => ({ shouldCollectConsent: false }),
    getConsents: async () => [{ dataProcessor: 'Advertising', status: phone.agrees }],
  });
  return phone;
}

async function play(server = new GameServer(adsStandIn, currencyStandIn)) {
  server.change((player) => ((player.level = 10), (inboxOf(player).logins = 3)));
  return { ...(await startGame([adsModule], server)), server };
}
const place = { featureName: 'Test', placement: 'LOBBY_CLOUD' };

test.each(['watched', 'watched, and rewarded late'] as const)(
  'a cloud brings a film, which is %s: it brings coins, and then films rest',
  async (film) => {
    const phone = stubPhone({ film });
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'] });
    const { session, server, screen, see, tap, told } = await play();
    await vi.advanceTimersByTimeAsync(5000);
    offer(session, LobbyPluginOutlet, screen);
    await vi.advanceTimersByTimeAsync(20_000);
    expect((await see('amountTxt')).text).toBe('295K');
    await tap('cloudBtn');
    await vi.advanceTimersByTimeAsync(5000);
    expect([server.change(({ coins }) => coins), told.filter((name) => name.startsWith('AD_') && name !== 'AD_LOAD_SUCCESS')]).toEqual([
      1_295_000,
      ['AD_IMPRESSION', 'AD_CTA_CLICKED', 'AD_READY_FOR_REWARD', 'AD_REWARDED'],
    ]);
    expect(JSON.parse(atob(phone.customData))).toEqual({
      featureName: 'FloatingCloud',
      rewardId: 'cloud-0',
      ad_id: 'film-1',
      creativeId: 'c',
    });
    expect((await session.ask(Ads.videoAdAvailability)).isReady).toBe(false);
    expect(new AdsCooldownState(session).isCooldownActive(120_000)).toBe(true); // also after a new start
    server.skip(120_000);
    expect((await session.ask(Ads.videoAdAvailability)).isReady).toBe(true);
  },
);

test('films come although the first answers about them got lost, and the pauses of the operators hold', async () => {
  stubPhone();
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'] });
  const server = new GameServer(adsStandIn, currencyStandIn);
  for (const { path } of [AdsServer.units, GameSettingsServer.read]) server.failOnce(path);
  const { session } = await play(server);
  const isReady = async () => (await session.ask(Ads.videoAdAvailability)).isReady;
  server.skip(5000);
  await vi.advanceTimersByTimeAsync(5000);
  await expect.poll(isReady).toBe(true);
  new AdsCooldownState(session).offered();
  await expect.poll(isReady).toBe(false);
});

test('a cloud that the player has closed comes back with their next visit to the lobby', async () => {
  stubPhone();
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'] });
  const { session, server, screen, see, tap } = await play();
  await vi.advanceTimersByTimeAsync(5000);
  const visit = session.child();
  offer(visit, LobbyPluginOutlet, screen);
  await vi.advanceTimersByTimeAsync(20_000);
  await tap('closeBtn');
  server.skip(120_000);
  await vi.advanceTimersByTimeAsync(120_000);
  expect(screen.find('cloudBtn')).toBeUndefined();
  visit.end();
  offer(session, LobbyPluginOutlet, screen);
  await vi.advanceTimersByTimeAsync(20_000);
  expect(await see('cloudBtn')).toBeDefined();
});

test('a cloud waits until what covers the lobby has closed, and goes when a menu opens', async () => {
  stubPhone();
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'] });
  const { session, screen, see, settle } = await play();
  await vi.advanceTimersByTimeAsync(5000);
  const popup = session.child();
  await popup.acquire(placeOf(popup)!.lock(popup));
  offer(session, LobbyPluginOutlet, screen);
  await vi.advanceTimersByTimeAsync(25_000);
  await settle();
  const isThere = () => screen.find('cloudBtn') !== undefined;
  const seen = [isThere()];
  popup.end();
  await see('cloudBtn');
  holdNotices(session);
  await expect.poll(isThere).toBe(false);
  expect(seen).toEqual([false]);
});

test.each([
  { film: 'skipped', shows: undefined, why: 'the player has closed it early' },
  { film: 'broken', shows: 'ads_failed', why: 'it could not be shown' },
  { film: 'silent', shows: 'ads_failed', why: 'the service never answers' },
] as const)('a film gives the screen back and nothing else when $why', async ({ film, shows }) => {
  stubPhone({ film });
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'] });
  const { session, see, tap } = await play();
  await vi.advanceTimersByTimeAsync(5000);
  const grant = vi.fn<() => Promise<undefined>>();
  const watched = watchAd(session, place, grant);
  await vi.advanceTimersByTimeAsync(15_000);
  if (shows) {
    expect((await see('bodyTxt')).text).toBe(shows);
    await tap('okBtn');
  }
  await watched;
  expect(grant).not.toHaveBeenCalled();
});

test('without consent no film is loaded', async () => {
  const phone = stubPhone({ agrees: false });
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'] });
  const { session } = await play();
  await vi.advanceTimersByTimeAsync(60_000);
  expect([phone.loads, (await session.ask(Ads.videoAdAvailability)).isReady]).toEqual([0, false]);
});

test('a reward is confirmed once; without a transaction it counts as a payment error', async () => {
  stubPhone();
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'] });
  const { session, told } = await play();
  await vi.advanceTimersByTimeAsync(5000);
  const shown = session.ask(Ads.showRewardedAd, place);
  await vi.advanceTimersByTimeAsync(100);
  const ads = session.get(adService);
  for (const _ of [1, 2]) ads.notifyAdWasRewarded({ feature: { featureName: '' } });
  expect([await shown, told.filter((name) => name === 'AD_REWARDED').length]).toEqual(['AD_SHOWN', 1]);
});

test('the service has one listener, however many sessions there were', () => {
  const service = { onEvent: vi.fn<(call: (event: AdEvent) => void) => void>() };
  const heard: string[] = [];
  for (const session of ['first', 'second']) eventsOf(service as never).add(({ type }) => void heard.push(`${session} ${type}`));
  for (const [tell] of service.onEvent.mock.calls) tell({ type: 'hidden' } as AdEvent);
  expect(heard).toEqual(['first hidden', 'second hidden']);
});

test.each([
  { given: [], text: '', why: 'nothing to tell' },
  { given: ['Spiel für Ü'], text: '{"featureName":"Spiel für Ü","rewardId":"","ad_id":"","creativeId":""}', why: 'all keys, in UTF-8' },
])('custom data: $why', ({ given, text }) => {
  const data = encodeCustomDataToBase64(...given);
  expect([Buffer.from(data, 'base64url').toString(), data.endsWith('=')]).toEqual([text, false]);
});

test.each([
  { ratio: 0.5, top: 10, why: 'narrower than all' },
  { ratio: 1.5, top: 20, why: 'half way between two' },
  { ratio: 2, top: 30, why: 'as the last one' },
  { ratio: 3, top: 30, why: 'wider than all' },
])('margins of a screen that is $why', ({ ratio, top }) => {
  const row = (of: number, size: number) => ({ ratio: of, top: size, bottom: size, left: size, right: size });
  expect(getInsetsForAspectRatio(ratio, [row(1, 10), row(2, 30)]).top).toBe(top);
});
