import { afterEach, expect, test, vi } from 'vitest';
import { GameServer, isStranger, startGame } from '../../../framework/testkit.ts';
import { clock } from '../../../runtime/clock.ts';
import { Life } from '../../../runtime/life.ts';
import { Random } from '../../../runtime/random.ts';
import { wallet } from '../../../runtime/wallet.ts';
import { calendar } from '../../../stand-in/calendar.ts';
import { switchFor } from '../../../stand-in/flags.ts';
import { grant, item } from '../../../stand-in/inventory.ts';
import { days, hours, seasonAt } from '../../../stand-in/time.ts';
import { currencyStandIn } from '../../../store/balance/stand-in.ts';
import { paymentPageStandIn } from '../../../store/pages/stand-in.ts';
import { getCoinsAmount, SkuId, skuOf } from '../../../store/rewards/api.ts';
import { SmashAhead } from './api.ts';
import parts from './index.ts';
import { rewardItem, showInitialGame, showLevelsAppearing } from './model.ts';
import { smashAhead } from './module.ts';
import { SmashAheadPickedItemId, SmashAheadServer } from './server.ts';
import drawn from './smash.scene.ts';
import { buildWall, smashAheadStandIn } from './stand-in.ts';
import { smashGames } from './state.ts';

function newServer(): GameServer {
  const server = new GameServer(smashAheadStandIn, paymentPageStandIn, currencyStandIn);
  server.change((player) => switchFor(player, { SmashAhead: true }));
  return server;
}
afterEach(() => void vi.restoreAllMocks().useRealTimers());

test('walls are smashed at random until they fall, with a new page after each stone, and pay once', async () => {
  const [server, random] = [newServer(), new Random(5)];
  const coins = () => server.change((player) => player.coins);
  for (let fallen = 0; fallen < 3;) {
    const { gameUid } = server.change((player) => buildWall(player));
    const before = coins();
    for (;;) {
      const { session } = await startGame([], server);
      const game = (await session.ask(SmashAheadServer.getGame, { gameUid })).game!;
      if (game.isEndGame) server.change((player) => grant(player, [item(SkuId.SMASH_AHEAD_GAME, { paysOgre: true })]));
      const row = game.levels[game.activeLevel];
      const pickedItemId = game.isLastLevel ? game.finalItemId : random.pick(row!.items)!.id;
      const next = game.isEndGame ? undefined : await session.ask(SmashAheadServer.play, { gameUid, pickedItemId });
      // The answer got lost, and the same stone is sent again.
      if (next) expect(await session.ask(SmashAheadServer.play, { gameUid, pickedItemId })).toEqual(next);
      session.end();
      if (!game.isLastLevel) {
        expect(coins()).toBe(before);
        continue;
      }
      expect(coins() - before).toBe(getCoinsAmount(next!.rewards));
      expect(getCoinsAmount(next!.rewards)).toBe(getCoinsAmount(game.finalRewards) + getCoinsAmount(game.rewards));
      fallen++;
      break;
    }
  }
});

test('the player smashes a stone, stops, and takes what was behind it', async () => {
  const server = newServer();
  const { gameUid } = server.change((player) => buildWall(player, false));
  const before = server.change((player) => player.coins);
  const { session, tap } = await startGame([smashAhead], server, drawn);
  const visit = session.ask(SmashAhead.openArena);
  await tap('stoneBtn', 0); // the lowest row is safe
  await tap('grabAndGoBtn');
  const won = (await server.ask(SmashAheadServer.getGame, { gameUid })).game!.rewards;
  expect(server.change((player) => player.coins)).toBe(before);
  await tap('sceneGrabAndGo@.object#quitBtn');
  await tap('sceneWinningPopup@.object#okBtn');
  await visit;
  await expect.poll(() => session.get(wallet).shown).toBe(before + getCoinsAmount(won));
  expect((await server.ask(SmashAheadServer.getState)).state!.games).toEqual([]);
});

test('whoever plays a wall that was found in a machine reads what it has brought', async () => {
  const server = newServer();
  server.change((player) => buildWall(player, false));
  const before = server.change((player) => player.coins);
  const { session, tap, leaveLobby } = await startGame([smashAhead], server, drawn);
  leaveLobby();
  await session.get(smashGames).refresh();
  for (const begin of parts.game!) void begin(session);
  await tap('sceneFound.object#okBtn');
  await tap('stoneBtn', 0);
  await tap('grabAndGoBtn');
  await tap('sceneGrabAndGo@.object#quitBtn');
  await tap('sceneWinningPopup@.object#okBtn');
  await expect.poll(() => session.get(wallet).shown).toBeGreaterThan(before);
});

test('the treasure ends a wall, whatever the server calls it', async () => {
  const server = newServer();
  const { gameUid } = server.change((player) => Object.assign(buildWall(player, false), { picked: [0, 0, 0, 0, 0, 0] }));
  const { game } = await server.ask(SmashAheadServer.getGame, { gameUid });
  server.answer('smash-ahead/games/{gameUid}', () => ({ game: { ...game, finalItemId: undefined } }));
  server.answer('smash-ahead/games/{gameUid}/play', () => ({ pickedItemId: 'chest', rewards: [skuOf(SkuId.COINS, 5)] }));
  const { session, tap } = await startGame([smashAhead], server, drawn);
  const visit = session.ask(SmashAhead.openArena);
  await tap('sceneWinningPopup@.object#okBtn');
  await visit;
  expect(server.calls.filter((path) => path.endsWith('/play'))).toHaveLength(1);
});

test('a wall goes on after a stone whose answer tells nothing of it', async () => {
  const server = newServer();
  const { gameUid } = server.change((player) => buildWall(player, false));
  const [pickedItemId, { base, path }] = ['0-0', SmashAheadServer.play];
  server.answer(path, () => {
    server.change((player) => smashAheadStandIn[`POST ${base}/${path}`]!(player, { gameUid, pickedItemId }));
    return { pickedItemId };
  });
  const { session, tap, see } = await startGame([smashAhead], server, drawn);
  session.start(() => session.ask(SmashAhead.openArena));
  await tap('stoneBtn', 0);
  await tap('grabAndGoBtn');
  expect((await see('sceneGrabAndGo@.object#quitBtn')).visible).toBe(true);
  session.end();
});

// Only a message tells of a gift; a payment is told by the store, too.
test.skipIf(isStranger('silent'))('an ogre who is paid late goes by himself, and lets the ram run on', async () => {
  vi.spyOn(clock, 'now').mockReturnValue(clock.now()); // nothing else changes, not even the time that is left
  const server = newServer();
  const { gameUid } = server.change((player) => Object.assign(buildWall(player, false), { picked: [0, 0], ogre: 'waits' }));
  const { session, tap, tappable } = await startGame([smashAhead], server, drawn);
  session.start(() => session.ask(SmashAhead.openArena));
  await expect.poll(tappable).toContain('SmashAhead/Popups/sceneVillain@.object#keepBtn');
  server.change((player) => grant(player, [item(SkuId.SMASH_AHEAD_GAME, { paysOgre: true })]));
  await tap('playBtn');
  const smashed = async () =>
    (await server.ask(SmashAheadServer.getGame, { gameUid })).game!.levels[2]!.items.some(({ isPicked }) => isPicked);
  await expect.poll(smashed).toBe(true);
  session.end();
});

test('nobody closes the wall between the last word and its prize', async () => {
  const server = newServer();
  server.change((player) => Object.assign(buildWall(player, false), { picked: [0] }));
  const { session, see, tap, settle, tappable } = await startGame([smashAhead], server, drawn);
  session.start(() => session.ask(SmashAhead.openArena));
  await tap('sceneRecovery.object#okBtn');
  let pay!: (answer: object) => void;
  server.answer('smash-ahead/games/{gameUid}/play', () => new Promise((done) => (pay = done)));
  await tap('grabAndGoBtn');
  await tap('sceneGrabAndGo@.object#quitBtn');
  await settle();
  expect(tappable().filter((name) => name.endsWith('#closeBtn'))).toEqual([]);
  pay({ pickedItemId: SmashAheadPickedItemId.GRAB_AND_GO, rewards: [skuOf(SkuId.COINS, 5)] });
  await see('sceneWinningPopup@.object#okBtn');
  session.end();
});

test('before the ogre only what was won up to the last star is safe', async () => {
  const server = newServer();
  const { gameUid } = server.change((player) => Object.assign(buildWall(player, false), { picked: [0, 0], ogre: 'waits' }));
  const { game } = await server.ask(SmashAheadServer.getGame, { gameUid });
  const [first] = game!.levels[0]!.items;
  expect(game!.rewards).toEqual(first!.rewards);
  const paid = await server.ask(SmashAheadServer.play, { gameUid, pickedItemId: SmashAheadPickedItemId.GRAB_AND_GO });
  expect(paid.rewards).toEqual(first!.rewards);
});

test('what a wall has brought when its season ends is paid once, whether or not the player still stops', async () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  const { startsAt, endsAt } = seasonAt(calendar.get('SmashAhead')!.runs!);
  vi.setSystemTime(startsAt + hours(1));
  const server = new GameServer(smashAheadStandIn);
  const coins = () => server.change((player) => player.coins);
  const { gameUid } = server.change((player) => {
    player.level = 50;
    return Object.assign(buildWall(player, false), { picked: [0] });
  });
  const won = getCoinsAmount((await server.ask(SmashAheadServer.getGame, { gameUid })).game!.rewards);
  const before = coins();
  vi.setSystemTime(endsAt + 1000);
  await server.ask(SmashAheadServer.getGame, { gameUid });
  expect(coins()).toBe(before + won);
  const { rewards } = await server.ask(SmashAheadServer.play, { gameUid, pickedItemId: SmashAheadPickedItemId.GRAB_AND_GO });
  expect([getCoinsAmount(rewards), coins()]).toEqual([won, before + won]);
});

test('a wall that the player has not begun by the end of its season waits for them in the next one, once', async () => {
  const server = new GameServer(smashAheadStandIn);
  server.change((player) => (player.level = 50));
  const walls = async () => (await server.ask(SmashAheadServer.getState)).state?.games.map(({ gameUid }) => gameUid);
  const begins = async () => {
    while (!(await walls())) server.skip(days(1));
    return walls();
  };
  const ends = async () => {
    while (await walls()) server.skip(days(1));
  };
  await begins();
  const { gameUid } = server.change((player) => buildWall(player));
  await ends();
  const inNext = await begins();
  await server.ask(SmashAheadServer.play, { gameUid, pickedItemId: '0-0' });
  await ends();
  expect([inNext, await begins()]).toEqual([[gameUid], []]);
});

test('rows appear 200 ms apart, whatever they hold, and their stones every 50 ms', async () => {
  vi.useFakeTimers();
  const life = new Life();
  const levels = [6, 1, 1].map((count) => Array.from({ length: count }, () => ({ visible: false })));
  let isDone = false;
  void showLevelsAppearing(life, levels).then(() => (isDone = true));
  const shown = async (ms: number) => {
    await vi.advanceTimersByTimeAsync(ms);
    return [levels.map((items) => items.filter(({ visible }) => visible).length).join(' '), isDone];
  };
  expect(await shown(249)).toEqual(['5 1 0', false]);
  expect(await shown(1)).toEqual(['6 1 0', false]);
  expect(await shown(349)).toEqual(['6 1 1', false]);
  expect(await shown(1)).toEqual(['6 1 1', true]);
  life.end();
});

test.each([
  { game: { isLastLevel: true, isEndGame: true, hasPurchase: true }, shows: 'falls steps treasure' },
  { game: { isLastLevel: false, isEndGame: true, hasPurchase: true }, shows: 'comes steps recovery ogre' },
  { game: { isLastLevel: false, isEndGame: false, hasPurchase: true }, shows: 'comes steps paid preview' },
  { game: { isLastLevel: false, isEndGame: false, hasPurchase: false }, shows: 'comes steps preview' },
])('a game opens with: $shows', async ({ game, shows }) => {
  const told: string[] = [];
  const tell = (what: string) => async () => void told.push(what);
  await showInitialGame(game, {
    finalTransition: tell('falls'),
    wallTransition: tell('comes'),
    addSteps: tell('steps'),
    finalReward: tell('treasure'),
    recovery: tell('recovery'),
    villain: tell('ogre'),
    purchase: tell('paid'),
    preview: tell('preview'),
  });
  expect(told.join(' ')).toBe(shows);
});

test('a reward without an amount is not counted', () => {
  expect(rewardItem(skuOf(SkuId.PIPVAULT, { durationSec: 60 }), true)).toMatchObject({
    amount: 0,
    isCountable: false,
    isMultipliable: false,
  });
  expect(rewardItem(skuOf(SkuId.COINS, 5), false)).toMatchObject({ amount: 5, isCountable: true, isMultipliable: true });
});
