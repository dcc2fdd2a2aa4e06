import { expect, test, vi } from 'vitest';
import { GameServer, startGame } from '../../framework/testkit.ts';
import { notificationsQueue } from '../../lobby/notifications/api.ts';
import { isServed } from '../../runtime/bus.ts';
import { days } from '../../runtime/durations.ts';
import { Random } from '../../runtime/random.ts';
import { Unreachable } from '../../runtime/server.ts';
import { BundlesServer } from '../../store/bundles/api.ts';
import { bundlesStandIn } from '../../store/bundles/stand-in.ts';
import { getCoinsAmount } from '../../store/rewards/api.ts';
import { GoForIt } from './api.ts';
import { readColour } from './assets.ts';
import { bestSet, PARROT, WAVE } from './cards.ts';
import { calculatePosition, createTargetPositions, radianToDegree, xPosToAngleRadian } from './geometry.ts';
import drawn from './go4it.scene.ts';
import { createCardAssetsKeys, type Go4ItAssets, isSetPaid, updateState } from './model.ts';
import { go4It } from './module.ts';
import { type GameState, GoForItServer, NULL_CARD_ID } from './server.ts';
import { dealHand, goForItStandIn } from './stand-in.ts';

/**
 * Asking has to wait until the module serves the request. `playing` travels inside an object
 * because an async function that returned the bare promise would wait for the page to close.
 */
async function open(server: GameServer) {
  const game = await startGame([go4It], server, drawn);
  await expect.poll(() => isServed(game.session, GoForIt.open)).toBe(true);
  const playing = game.session.ask(GoForIt.open);
  // A plain id gets a `#` in front, so `deckBtn` matches only names that end in `#deckBtn`. An id
  // that already has one is compared as given, which lets a caller name the scene as well.
  const there = (...ids: string[]) => ids.filter((id) => game.tappable().some((name) => name.endsWith(id.includes('#') ? id : `#${id}`)));
  const anyOf = async (...ids: string[]) => {
    await expect.poll(() => there(...ids).length).toBeGreaterThan(0);
    return there(...ids);
  };
  return { ...game, playing, anyOf };
}
const places = [0, 1, 2, 3, 4].map((i) => `handCardHolder_${i}btnTouchZone`);

test('a day of cards is played by chance, with a new page after each step, and pays each set that was grabbed', async () => {
  const random = new Random(4);
  const server = new GameServer(goForItStandIn, bundlesStandIn);
  const coins = () => server.change((player) => player.coins);
  const state = () => server.ask(GoForItServer.getGameState);
  let expected = coins();
  // Each round plays one step in a fresh game, so every page has to build itself from the server's
  // state alone.
  for (let stood = await state(); !stood.gameOver; stood = await state()) {
    const { session, tap, anyOf, playing } = await open(server);
    const choices = await anyOf('goBtn', 'deckBtn', 'grabBtn', ...places);
    if (choices.includes('goBtn')) await tap('goBtn');
    // The main page and the popup for an empty deck both have a `grabBtn`. Here the scene is
    // named, so that only the main page's button can be picked.
    const what = random.pick(await anyOf('deckBtn', 'sceneGo4It.object#grabBtn', ...places))!;
    await tap(what);
    const { completed, bundleId } = stood.completableSet!;
    // Tapping a place only exchanges one card. The deck or the grab button gives up the whole
    // hand, which pays if the set was complete before the step.
    if (!places.includes(what) && completed) {
      const { bundles } = await server.ask(BundlesServer.getBundlesList, { ids: [bundleId] });
      expected += getCoinsAmount(bundles[0]!.filteredSkuUnits);
      await tap('collectBtn');
    }
    // The tap returns before the server has dealt with the step, so coins are compared only after
    // the state has moved on.
    await expect.poll(state).not.toEqual(stood);
    expect(coins()).toBe(expected);
    session.end();
    // Ending the session may reject the request that is still open; unhandled, that would fail the
    // run.
    await playing.catch(() => {});
  }
  // With the day over, the page offers only the message with `okBtn`, and closing it must let the
  // request finish normally.
  const { tap, playing } = await open(server);
  await tap('okBtn');
  await playing;
});

test('a set that is still in the hand at the end of the day is paid, once', async () => {
  const server = new GameServer(goForItStandIn, bundlesStandIn);
  const coins = () => server.change((player) => player.coins);
  server.change((player) => dealHand(player, [1, 1, 1, 3, 4]));
  // The bundle is noted now, because the state after the day's end no longer describes this set.
  const { bundleId } = (await server.ask(GoForItServer.getGameState)).completableSet!;
  const { bundles } = await server.ask(BundlesServer.getBundlesList, { ids: [bundleId] });
  const before = coins();
  // The first day ends with three alike in the hand, the second with a mere pair. Over both days
  // the coins may grow by one bundle only.
  for (let day = 0; day < 2; day++) {
    server.skip(days(1));
    server.change((player) => dealHand(player, [1, 1, 2, 3, 4]));
  }
  expect(coins() - before).toBe(getCoinsAmount(bundles[0]!.filteredSkuUnits));
});

test('the lobby tells of the cards once, when the player comes back from a machine', async () => {
  const { session, leaveLobby, returnToLobby, settle } = await startGame([go4It], new GameServer(goForItStandIn), drawn);
  let told = 0;
  session.on(session.get(notificationsQueue).newNotificationAdded, () => void told++);
  const comeBack = () => (leaveLobby(), returnToLobby());
  await settle();
  // Kept apart from the final count: a notice on first entering the lobby would otherwise pass for
  // the one expected after the return.
  const toldEarly = told;
  comeBack();
  await expect.poll(() => told).toBe(1);
  comeBack();
  // The poll above stops at the first notice, so a second one would show only after things have
  // settled.
  await settle();
  expect([toldEarly, told]).toEqual([0, 1]);
});

test('a set that could not be grabbed stays in the hand, and nothing is sent twice', async () => {
  const reported = vi.spyOn(console, 'error').mockReturnValue();
  const server = new GameServer(goForItStandIn, bundlesStandIn);
  server.change((player) => dealHand(player, [3, 3, 3, 3, 1]));
  const stood = await server.ask(GoForItServer.getGameState);
  const { tap, anyOf } = await open(server);
  server.answer(GoForItServer.throwCard.path, () => Promise.reject(new Unreachable()));
  await tap('grabBtn');
  await tap('collectBtn');
  await tap('okBtn');
  await anyOf('grabBtn');
  expect(server.calls.filter((path) => path === GoForItServer.throwCard.path)).toHaveLength(1);
  expect(await server.ask(GoForItServer.getGameState)).toEqual(stood);
  reported.mockRestore();
});

test('where a throw pays no set, nothing is lost but the card, and the game needs no more than its state', async () => {
  const reported = vi.spyOn(console, 'error').mockReturnValue();
  const server = new GameServer(goForItStandIn, bundlesStandIn);
  server.change((player) => dealHand(player, [3, 3, 3, 3, 1]));
  const stood = await server.ask(GoForItServer.getGameState);
  // Neither the collection nor the challenge settings can be fetched, so the page has to work from
  // the game state alone.
  for (const { path } of [GoForItServer.getCardCollection, GoForItServer.getChallengeConfig])
    server.answer(path, () => Promise.reject(new Unreachable()));
  let deckSize = stood.deckSize;
  // Each throw answers with one card fewer and the old set still marked complete. The grab and two
  // taps on the deck are three throws, hence `deckSize - 3` below.
  server.answer(GoForItServer.throwCard.path, () => ({ ...stood, deckSize: --deckSize, liveCard: { cardId: 5 } }));
  const { tap, see, tappable } = await open(server);
  const before = server.change((player) => player.coins);
  await tap('sceneGo4It.object#grabBtn');
  await tap('collectBtn');
  // From now on the deck is only a deck.
  await tap('deckBtn');
  await tap('deckBtn');
  await expect.poll(async () => (await see('deckTxt')).text).toBe(String(stood.deckSize - 3));
  expect([server.change((player) => player.coins), tappable().some((name) => name.endsWith('grabBtn'))]).toEqual([before, false]);
  reported.mockRestore();
});

const assets: Go4ItAssets = { assetPrefix: 'sea', cardBackUrl: 'back', cardAssets: [{ cardId: 5, url: 'five' }] };
const told: GameState = { deckSize: 3, jokerDeckSize: 2, liveCard: { cardId: 5 }, completableSet: undefined, gameOver: false };

test('the table shows what the server tells', () => {
  // The cards come out of order and place 4 holds the null card. Sorted by position they must read
  // 10, 11, 12, 13 and an empty place.
  const cards = [3, 0, 4, 1, 2].map((cardPosition) => ({ cardPosition, cardId: cardPosition === 4 ? NULL_CARD_ID : 10 + cardPosition }));
  const set = { bundleId: 'b', completionId: 'c', completed: true, cards };
  const first = updateState(assets, { ...told, completableSet: set });
  expect(first.setCards.map((card) => card?.cardId)).toEqual([10, 11, 12, 13, undefined]);
  expect(first).toMatchObject({ liveCard: { cardId: 5, frontUrl: 'five', backUrl: 'back' }, isSetCompleted: true, isDeckEmpty: false });
  // Passing `first` as the former state lets the new one remember the previous live card, although
  // the set's fields are cleared.
  const next = updateState(assets, { ...told, deckSize: 0, liveCard: { cardId: NULL_CARD_ID } }, first);
  expect(next).toMatchObject({ bundleId: undefined, completionId: undefined, setCards: [], isSetCompleted: false, isDeckEmpty: true });
  expect([next.liveCard, next.hasLiveCard, next.liveCardPrevious]).toEqual([undefined, true, first.liveCard]);
});

// Each case compares a complete [1, 1, 1, 2, 3] with a later hand. After an exchange at place 0,
// [4, 1, 1, 2, 3] differs there only, so the player broke the set; [4, 2, 5, 2, 6] differs
// elsewhere too, so new cards were dealt.
test.each([
  { why: 'it is still there', cards: [1, 1, 1, 2, 3], isPaid: false },
  { why: 'other cards are there, which make such a set, too', cards: [2, 2, 2, 1, 3], isPaid: true },
  { why: 'it no longer counts as complete', cards: [1, 1, 1, 2, 3], completed: false, isPaid: true },
  { why: 'the player has broken it', cards: [4, 1, 1, 2, 3], completed: false, exchanged: 0, isPaid: false },
  { why: 'other cards have come after an exchange', cards: [4, 2, 5, 2, 6], completed: false, exchanged: 0, isPaid: true },
  { why: 'the table is empty', cards: [], completed: false, isPaid: true },
])('a complete set is paid: $isPaid, since $why', ({ cards, completed = true, exchanged, isPaid }) => {
  const holding = (hand: readonly number[], isComplete: boolean) => {
    const set = {
      bundleId: 'b',
      completionId: 'c',
      completed: isComplete,
      cards: hand.map((cardId, cardPosition) => ({ cardId, cardPosition })),
    };
    return updateState(assets, { ...told, completableSet: set });
  };
  expect(isSetPaid(holding([1, 1, 1, 2, 3], true), holding(cards, completed), exchanged)).toBe(isPaid);
});

test('colours of the decks are read as operators write them', () => {
  const warned = vi.spyOn(console, 'warn').mockReturnValue();
  const [first, ...others] = ['#ffe9a0', 'ffe9a0', '0xFFE9A0', 'gold', undefined].map(readColour);
  // The first colour is checked on its own, since the list would also match if nothing at all
  // could be read.
  expect([first === undefined, others]).toEqual([false, [first, first, undefined, undefined]]);
  warned.mockRestore();
});

test('each kind of card has one picture', () =>
  expect([...createCardAssetsKeys('sea', [5, 5, 7])]).toEqual([
    ['go4it_sea_5', 5],
    ['go4it_sea_7', 7],
  ]));

// The middle is 300, the step 110 and the indent 10. Neighbours lie at 300 ± 120 and the outer
// cards at 300 ± 230, not 240. An even number leaves the middle free.
test.each([
  { cards: 5, at: [70, 180, 300, 420, 530], why: 'the indent counts once' },
  { cards: 4, at: [70, 180, 420, 530], why: 'nobody lies in the middle' },
  { cards: 3, at: [180, 300, 420], why: 'three' },
  { cards: 1, at: [300], why: 'alone' },
])('$cards cards lie at $at: $why', ({ cards, at }) => expect(createTargetPositions(cards, 300, 110, 10)).toEqual(at));

test('cards stand upright in the middle of the arc, and lean outwards beside it', () => {
  const arc = { x: 300, y: 900, radius: 600 };
  // The top of the arc is at 900 - 600 = 300, and half the card's width of 100 is taken from x, as
  // the result is the top left corner.
  expect(calculatePosition(100, xPosToAngleRadian(300, arc.x, arc.radius), arc)).toEqual({ x: 250, y: 300 });
  expect(radianToDegree(xPosToAngleRadian(0, 300, 600))).toBeCloseTo(30);
  // 3000 / 600 is beyond the range of an arcsine, so the ratio has to be limited to give 90
  // degrees instead of NaN.
  expect(radianToDegree(xPosToAngleRadian(0, 3000, 600))).toBeCloseTo(90);
});

// A parrot stands for whichever card helps most: two of them with 1, 1, 3 could make three and
// two, but four alike ranks higher. A wave spoils even four alike.
test.each([
  { hand: [1, 1, 2, 3, 4], set: undefined },
  { hand: [1, 1, 1, 3, 4], set: '1' },
  { hand: [1, 1, 1, 3, 3], set: '2' },
  { hand: [1, 1, 3, 3, PARROT], set: '2' },
  { hand: [1, 1, PARROT, 3, PARROT], set: '3' },
  { hand: [1, 1, 1, 1, 1], set: '4' },
  { hand: [1, 1, 1, 1, WAVE], set: undefined },
])('$hand makes set $set', ({ hand, set }) => expect(bestSet(hand)).toBe(set));
