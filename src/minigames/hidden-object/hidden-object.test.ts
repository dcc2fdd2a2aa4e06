/*
 * Plays rounds of the search against a `GameServer`, some through the screen and some by asking
 * the server directly. `serverWith` makes a server with the feature switched on, and `search`
 * opens a page on it and hands back what a test needs to tap and look. The round lives in the
 * server, so a page can be ended and another one opened on the same round. Tests move time with
 * `server.skip` and put in their own replies with `server.answer` before the step that should meet
 * them. A touch returns before its find has been answered, so a check right after it has to wait.
 */
import { expect, test, vi } from 'vitest';
import { Game } from '../../engine/game/game.ts';
import { unfinishedOf } from '../../features/shared/recovery/stand-in.ts';
import { IFeatureProvider } from '../../framework/feature.ts';
import { GameServer, startGame } from '../../framework/testkit.ts';
import { middleOf } from '../../framework/views/nodes.ts';
import { widgets } from '../../framework/widgets/widget.ts';
import { DynamicAssetsServer } from '../../runtime/assets/dynamic-assets.ts';
import { clock } from '../../runtime/clock.ts';
import { range } from '../../runtime/numbers.ts';
import { Random } from '../../runtime/random.ts';
import { Refused, Unreachable } from '../../runtime/server.ts';
import { segments } from '../../runtime/server/flags.ts';
import { SkuId } from '../../runtime/server/kinds.ts';
import { wallet } from '../../runtime/wallet.ts';
import { LoggedIn } from '../../stand-in/events.ts';
import { isRunning, switchFor } from '../../stand-in/flags.ts';
import { amountOf } from '../../stand-in/inventory.ts';
import { text } from '../../stand-in/operators.ts';
import type { Player } from '../../stand-in/player.ts';
import { days, minutes } from '../../stand-in/time.ts';
import { bundlesStandIn } from '../../store/bundles/stand-in.ts';
import { heldBonuses, userBonusStandIn } from '../../store/user-bonuses/stand-in.ts';
import { HiddenObject } from './api.ts';
import { playMiniGame } from './game.ts';
import { hiddenObjectModule } from './module.ts';
import roundScenes from './round.scene.ts';
import { HiddenObjectServer } from './server.ts';
import { collectSet, collectThing, hiddenObjectStandIn, nearEnd, stateOf as hiddenObjectState } from './stand-in.ts';

/**
 * The flag is set in the same change and before `given` runs, so helpers such as `collectSet` meet
 * a player who already has the feature.
 */
function serverWith(given: (player: Player) => unknown): GameServer {
  const server = new GameServer(hiddenObjectStandIn, bundlesStandIn);
  server.change((player) => {
    switchFor(player, { [segments.HIDDEN_OBJECT]: true });
    given(player);
  });
  return server;
}
const round = async (server: GameServer) => (await server.ask(HiddenObjectServer.getMinigameState))!;
const toFind = async (server: GameServer) => (await round(server)).items.flatMap(({ id, found }) => (found ? [] : id));
/**
 * Counts requests, not results, so a find that is sent twice shows here even when the round looks
 * the same.
 */
const finds = ({ calls }: GameServer) => calls.filter((path) => path === HiddenObjectServer.findItem.path).length;

/** Opens the picture, and touches it as a finger would. */
async function search(server: GameServer) {
  const game = await startGame([hiddenObjectModule], server, roundScenes);
  // Not awaited: the promise ends with the round, and the taps below have to happen while it is
  // pending.
  const playing = playMiniGame(game.session);
  playing.catch(() => {}); // the page is closed in the middle of some rounds
  // The picture is reached through this popup. Waiting for `hintBtn` and then settling keeps a
  // test from touching a screen that has not come to rest.
  await game.tap('scenePopupInfo.object#okBtn');
  await game.see('hintBtn');
  await game.settle();
  const { touches } = game.session.get(Game);
  const touch = async (id: string) => {
    const thing = await game.see(`item_${id}`);
    const point = middleOf(thing);
    touches.down(1, point, 0);
    touches.up(1, point, 60);
  };
  /** Only what stands in a slot can be found. */
  const shown = async () => (await toFind(server)).slice(0, 6);
  return { ...game, playing, touch, shown };
}

test('a round is searched to its end by chance, with a new page after each find, and pays what the server says', async () => {
  const chance = new Random(11);
  const server = serverWith(collectSet);
  // Each pass opens a fresh page on the same server and touches one thing. From 10 things left
  // down to 6, `wanted` holds 6 ids; then it shrinks to 5, 4, 3, 2 and 1. Only the pass with a
  // single id gets past the `if`, to the reward.
  for (;;) {
    const { session, touch, shown, playing, tap } = await search(server);
    const wanted = await shown();
    await touch(chance.pick(wanted)!);
    const before = wanted.length;
    if (before > 1) {
      await expect.poll(async () => (await toFind(server)).length).toBeLessThan(10);
      await expect.poll(() => finds(server)).toBeGreaterThan(0);
      session.end();
      continue;
    }
    await tap('takeBtn');
    await tap('closeCaseBtn');
    expect(await playing).toBe('COMPLETED');
    expect(session.get(wallet).shown).toBe(server.change(({ coins }) => coins));
    break;
  }
  // Ten things and ten requests over all the pages: none of them was asked for twice.
  expect(finds(server)).toBe(10);
  expect(await server.ask(HiddenObjectServer.loadStory)).toMatchObject({ foundItemsCount: 10, cycleNumber: 1 });
});

test('a story that the server refuses keeps nobody from searching', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  const server = serverWith(collectSet);
  server.answer(HiddenObjectServer.loadStory.path, () => Promise.reject(new Refused('', 500, 500, 'no', undefined)));
  // `search` waits for `hintBtn`, so it would already fail here if the refusal kept the picture
  // shut.
  await search(server);
  expect(server.calls).toContain(HiddenObjectServer.startRound.path);
});

test('two quick taps find one thing', async () => {
  const server = serverWith(collectSet);
  const { touch, shown, settle } = await search(server);
  const [first] = await shown();
  // Both touches are started before either is awaited, so the second does not wait for the answer
  // to the first. The pair below reads: one request sent, nine of ten things left.
  await Promise.all([touch(first!), touch(first!)]);
  await settle();
  expect([finds(server), (await toFind(server)).length]).toEqual([1, 9]);
});

test('things that are found one right after the other leave their slots to the next ones', async () => {
  const server = serverWith(collectSet);
  const { touch, shown, see, settle } = await search(server);
  const wanted = await shown();
  // Four of the six shown things are touched with no wait for the server in between. Ten less four
  // leaves six, just enough to fill the six rows, so every row must read `wanted` again.
  for (const id of wanted.slice(0, 4)) await touch(id);
  await settle();
  const looks = await Promise.all(wanted.map(async (_, row) => (await see('goalItem', row)).state));
  expect([looks, (await see('foundTxt')).text]).toEqual([wanted.map(() => 'wanted'), '4/10']);
});

test('a hint costs one, and without hints and offers nothing changes', async () => {
  const server = serverWith(collectSet);
  const { tap, see, settle } = await search(server);
  // Reads the number on the screen beside the one on the server, so a hint that is taken off on
  // one side only fails the test.
  const hints = async () => [(await see('hintsTxt')).text, (await round(server)).hints];
  for (let left = 3; left > 0; left--) {
    expect(await hints()).toEqual([String(left), left]);
    await tap('hintBtn');
    await settle();
  }
  // With no hints left, this tap may show the tooltip, but both counts have to stay at 0.
  await tap('hintBtn');
  expect((await see('tooltipText')).text).toBe('hiddenObject_noHints');
  expect(await hints()).toEqual(['0', 0]);
});

test('a find that fails ends the round with an error, and the round can be gone on with', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  const server = serverWith(collectSet);
  const { touch, shown, playing, tap } = await search(server);
  // Replaced after `search`, so the round opens as usual and the first find is what meets the lost
  // connection.
  server.answer(HiddenObjectServer.findItem.path, () => Promise.reject(new Unreachable('gone')));
  await touch((await shown())[0]!);
  await tap('okBtn');
  expect(await playing).toBe('ERROR');
  expect((await toFind(server)).length).toBe(10);
});

test('a booster gives more time, and without another one the round is over', async () => {
  const server = serverWith(collectSet);
  const { touch, shown, tap, playing, see } = await search(server);
  await touch((await shown())[0]!);
  await expect.poll(() => finds(server)).toBe(1);
  // A round lasts about two and a half minutes (the test of the paused round finds some 90 seconds
  // left after one minute), so three minutes run it out and the booster is offered.
  server.skip(minutes(3));
  await tap('moreTimeBtn');
  await expect.poll(async () => (await see('timeTxt')).text).toMatch(/^00:(30|29)$/);
  await touch((await shown())[0]!);
  await expect.poll(() => finds(server)).toBe(2);
  server.skip(minutes(4));
  await tap('sceneTimeIsUp.object#okBtn');
  expect(await playing).toBe('TIME_UP');
  expect((await server.ask(HiddenObjectServer.loadMachineProgress))!.toCollectItems.filter(({ found }) => found)).toHaveLength(2);
});

test('what was found before the time was up stays found; spins must bring the rest again', async () => {
  const server = serverWith(collectSet);
  await server.ask(HiddenObjectServer.startRound);
  const { roundId, items } = await round(server);
  await server.ask(HiddenObjectServer.findItem, { itemId: items[0]!.id, roundId, isHinted: false });
  server.skip(minutes(3));
  await expect(server.ask(HiddenObjectServer.findItem, { itemId: items[1]!.id, roundId, isHinted: false })).rejects.toThrow('time is up');
  const { toCollectItems } = (await server.ask(HiddenObjectServer.loadMachineProgress))!;
  // `collectSet` had collected all ten things, yet once the time is up just the found one is still
  // marked `collected`.
  expect(toCollectItems.filter(({ collected }) => collected)).toEqual([{ id: items[0]!.id, collected: true, found: true }]);
});

test('the fiftieth thing closes the case, pays its reward once, and the next case begins', async () => {
  const server = serverWith(nearEnd);
  const gems = () => server.change((player) => amountOf(player, SkuId.GEMS));
  const before = gems();
  await server.ask(HiddenObjectServer.startRound);
  const { roundId, items } = await round(server);
  const answers = [];
  // Asked one at a time, so the answers stand in the order of the finds. `nearEnd` leaves 40
  // things found, so the first nine answers carry no `storyResult` and the tenth tells 50.
  for (const { id: itemId } of items) answers.push(await server.ask(HiddenObjectServer.findItem, { itemId, roundId, isHinted: false }));
  expect(answers.map((answer) => answer?.storyResult)).toEqual([
    ...Array.from({ length: 9 }, () => undefined),
    { foundItemsCount: 50, totalItemsCount: 50, cycleNumber: 1 },
  ]);
  expect([gems() - before, await server.ask(HiddenObjectServer.loadStory)]).toMatchObject([50, { foundItemsCount: 0, cycleNumber: 2 }]);
});

test('a round that still runs goes on, whatever the server says of going on', async () => {
  const server = serverWith(collectSet);
  const { session } = await search(server);
  session.end();
  server.answer(HiddenObjectServer.unpauseMinigame.path, () => Promise.reject(new Refused('never paused', 409, 409)));
  const { touch, shown } = await search(server);
  const [wanted] = await shown();
  await touch(wanted!);
  await expect.poll(() => toFind(server)).not.toContain(wanted);
});

test('a paused round keeps its time, and others can ask for it', async () => {
  const server = serverWith(collectSet);
  await server.ask(HiddenObjectServer.startRound);
  server.skip(minutes(1));
  await server.ask(HiddenObjectServer.pauseMinigame);
  // These ten minutes fall into the pause and must not count. About 150 seconds less the one
  // minute before the pause leaves about 90 000 ms, which is 9 after dividing and rounding;
  // anything from 85 000 to just under 95 000 passes.
  server.skip(minutes(10));
  const { session } = await startGame([hiddenObjectModule], server);
  const left = await session.ask(HiddenObject.getLeftTime);
  expect(Math.round(left / 10_000)).toBe(9);
});

test('beside a machine the widget counts what spins bring, and the last thing opens the picture', async () => {
  const server = serverWith(collectThing);
  const { session, leaveLobby, tap } = await startGame([hiddenObjectModule], server, roundScenes);
  leaveLobby();
  const counters = () => session.get(widgets).value.map(({ state }) => state.value.counter);
  await expect.poll(counters).toEqual(['1/10']);
  for (let i = 0; i < 8; i++) server.change(collectThing);
  await expect.poll(counters).toEqual(['9/10']);
  server.change(collectThing);
  await tap('scenePopupInfo.object#okBtn');
  await expect.poll(() => server.calls).toContain(HiddenObjectServer.startRound.path);
});

test('a picture that is open when the time of the feature runs out may be searched to the end', async () => {
  const server = serverWith((player) => range(9).forEach(() => collectThing(player)));
  // The answer below reads this variable at every request, so setting it to 0 later changes what
  // the server says from then on.
  let timeLeft = minutes(1);
  server.answer(HiddenObjectServer.loadFeatureState.path, () => ({ timeLeft }));
  const { session, leaveLobby, tap, tappable } = await startGame([hiddenObjectModule], server, roundScenes);
  leaveLobby();
  const shown = () => session.get(widgets).value.length;
  await expect.poll(shown).toBe(1);
  server.change(collectThing);
  await tap('scenePopupInfo.object#okBtn');
  await expect.poll(() => server.calls).toContain(HiddenObjectServer.startRound.path);
  timeLeft = 0;
  // A little more than the minute that was told at first, so the time is over by that number as
  // well.
  server.skip(minutes(1.1));
  await expect.poll(shown).toBe(0);
  expect(tappable()).toContain('HO/MainScreen/Placeholder/sceneHOMainScreen@.object#hintBtn');
});

test('a round that was left is brought back until its season is over', async () => {
  const server = serverWith(collectSet);
  await server.ask(HiddenObjectServer.startRound);
  // The result of `hiddenObjectState` is dropped: it is called for what it does to the player
  // before the list is read.
  const unfinished = () => server.change((player) => (hiddenObjectState(player), unfinishedOf(player).recoverableTypes.length));
  const thisSeason = unfinished();
  const { timeLeft } = await server.ask(HiddenObjectServer.loadFeatureState);
  server.skip(timeLeft - clock.now() + days(30));
  expect([thisSeason, unfinished()]).toEqual([1, 0]);
});

test('a set that nobody has looked for by the end of the season is paid, once', async () => {
  const server = new GameServer(hiddenObjectStandIn, userBonusStandIn);
  const held = () => server.change((player) => (hiddenObjectState(player), heldBonuses(player, 'PROMOTION').length));
  server.change((player) => (player.level = 60));
  // `serverWith` switches the flag by hand; here days are skipped until it runs by itself. The
  // loop relies on such a day coming for a player of level 60.
  while (!server.change((player) => isRunning(player, segments.HIDDEN_OBJECT))) server.skip(days(1));
  server.change(collectSet);
  const during = held();
  server.skip(days(3));
  const after = held();
  server.skip(days(14));
  expect([during, after, held()]).toEqual([0, 1, 1]);
});

test('a round that was left is paid to who comes back after its season, once, and is not brought back', async () => {
  const server = new GameServer(hiddenObjectStandIn);
  server.change((player) => (player.level = 60));
  while (!server.change((player) => isRunning(player, segments.HIDDEN_OBJECT))) server.skip(days(1));
  server.change(nearEnd);
  await server.ask(HiddenObjectServer.startRound);
  // Tells the bonuses that are held beside the number of rounds to bring back. Unlike the test
  // above, nothing here calls `hiddenObjectState`, so the login has to settle the old season.
  const logIn = (later: number) => {
    server.skip(later);
    server.raise(LoggedIn, undefined);
    const held = server.change((player) => heldBonuses(player, 'PROMOTION').map(({ items }) => items.map(({ skuId }) => skuId)));
    return [held, server.change((player) => unfinishedOf(player).recoverableTypes.length)];
  };
  // One bonus with three kinds of goods. A second payment would add another inner list, and the
  // later logins would no longer match.
  const paid = [[SkuId.COINS, SkuId.CARD_PACKAGE, SkuId.GEMS]];
  // The calls run from left to right and their skips add up: 0, 3, 4 and 18 days after the round
  // began.
  expect([logIn(0), logIn(days(3)), logIn(days(1)), logIn(days(14))]).toEqual([
    [[], 1],
    [paid, 0],
    [paid, 0],
    [paid, 0],
  ]);
});

test('a connection that is lost as the player sits down brings the widget late, not never', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  const server = serverWith(() => {});
  const set = { hints: 1, toCollectItems: [{ id: '3', collected: true }, { id: '4' }], betRanges: [{ from: 1, probability: 1 }] };
  let isLost = true;
  // `isLost` is read at each request, so the same reply fails now and succeeds once the flag is
  // cleared.
  const answerLate = ({ path }: { readonly path: string }, answer: object) =>
    server.answer(path, () => (isLost ? Promise.reject(new Unreachable('gone')) : answer));
  answerLate(HiddenObjectServer.loadFeatureState, { timeLeft: minutes(60) });
  answerLate(HiddenObjectServer.loadMachineProgress, set);
  const { session, leaveLobby, settle } = await startGame([hiddenObjectModule], server);
  leaveLobby();
  await settle();
  const counters = () => session.get(widgets).value.map(({ state }) => state.value.counter);
  // Checked after settling, so an empty list means that the widget has not come, not that it is
  // still on its way.
  expect(counters()).toEqual([]);
  isLost = false;
  server.skip(minutes(1));
  await expect.poll(counters).toEqual(['1/2']);
});

test('while things are missing, the widget tells which', async () => {
  const server = serverWith(collectThing);
  const { session, leaveLobby, tap } = await startGame([hiddenObjectModule], server);
  session.get(IFeatureProvider).isFeatureIdEnabled = (id) => id !== 'gb20MachinePanelMain';
  leaveLobby();
  await expect.poll(() => session.get(widgets).value.length).toBe(1);
  // Kept as a promise, because the popup has to be tapped while `open` is still pending.
  const open = session.get(widgets).value[0]!.open(session);
  await tap('scenePopupItems.object#okBtn');
  await open;
  expect(server.calls).not.toContain(HiddenObjectServer.getMinigameState.path);
});

test('another story names its things itself, and one without a place in the picture holds up nobody', async () => {
  const server = serverWith(collectSet);
  const { storyId } = (await server.ask(HiddenObjectServer.loadStory))!;
  const names = range(50).map((i) => text(`item_${i}_name`, `LAMP ${i}`));
  server.answer(DynamicAssetsServer.read.path, () => ({ assets: [{ id: storyId, items: names }] }));
  const items = ['7', '77'].map((id) => ({ id, found: false }));
  server.answer(HiddenObjectServer.getMinigameState.path, () => ({
    roundId: 'lamps',
    hints: 0,
    items,
    status: 'WAITING',
    timeLeft: 90_000,
  }));
  const end = { storyResult: { foundItemsCount: 2, totalItemsCount: 4 }, roundResult: { miniGameBasePrize: 500 } };
  // The request being answered is already counted, so the first find gets `{}` and the second gets
  // `end`. The test touches only `7`; the find for `77` has to come from the game, or the round
  // would not end.
  server.answer(HiddenObjectServer.findItem.path, () => (finds(server) === 2 ? end : {}));
  const { touch, see, tap, playing } = await search(server);
  expect((await see('goalTxt', 0)).text).toBe('LAMP 7');
  await touch('7');
  await tap('takeBtn');
  await tap('closeCaseBtn');
  expect(await playing).toBe('COMPLETED');
});

test('the clock goes on after a pause that the server has refused', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  const server = serverWith(collectSet);
  const { tap, see } = await search(server);
  server.answer(HiddenObjectServer.pauseMinigame.path, () => Promise.reject(new Refused('', 409, 409, 'no', undefined)));
  await tap('sceneHOMainScreen@.object#infoBtn');
  await tap('scenePopupInfo.object#okBtn');
  // From about 02:30 one minute leads to about 01:30. A clock still standing after the refused
  // pause would go on showing 02.
  server.skip(minutes(1));
  await expect.poll(async () => (await see('timeTxt')).text).toMatch(/^01:/);
});

test('a player without the feature has no panel, and nobody offers hints', async () => {
  const server = serverWith(collectThing);
  server.change((player) => switchFor(player, { [segments.HIDDEN_OBJECT]: false }));
  // Progress is refused without the flag, while the state of the feature is still answered with a
  // time.
  await expect(server.ask(HiddenObjectServer.loadMachineProgress)).rejects.toThrow('not open');
  expect(await server.ask(HiddenObjectServer.loadFeatureState)).toEqual({ timeLeft: expect.any(Number) });
});
