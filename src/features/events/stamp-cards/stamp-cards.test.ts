import { expect, test, vi } from 'vitest';
import { SceneNode } from '../../../engine/nodes/node.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { IGameSession } from '../../../net/session.ts';
import { PiggyBank } from '../../../offers/piggy-bank/api.ts';
import { piggyBankModule } from '../../../offers/piggy-bank/module.ts';
import { PiggyNotes } from '../../../offers/piggy-bank/settings.ts';
import { piggyStandIn } from '../../../offers/piggy-bank/stand-in.ts';
import { clock } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import { provide } from '../../../runtime/inject.ts';
import { range } from '../../../runtime/numbers.ts';
import { reaches } from '../../../runtime/observable.ts';
import { Refused } from '../../../runtime/server.ts';
import { Signal } from '../../../runtime/signal.ts';
import { wallet } from '../../../runtime/wallet.ts';
import { switchFor } from '../../../stand-in/flags.ts';
import { grant, item } from '../../../stand-in/inventory.ts';
import type { Player } from '../../../stand-in/player.ts';
import { deliver, ordersOn, sells } from '../../../stand-in/sales.ts';
import { days, seasonAt } from '../../../stand-in/time.ts';
import { GlimStore } from '../../../store/api.ts';
import { currencyStandIn } from '../../../store/balance/stand-in.ts';
import { paymentPageStandIn } from '../../../store/pages/stand-in.ts';
import { SkuId, skuOf } from '../../../store/rewards/api.ts';
import { glimStore } from '../../../store/shop/module.ts';
import { storeStandIn } from '../../../store/shop/stand-in.ts';
import { StampCards } from './api.ts';
import { playStampMiniGame } from './mini-game.ts';
import { coinsIconSizes, mergeCards, progressStateOf } from './model.ts';
import { stampCards } from './module.ts';
import { StampCardsServer, StampCardsUpdated } from './server.ts';
import scenes from './stamps.scene.ts';
import { stampCard, stampCardsStandIn, stampsOf } from './stand-in.ts';
import { stampCardsState } from './state.ts';

function newServer(given: (player: Player) => void = () => {}): GameServer {
  const server = new GameServer(stampCardsStandIn, currencyStandIn, storeStandIn, paymentPageStandIn, piggyStandIn);
  server.change((player) => {
    switchFor(player, { stampCardMiniGame: true });
    given(player);
  });
  return server;
}
const stamp = (player: Player, count: number) => range(count).forEach(() => stampCard(player, 'COINS', 'REGULAR'));

test('the last stamp makes a game of the card, which pays once, after its win has been seen', async () => {
  const server = newServer((player) => stamp(player, 5));
  const { session, tap, see } = await startGame([stampCards], server, scenes);
  await session.ask(stampCardsState);
  const before = server.change(({ coins }) => coins);
  server.change((player) => grant(player, [item(SkuId.STAMP_IT, { subSkuId: 'COINS_GOLDEN_DOUBLE' })]));
  await tap('stampBtn');
  expect(await see('_stampItem5')).toBeDefined();
  await tap('stampBtn');
  await see('winAmountTxt');
  expect(session.get(wallet).shown).toBe(before);
  await tap('collectBtn');
  await expect.poll(() => session.get(wallet).shown).toBe(server.change(({ coins }) => coins));

  const [game] = server.change((player) => stampsOf(player).games);
  const paid = server.change(({ coins }) => coins);
  await session.ask(StampCardsServer.stopGame, { minigameId: game!.id }); // asked again, as after a lost answer
  expect(server.change((player) => [player.coins, stampsOf(player).COINS.stamps])).toEqual([paid, ['GOLDEN']]);
});

/** Plays the card from within, as the badge in the store does. */
const Shop = popup('StampCards/FreeStamps/sceneFreeStamps@.object', {}, async (_view, _: void, host: Host) => {
  const { miniGames } = await reaches(host, host.get(stampCardsState), (now) => now.miniGames.length > 0);
  await playStampMiniGame(host, miniGames[0]!);
  return 'CLOSE' as const;
});
test('a card that is played while its turn waits behind a popup does not open again', async () => {
  const server = newServer((player) => stamp(player, 5));
  const { session, tap, see, tappable, settle } = await startGame([stampCards], server, scenes);
  await session.ask(stampCardsState);
  const shop = session.show(Shop);
  await see('sceneFreeStamps@.object#closeBtn');
  server.change((player) => grant(player, [item(SkuId.STAMP_IT)]));
  await tap('stampBtn');
  await tap('stampBtn');
  await tap('collectBtn');
  await shop;
  await settle();
  expect(tappable().filter((name) => name.includes('stampBtn'))).toEqual([]);
});

const refused = () => {
  throw new Refused('play', 500, 1);
};
test.each([
  ['does not know', refused],
  ['gives no winner', () => ({ play: {} })],
])('a game that the server %s is closed, and stays open to another try', async (_, answer) => {
  vi.spyOn(console, 'error').mockReturnValue();
  const server = newServer((player) => stamp(player, 6));
  server.answer(StampCardsServer.playGame.path, answer);
  const { session, tap } = await startGame([stampCards], server, scenes);
  await session.ask(stampCardsState);
  await tap('stampBtn');
  await tap('sceneGeneralErrorPopup@.object#okBtn');
  expect(session.get(stampCardsState).value.miniGames).toHaveLength(1);
});

test.each([
  ['numbers its cards', (state: object) => state],
  ['does not', (state: { cards: object[] }) => ({ ...state, cards: state.cards.map((card) => ({ ...card, cardNumber: undefined })) })],
])('late and repeated messages of a server that %s take no stamp away', async (_, told) => {
  const server = newServer((player) => stamp(player, 2));
  const { session, say, settle } = await startGame([stampCards], server, scenes);
  const { payload: early } = await server.send({ ...StampCardsServer.state, args: {} });
  server.change((player) => stamp(player, 2));
  await session.ask(stampCardsState);
  for (let i = 0; i < 2; i++) say(StampCardsUpdated.type, told(early as never));
  await settle();
  expect(session.get(stampCardsState).value.cards[0]!.currentStampsQuantity).toBe(4);
  const { value } = session.get(stampCardsState);
  expect(mergeCards(value, { cards: [], miniGames: [] }).cards).toEqual([]); // the boards have ended
});

test.each([
  ['another season counts its cards anew', { cardNumber: 3, expiration: 1e9 }, { cardNumber: 0, expiration: 2e9 }, 0],
  ['a new card of a server that does not number them', { expiration: 1e9 }, { expiration: 1e9 }, 0],
  ['a card that was full already', { cardNumber: 3, expiration: 1e9 }, { cardNumber: 2, expiration: 1e9 + 50 }, 5],
])('fewer stamps than before: %s', (_, older, newer, left) => {
  const state = (card: object, currentStampsQuantity: number) =>
    ({ cards: [{ boardType: 'COINS', cardNumber: undefined, ...card, currentStampsQuantity }], miniGames: [] }) as never;
  expect(mergeCards(state(older, 5), state(newer, 0)).cards[0]!.currentStampsQuantity).toBe(left);
});

test('an offer shows the card that it stamps, and goes with its screen', async () => {
  const server = newServer((player) => stamp(player, 3));
  const { session, screen, see } = await startGame([stampCards], server, scenes);
  const holder = new SceneNode(screen.game);
  screen.add(holder);
  const benefits = [skuOf(SkuId.STAMP_IT)] as never;
  session.start((me) => me.ask(StampCards.showProgression, { holder, paymentPageType: 'COINS_V2', benefits }));
  await expect.poll(async () => (await see('progressTxt')).text).toBe('stamp_HALF_WAY_THERE');
  const other = new SceneNode(screen.game);
  screen.add(other);
  await session.ask(StampCards.showProgression, { holder: other, paymentPageType: 'COINS_V2', benefits: [skuOf(SkuId.COINS, 5)] as never });
  expect(other.children).toHaveLength(0); // it brings no stamp
  const panel = await see('progressTxt');
  holder.dispose();
  expect(panel.isDisposed).toBe(true);
});

test('the store shows and opens the card that the packs of the open tab stamp, however full the other is', async () => {
  vi.spyOn(console, 'warn').mockReturnValue();
  const server = newServer((player) => {
    stamp(player, 4);
    stampCard(player, 'GEMS', 'REGULAR');
  });
  const { session, tap, read, see } = await startGame([stampCards, glimStore], server, scenes);
  session.scope.add(provide(IGameSession, () => ({ renewed: new Signal() }) as unknown as IGameSession));
  void session.ask(GlimStore.open, { tab: 'GEMS' });
  await expect.poll(() => read('amountsTxt')).toBe('1/6');
  await tap('COINS');
  await expect.poll(() => read('amountsTxt')).toBe('4/6');
  await tap('GEMS');
  await expect.poll(() => read('amountsTxt')).toBe('1/6');
  await tap('sceneStampIt@.object#stampBtn');
  expect(await see('sceneStampCardsMiniGameGemsType@.object#specialPrizeTxt')).toBeDefined();
});

test('beside the piggies stands the card that they stamp, however full the other is', async () => {
  const server = newServer((player) => {
    stamp(player, 1);
    range(4).forEach(() => stampCard(player, 'GEMS', 'REGULAR'));
  });
  const { session, read } = await startGame([stampCards, piggyBankModule], server, scenes);
  session.get(PiggyNotes).HasSeenPiggyTutorial = true;
  session.publish(PiggyBank.openArena);
  expect(await read('amountsTxt')).toBe('1/6');
});

test('a full card outlasts its season, and the next one goes on where the last has stopped', async () => {
  const server = new GameServer(stampCardsStandIn);
  server.skip(seasonAt({ days: 28 }).endsAt + days(8) - clock.now()); // within its week
  server.change((player) => {
    player.level = 60;
    stamp(player, 8);
  });
  const stateAfter = async (count: number) => {
    server.skip(days(count));
    const { cards, miniGames } = await server.ask(StampCardsServer.state);
    return [cards.map(({ currentStampsQuantity }) => currentStampsQuantity), miniGames.length];
  };
  expect([await stateAfter(0), await stateAfter(7), await stateAfter(21)]).toEqual([
    [[2, 0], 1],
    [[], 1],
    [[2, 0], 1],
  ]);
});

test('packs of the store bring stamps', () => {
  for (const pageType of ['COINS_V2', 'GEMS_V2'] as const) sells(pageType, [{ cost: 2, items: [] }]);
  const server = new GameServer(stampCardsStandIn);
  const stamps = server.change((player) => {
    switchFor(player, { stampCardMiniGame: true });
    for (const pageType of ['COINS_V2', 'GEMS_V2'] as const) deliver(player, ordersOn(player, pageType)[0]!);
    return [stampsOf(player).COINS.stamps.length, stampsOf(player).GEMS.stamps.length];
  });
  expect(stamps).toEqual([1, 1]);
});

test.each([
  [6, 'FILL_TO_PLAY FILL_TO_PLAY FILL_TO_PLAY HALF_WAY_THERE FILL_TO_PLAY LAST_STAMP PRESS_TO_PLAY PRESS_TO_PLAY'],
  [5, 'FILL_TO_PLAY FILL_TO_PLAY FILL_TO_PLAY FILL_TO_PLAY LAST_STAMP PRESS_TO_PLAY'],
  [2, 'FILL_TO_PLAY LAST_STAMP PRESS_TO_PLAY'],
  [0, 'PRESS_TO_PLAY'],
])('a card of %i stamps says', (needed, said) => {
  const states = said.split(' ');
  expect(states.map((_, collected) => progressStateOf(needed, collected))).toEqual(states);
});

test('of thirteen tiles the twelve best get heaps by their worth', () => {
  const tile = (itemId: number, amount: number) =>
    ({ itemId, itemType: 'REGULAR', rewards: [skuOf(SkuId.COINS, amount)], isGoldenBlackDiamondItem: false }) as const;
  const sizes = coinsIconSizes(
    [tile(99, 0), ...range(13).map((i) => ({ ...tile(i, 13 - i), rewards: [skuOf(SkuId.COINS, 13 - i)] }))] as never,
    'COINS',
  );
  expect([0, 3, 4, 8, 11, 12, 99].map((id) => sizes.get(id))).toEqual(['BIG', 'BIG', 'MEDIUM', 'SMALL', 'SMALL', undefined, undefined]);
});
