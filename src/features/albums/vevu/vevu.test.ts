import { expect, test, vi } from 'vitest';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { skipTutorial } from '../../../framework/tutorial/progress.ts';
import { Pictures } from '../../../framework/views/pictures.ts';
import { Machines } from '../../../machine/api.ts';
import type { Marker } from '../../../machine/icon-watermarks/api.ts';
import { answer as reply } from '../../../runtime/bus.ts';
import { clock } from '../../../runtime/clock.ts';
import { reader } from '../../../runtime/record.ts';
import { Refused, Unreachable } from '../../../runtime/server.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { switchFor } from '../../../stand-in/flags.ts';
import { amountOf, grant, item } from '../../../stand-in/inventory.ts';
import { asPaid, deliver, ordersOn } from '../../../stand-in/sales.ts';
import { days } from '../../../stand-in/time.ts';
import { Payments } from '../../../store/api.ts';
import { currencyStandIn } from '../../../store/balance/stand-in.ts';
import { BetActivity } from '../../../store/bets/api.ts';
import { paymentPageStandIn } from '../../../store/pages/stand-in.ts';
import { paymentStandIn } from '../../../store/payments/stand-in.ts';
import { heldBonuses } from '../../../store/user-bonuses/stand-in.ts';
import { antebetKey } from '../../events/heroes/kit/api.ts';
import { heroesStandIn } from '../../events/heroes/stand-in.ts';
import { Vevu } from './api.ts';
import { coinsTutorial, showCompletedSets } from './arena.ts';
import { openWaitingBags } from './bag.ts';
import { vevu } from './module.ts';
import { coinsOnReels } from './reel-coins.ts';
import { CollectionsServer } from './server.ts';
import { averageBetText, buildVevuSettings, vevuBetProgress, vevuFakeReelsProbability } from './settings.ts';
import { collectionOf, vevuSetNames, vevuStandIn } from './stand-in.ts';
import { loadVevuState, resetVevuNewCards, updateVevuState, VevuCardState, type VevuState, vevuStateStore } from './state.ts';
import drawn from './vevu.scene.ts';
import { vevuHintsDue } from './widget.ts';

const points = (lowest: number, highest: number) => ({
  probabilityDataPoints: [
    { totalBet: 100, probability: lowest },
    { totalBet: 1000, probability: highest },
  ],
  medianBet: 2500,
  frMultiplier: 2,
});
test.each([
  [550, 2000, 0.55],
  [50, 2000, 0.1],
  [5000, 2000, 1],
  [400, 400, 1],
  [250, 400, 0.55],
  [100, 50, 1],
])('a bet of %i below a ceiling of %i fills the bar to %f', (bet, ceiling, share) => {
  expect(vevuBetProgress(points(0, 1), bet, ceiling)).toBeCloseTo(share);
});

test('without data there is no chance, and without an own bet the usual one counts', () => {
  expect([vevuBetProgress(undefined, 5, 9), vevuFakeReelsProbability(undefined, 5)]).toEqual([0, 0]);
  expect(vevuFakeReelsProbability(points(0.2, 0.6), 550)).toBeCloseTo(0.8);
  expect([averageBetText(1200, points(0, 1)), averageBetText(0, points(0, 1)), averageBetText(undefined, undefined)]).toEqual([
    '1.2K',
    '2.5K',
    '0',
  ]);
});

test('a setting of 0 keeps the default, and the defaults stay everybody’s', () => {
  const usual = { enoughTokensValue: 300, maxMissingItemsToCompleteSet: 2 };
  expect(buildVevuSettings({ glimheroes: { enoughTokensValue: 0, maxMissingItemsToCompleteSet: 4 } }, usual)).toEqual({
    enoughTokensValue: 300,
    maxMissingItemsToCompleteSet: 4,
  });
  expect([buildVevuSettings(undefined, usual), usual.maxMissingItemsToCompleteSet]).toEqual([usual, 2]);
});

test('a card tells only of what is different', () => {
  const card = new VevuCardState({ id: 1, name: '', picture: '' }, 1, false, 7);
  let told = 0;
  card.changed.add(() => void told++);
  expect([card.update({ count: 1, active: false }), card.update({ count: 3, active: true }), told]).toEqual([false, true, 1]);
  card.setNew(false);
  expect(told).toBe(2);
});

const answer = (count: number, completed = false) =>
  reader(CollectionsServer.getSegmentedCollectionsStates.answer)({
    activeAlbum: {
      albumId: 4,
      averageBet: 10,
      sets: [
        {
          id: 1,
          completed,
          cards: [
            { id: 5, count },
            { id: 6, count: 0 },
          ],
        },
      ],
    },
  }) as Parameters<typeof updateVevuState>[1];

test('later answers change the state that screens hold', async () => {
  const { session } = await startGame([], new GameServer());
  const store = session.get(vevuStateStore);
  updateVevuState(store, answer(1));
  const [first, card] = [store.value, store.value!.activeAlbum.sets[0]!.cards[0]!];
  updateVevuState(store, answer(4));
  expect([store.value === first, card.count]).toEqual([true, 4]);
  card.setNew(true);
  resetVevuNewCards(session, [99]);
  const stayed = card.isNew;
  resetVevuNewCards(session, [1]);
  expect([stayed, card.isNew]).toEqual([true, false]);
});

test('cards of which the server tells only once the player has them belong to their set all the same', () => {
  const store: { value?: VevuState } = {};
  updateVevuState(store, answer(1));
  const card = { id: 7, name: 'Boots', picture: '' };
  updateVevuState(store, answer(1), undefined, { sets: [{ id: 1, name: '', picture: '', cards: [card] }] });
  const [set] = store.value!.activeAlbum.sets;
  expect([set!.cards.map(({ id }) => id), set!.missing]).toEqual([[5, 6, 7], 2]);
});

test('hints are given for coins, for a set that is nearly full, and on the last day', () => {
  const store: { value?: VevuState } = {};
  updateVevuState(store, answer(1));
  const due = (balance: number, finishTime?: number) =>
    vevuHintsDue({ activeAlbum: store.value!.activeAlbum, finishTime }, balance, {
      enoughTokensValue: 300,
      maxMissingItemsToCompleteSet: 1,
    });
  expect([due(0), due(300), due(5, clock.now() + 1000)]).toEqual([
    ['nearlyFull'],
    ['enoughCoins', 'nearlyFull'],
    ['nearlyFull', 'seasonEnds'],
  ]);
});

test('the collection is asked for by the names that the operators have set, and goes with its season', async () => {
  const server = new GameServer(vevuStandIn, heroesStandIn, paymentPageStandIn);
  server.change((player) => switchFor(player, { Vevu: true }));
  const { session } = await startGame([], server);
  const sent = vi.spyOn(server, 'send');
  const state = await loadVevuState(session);
  const asked = sent.mock.calls.flatMap(([{ path, args }]) => (path === 'collections/state' ? args : []));
  expect([asked, state?.activeAlbum.sets.length]).toEqual([[{ collectionSetNames: vevuSetNames }], 4]);
  server.change((player) => switchFor(player, { Vevu: false }));
  expect(await loadVevuState(session)).toBeUndefined();
});

test('a bag that is bought opens at once, with the cards that the payment has told', async () => {
  const server = new GameServer(vevuStandIn, currencyStandIn, paymentPageStandIn, paymentStandIn);
  server.change((player) => {
    switchFor(player, { Vevu: true });
    grant(player, [item(SkuId.GLIM_VEVU_COINS, 60)]);
  });
  const { session, tap } = await startGame([vevu], server, drawn);
  await skipTutorial(session, coinsTutorial, 'Remote');
  const left = session.ask(Vevu.open, { source: 'TEST', openStore: true });
  await tap('sceneOffer.object#buyBtn', 0);
  await tap('bagBtn');
  await tap('continueBtn');
  const cards = server.change((player) => Object.values(collectionOf(player).counts).reduce((all, one) => all + one, 0));
  expect([cards, server.calls.includes('collections/bags/open')]).toEqual([3, false]);
  await tap('sceneStore@.object#closeBtn');
  await tap('sceneVevuArena@.object#closeBtn');
  await left;
});

test('who has dressed all heroes is sold no more bags', async () => {
  const server = new GameServer(vevuStandIn, currencyStandIn, paymentPageStandIn);
  const cards = [1, 2, 3, 4].flatMap((set) => [1, 2, 3, 4, 5].map((card) => 100 * set + card));
  const sold = server.change((player) => {
    switchFor(player, { Vevu: true });
    grant(player, [item(SkuId.GLIM_VEVU_COINS, 600)]);
    Object.assign(collectionOf(player), { counts: Object.fromEntries(cards.map((card) => [card, 1])), paid: [0, 1, 2, 3] });
    return ordersOn(player, 'VEVU_STORE');
  });
  const { session, tap, see, staysAway } = await startGame([vevu], server, drawn);
  await skipTutorial(session, coinsTutorial, 'Remote');
  session.start((host) => host.ask(Vevu.open, { source: 'TEST' }));
  await tap('storeBtn');
  expect([sold, await staysAway('sceneStore@.object#closeBtn')]).toEqual([[], true]);
  await see('sceneVevuArena@.object#closeBtn');
});

test('a bag whose payment comes late is opened in the store, with the cards that it has brought', async () => {
  const server = new GameServer(vevuStandIn, currencyStandIn, paymentPageStandIn);
  server.change((player) => switchFor(player, { Vevu: true }));
  const { session, tap, see } = await startGame([vevu], server, drawn);
  await skipTutorial(session, coinsTutorial, 'Remote');
  session.start((host) => host.ask(Vevu.open, { source: 'TEST', openStore: true }));
  await see('sceneOffer.object#buyBtn');
  const [order] = server.change((player) => ordersOn(player, 'VEVU_STORE'));
  const rewards = server.change((player) => deliver(player, asPaid(player, order!)));
  const extra = { pageType: 'VEVU_STORE', transactionStatusResponse: { additionalInfo: { rewards } } };
  session.publish(Payments.purchaseRecovered, { extra } as never);
  await tap('bagBtn');
  await tap('continueBtn');
  expect(server.calls).not.toContain('collections/bags/open'); // the payment has told what was in it
});

test('a bag that was paid on an earlier visit is opened on the next one, and holds what it held', async () => {
  const server = new GameServer(vevuStandIn, currencyStandIn, paymentPageStandIn);
  server.change((player) => {
    switchFor(player, { Vevu: true });
    grant(player, [item(SkuId.VEVU_BAG, { amount: 1, bagType: 'big' })]);
  });
  const guid = server.change((player) => collectionOf(player).bags[0]!.guid);
  const { session, tap, settle } = await startGame([vevu], server, drawn);
  await skipTutorial(session, coinsTutorial, 'Remote');
  const left = session.ask(Vevu.open, { source: 'TEST' });
  await tap('bagBtn');
  await tap('continueBtn');
  await settle();
  const cards = () => server.change((player) => Object.values(collectionOf(player).counts).reduce((all, one) => all + one, 0));
  const [again, held] = [await session.ask(CollectionsServer.openBag, { guid }), cards()];
  expect([again.lootBox.Contents.length, held, server.change((player) => collectionOf(player).bags.length)]).toEqual([5, 5, 0]);
  await tap('sceneVevuArena@.object#closeBtn');
  await left;
});

test('hero coins run past on the reels while the bet is raised, and never lie on them', async () => {
  const { session } = await startGame([], new GameServer(heroesStandIn));
  vi.spyOn(session.get(Pictures), 'get').mockResolvedValue({} as Awaited<ReturnType<Pictures['get']>>);
  const bet = { totalBet: 1000, baseBet: 800, token: '', antebetIsAvailable: true, antebetKeys: [antebetKey] };
  let isRaised = false;
  reply(Machines, {
    currentBet: () => ({ ...bet, antebetModels: isRaised ? [{ key: antebetKey, value: true, featureName: '', factor: 25 }] : [] }),
  })(session);
  let marker: Marker | undefined;
  session.on(Machines.markIcons, (put) => void (marker = put.marker));
  const host = session.open('Machine', []);
  await coinsOnReels(host);
  const about = {
    field: 0,
    bet: 1000,
    baseBet: 800,
    spin: {},
    random: { chance: (share: number) => share > 0 },
  } as unknown as Parameters<Marker>[2];
  const marked = () => [marker!(3, undefined, about), marker!(3, { field: 0, reel: 1, line: 1 }, about)].map(Boolean);
  const before = marked();
  isRaised = true;
  session.publish(BetActivity.betInfoUpdated, { totalBet: 1000, maxTotalBet: 2000 } as never);
  await expect.poll(marked).toEqual([true, false]);
  expect(before).toEqual([false, false]);
  host.end();
  expect(marker).toBeUndefined();
});

test('where the server pays full sets by itself, each is celebrated once all the same', async () => {
  const server = new GameServer(vevuStandIn, currencyStandIn);
  server.change((player) => {
    switchFor(player, { Vevu: true });
    for (const card of [101, 102, 103, 104, 105]) collectionOf(player).counts[card] = 1;
  });
  const { path } = CollectionsServer.collectSet;
  server.answer(path, () => {
    throw new Refused(path, 404, 0);
  });
  const { session, tap, tappable } = await startGame([vevu], server, drawn);
  const shown = showCompletedSets(session);
  await tap('okBtn');
  await shown;
  await showCompletedSets(session);
  expect(tappable()).toEqual([]);
});

test('a bag whose answer is lost shows its cards the next time', async () => {
  const server = new GameServer(vevuStandIn, currencyStandIn, paymentPageStandIn);
  server.change((player) => {
    switchFor(player, { Vevu: true });
    grant(player, [item(SkuId.VEVU_BAG, { amount: 1, bagType: 'big' })]);
  });
  const send = server.send.bind(server);
  const lossy = vi.spyOn(server, 'send').mockImplementation(async (call) => {
    const told = await send(call);
    if (call.path.endsWith('bags/open')) throw new Unreachable('The answer is lost');
    return told;
  });
  const { session, tap, tappable } = await startGame([vevu], server, drawn);
  await Promise.all([openWaitingBags(session), tap('okBtn')]);
  lossy.mockRestore();
  const shown = openWaitingBags(session);
  await tap('bagBtn');
  await tap('continueBtn');
  await shown;
  expect([await openWaitingBags(session), tappable()]).toEqual([false, []]);
});

test('when the season ends, its open page says so, closed bags stay, and full sets are paid', async () => {
  const server = new GameServer(vevuStandIn, currencyStandIn, paymentPageStandIn);
  server.change((player) => {
    switchFor(player, { Vevu: true });
  });
  const { session, tap, see, settle } = await startGame([vevu], server, drawn);
  await skipTutorial(session, coinsTutorial, 'Remote');
  const left = session.ask(Vevu.open, { source: 'TEST' });
  await see('sceneVevuArena@.object#storeBtn');
  await settle(); // until it has all been drawn
  server.change((player) => {
    for (const card of [101, 102, 103, 104, 105, 201, 202, 203, 204, 205]) collectionOf(player).counts[card] = 1;
    collectionOf(player).paid = [0];
    grant(player, [item(SkuId.VEVU_BAG, { amount: 1, bagType: 'big' })]);
  });
  server.skip(days(28));
  await tap('sceneSmallGenericPopup@.object#okBtn');
  await left;
  const [bags, held] = server.change((player) => [collectionOf(player).bags.length, heldBonuses(player, 'PROMOTION').length]);
  expect([bags, held]).toEqual([1, 1]);
});

test('a bet that was raised for the collection is lowered when that ends', async () => {
  const server = new GameServer(vevuStandIn, heroesStandIn, paymentPageStandIn);
  server.change((player) => switchFor(player, { Vevu: true }));
  const { session, settle } = await startGame([vevu], server, drawn);
  const bet = { totalBet: 1250, baseBet: 1000, token: '', antebetIsAvailable: true, antebetKeys: [antebetKey], antebetModels: [] };
  const raised: boolean[] = [];
  reply(Machines, { currentBet: () => bet, antebetStates: (_, states) => raised.push(...states.map(({ enabled }) => enabled)) > 0 })(
    session,
  );
  await settle();
  const before = raised.length;
  server.change((player) => switchFor(player, { Vevu: false }));
  await loadVevuState(session);
  await expect.poll(() => raised).toEqual([false]);
  expect(before).toBe(0);
});

test('small bets hardly find hero coins, whose cards pay by the usual bet', () => {
  const server = new GameServer();
  server.change((player) => (switchFor(player, { Vevu: true }), (player.level = 60)));
  const coinsAfter = (bet: number) => {
    const coins = () => server.change((player) => amountOf(player, SkuId.GLIM_VEVU_COINS));
    const before = coins();
    for (let i = 0; i < 100; i++) server.spin({ machine: 1, bet });
    return coins() - before;
  };
  expect(coinsAfter(150_000)).toBeGreaterThan(4 * coinsAfter(1000));
});
