import { afterEach, expect, test, vi } from 'vitest';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { action } from '../../../framework/user-actions.ts';
import type { GameModel } from '../../../lobby/api.ts';
import { SidePanel, sidePanelNotifications, sidePanelTab } from '../../../machine/side-panel/api.ts';
import { membershipOf } from '../../../offers/loyalty/stand-in.ts';
import { type PersonalOffer, personalOffers } from '../../../offers/personal-offers/api.ts';
import { OffersServer } from '../../../offers/personal-offers/server.ts';
import { personalOffersStandIn } from '../../../offers/personal-offers/stand-in.ts';
import { isServed } from '../../../runtime/bus.ts';
import { clock } from '../../../runtime/clock.ts';
import { Observable } from '../../../runtime/observable.ts';
import { reader } from '../../../runtime/record.ts';
import type { PaymentPageType } from '../../../runtime/server/kinds.ts';
import { Signal } from '../../../runtime/signal.ts';
import { ordersOn } from '../../../stand-in/sales.ts';
import { days } from '../../../stand-in/time.ts';
import { paymentPageStandIn } from '../../../store/pages/stand-in.ts';
import { rankOf } from '../../progression/ranks/stand-in.ts';
import { FeatureInfo } from '../../shared/feature-info/api.ts';
import { featureInfo } from '../../shared/feature-info/module.ts';
import { storageOf } from '../../shared/in-app-messages/api.ts';
import { InAppMessage, type UserMessageType } from '../../shared/in-app-messages/message.ts';
import { inAppsStandIn } from '../../shared/in-app-messages/stand-in.ts';
import { dealsTab } from './deals.ts';
import { inappNotifications, openInapp } from './inapps.ts';
import { panelInfo, panelPages } from './info.ts';
import { dealOf, gatherDeals, triggerDeals } from './offers.ts';
import { recommended } from './slots.ts';
import { deal } from './stand-in.ts';

afterEach(() => void vi.restoreAllMocks());

test('opening the deals asks for new ones at first, and again once one has gone', async () => {
  const server = new GameServer(personalOffersStandIn);
  const { session } = await startGame([], server);
  const offers = session.get(personalOffers);
  const triggered: unknown[] = [];
  const make = (offerId: string) => ({ offerId }) as PersonalOffer;
  let now = [make('a'), make('b')];
  vi.spyOn(offers, 'allActiveOffers', 'get').mockImplementation(() => now);
  vi.spyOn(offers, 'triggerOffers').mockImplementation(async (trigger) => triggered.push(trigger) > 0);
  const open = async () => {
    await triggerDeals(session);
    return triggered.splice(0).length;
  };
  const asked = [await open(), await open()];
  now = [...now, make('c')];
  asked.push(await open());
  now = [make('b'), make('c')];
  asked.push(await open(), await open());
  expect(asked).toEqual([1, 0, 0, 1, 0]);
});

const option = { benefits: [{}], optionId: 1 };
const offer = (offerId: string, offerTypeId: string, more = {}) =>
  ({ offerId, record: { offerTypeId, ...more }, paymentPage: { options: [option], firstOption: option } }) as unknown as PersonalOffer;

test('deals stand by their kind, and a mirrored one without its twin has a banner beside it', async () => {
  const { session } = await startGame([], new GameServer());
  vi.spyOn(console, 'warn').mockReturnValue();
  const all = [offer('l', 'LIMITED_STOCK_OFFER'), offer('r', 'REGULAR'), offer('s', 'SEASONAL_OFFER'), offer('m', 'MIRRORED_OFFERS')];
  const take = offer('t', 'REGULAR', { takeOrLeave: true });
  const gather = async (...offers: PersonalOffer[]) => {
    const { deals, hasPromoBanner } = await gatherDeals(session, offers);
    return `${deals.map(({ id }) => id).join('')} ${hasPromoBanner}`;
  };
  expect(await gather(...all.slice(0, 3), take)).toBe('slr false');
  expect(await gather(...all, offer('n', 'MIRRORED_OFFERS'))).toBe('mnslr false');
  expect(dealOf({ ...all[0]!, paymentPage: undefined } as PersonalOffer)).toBeUndefined();
});

test('a deal whose page is still on its way is no fault, and stands there when it has come', async () => {
  const warnings = vi.spyOn(console, 'warn').mockReturnValue();
  const server = new GameServer(personalOffersStandIn, paymentPageStandIn);
  server.change((player) => (player.level = 6));
  const { session, screen, settle, see } = await startGame([], server);
  const offers = session.get(personalOffers);
  const pagesCome = new Signal();
  server.meanwhile('pages/{pageId}', () => session.next(pagesCome));
  void dealsTab(session)(session, screen);
  await expect.poll(() => offers.allActiveOffers.length).toBeGreaterThan(0);
  offers.publishedOffersChanged.emit(); // the pages of others
  await settle();
  expect(String(warnings.mock.calls)).not.toContain('valid payment page');
  pagesCome.emit();
  await see('itemBtn');
});

test('a deal of which others buy tells how much is left now', async () => {
  const server = new GameServer(personalOffersStandIn, paymentPageStandIn);
  server.change((player) => (player.level = 6));
  const { session, screen, see, readEnglish } = await startGame([], server);
  await readEnglish();
  const offers = session.get(personalOffers);
  await offers.triggerOfferByTemplateId('limitedStock');
  server.answer(OffersServer.trigger.path, () => ({ offers: [] })); // no other deals
  void dealsTab(session)(session, screen);
  const [stock] = offers.allActiveOffers;
  const left = async () => (await see('leftTxt', 0)).text;
  await expect.poll(left).toBe('24 left');
  offers.setOfferGroupState(stock, { offerId: stock!.offerId, endTime: stock!.endTime, purchasesLeft: 23 });
  await expect.poll(left).toBe('23 left');
});

const message = (id: string, type: UserMessageType, more = {}) =>
  reader(InAppMessage)({ id, ...more, data: { type, redDotIndication: true, action: 'GO' } });

test('a message is marked until the player has opened it, even if it could not keep its promise', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  const { session } = await startGame([], new GameServer(inAppsStandIn));
  const marks = () => session.get(sidePanelNotifications).value.length;
  const messages = storageOf(session, 'DEALS_TAB');
  const [first, second] = [message('1', 'DEALS_TAB'), message('2', 'DEALS_TAB')];
  messages.addMessages([first, message('seen', 'DEALS_TAB', { isViewed: true })]);
  inappNotifications(session);
  messages.addMessages([second]);
  const withoutFeature = marks();
  action('GO', () => Promise.reject(new Error('Broken')))(session);
  await expect.poll(marks).toBe(2);
  const seen = [withoutFeature, marks()];
  await openInapp(session, first);
  seen.push(marks());
  messages.removeMessages(['2']);
  expect([...seen, marks(), first.isViewed]).toEqual([0, 2, 1, 0, true]);
});

test.each([
  { name: 'feature_info_manifest', hasPages: true },
  { name: 'something_else', hasPages: false },
])('the panel leads to pages about it only where the operators have some: $hasPages', async ({ name, hasPages }) => {
  const server = new GameServer();
  server.answer('assets', () => ({ assets: [{ id: 'msp_feature_info', items: [{ name, kind: 'OBJECT', data: {} }] }] }));
  const { session } = await startGame([], server);
  await panelInfo(session);
  expect(isServed(session, SidePanel.openInfo)).toBe(hasPages);
});

test('the pages tell of the tabs that the player has', async () => {
  const { session, see } = await startGame([featureInfo], new GameServer());
  panelPages(session);
  sidePanelTab({ panel: 'features', content() {} })(session);
  sidePanelTab({ panel: 'missions', content() {}, isOpen: () => new Observable(false) })(session);
  sidePanelTab({ panel: 'offers', content() {} })(session);
  void session.ask(FeatureInfo.open, { title: 'PANEL', staticAssetsTag: 'msp_info_pages' });
  expect((await see('ruleTxt', 1)).text).toBe('sidePanel_info_offers');
});

test('no deal gives less than the store does for its price, whatever rank and sale bring there', async () => {
  const server = new GameServer(personalOffersStandIn);
  server.change((player) => {
    player.level = 60;
    rankOf(player).rank = 100;
    membershipOf(player).points = 1e6;
  });
  server.skip(days(3) - (clock.now() % days(3)) + days(1)); // the store's sale has begun
  await server.ask(OffersServer.trigger, { triggerId: deal.triggers[0]!, offerTypeIds: [] });
  const coinsOn = (pageType: PaymentPageType) =>
    server.change((player) => ordersOn(player, pageType).map(({ cost, items }) => [cost, items[0]!.skuData.amount!] as const));
  const store = new Map(coinsOn('COINS_V2'));
  const deals = (['MIRRORED_COINS_OFFER', 'SEASONAL_DEAL', 'LIMITED_STOCK_DEAL'] as const).flatMap(coinsOn);
  expect(deals.map(([cost, coins]) => [cost, coins > store.get(cost)!])).toEqual([4.99, 19.99, 1.99].map((cost) => [cost, true]));
});

test('other machines: the favourites first, never the one that is open or a locked one, and six at most', () => {
  const games = Array.from({ length: 12 }, (_, i) => ({
    gameId: i,
    unlockedAsRegularFromLevel: i,
    canOpen: i !== 7,
    isUnlocked: (level: number) => i <= level,
    isFavorite: i === 2,
  }));
  const ids = (order: 'favorites' | 'newest') => recommended(games as unknown as GameModel[], 8, order, 8).map(({ gameId }) => gameId);
  expect([ids('favorites'), ids('newest')]).toEqual([
    [2, 6, 5, 4, 3, 1],
    [6, 5, 4, 3, 2, 1],
  ]);
});
