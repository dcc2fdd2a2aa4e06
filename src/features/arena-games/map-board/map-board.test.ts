import { expect, test, vi } from 'vitest';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { build, holder, sceneView, states } from '../../../framework/views/view.ts';
import { wallet } from '../../../runtime/wallet.ts';
import { switchFor } from '../../../stand-in/flags.ts';
import { operatorsStandIn } from '../../../stand-in/operators.ts';
import { buy } from '../../../store/api.ts';
import { currencyStandIn } from '../../../store/balance/stand-in.ts';
import { paymentPageStandIn } from '../../../store/pages/stand-in.ts';
import { skuOf } from '../../../store/rewards/api.ts';
import { buysFrom } from '../../../store/testkit.ts';
import { lifecycleStandIn } from '../../shared/feature-lifecycle/stand-in.ts';
import { arenaGamesStandIn } from '../kit/stand-in.ts';
import { playsToReward } from '../kit/testkit.ts';
import { MapCraze } from './api.ts';
import scenes from './arena.scene.ts';
import { playMachine } from './machine.ts';
import { desertMap } from './map.ts';
import { arrowsOf, createTutorialInitGameModel, energyBoosterTokenAmount, tutorialPath, tutorialWays } from './model.ts';
import { mapBoard } from './module.ts';
import { mapCraze } from './server.ts';
import { mapRules, mapStandIn } from './stand-in.ts';

vi.mock('../../../store/api.ts', async (original) => ({ ...(await original<object>()), buy: vi.fn<typeof buy>() }));

test('the camel reaches every oasis, and each pays what the map has shown', async () => {
  const server = new GameServer(arenaGamesStandIn);
  server.change((player) => switchFor(player, { MapCraze: true }));
  for (let trail = 0; trail < 3; trail++) {
    let promised = 0;
    const { boardCompletionRewards, boardCycleCompletionRewards } = await playsToReward(server, {
      game: mapCraze,
      give: (player) => mapRules.giveTokens(player, 60),
      move({ board, ...game }, random) {
        promised = board.reward;
        return [energyBoosterTokenAmount(game) > 0 && random.chance(0.5) ? 'Energy' : 'TOKEN'];
      },
      price: ([how]) => (how === 'TOKEN' ? 1 : 0),
      sees: ({ board: { tiles, pawnTileIndex, markedTiles }, cycle }) => [cycle.currentBoard, tiles, pawnTileIndex, markedTiles],
      isPaid: ({ boardCompleted }) => boardCompleted,
    });
    expect(boardCompletionRewards).toMatchObject([skuOf('1', promised)]);
    expect(boardCycleCompletionRewards.length > 0).toBe(trail === 2);
  }
});

test('the last carrot leads to the oasis, and the player sees all that it brings', async () => {
  for (const level of ['warn', 'error'] as const) vi.spyOn(console, level).mockReturnValue(); // there are no pictures
  const server = new GameServer(arenaGamesStandIn, mapStandIn, lifecycleStandIn, currencyStandIn, operatorsStandIn);
  server.change((player) => {
    switchFor(player, { MapCraze: true });
    Object.assign(mapRules.stateOf(player), { path: [12], hidden: [] });
  });
  const { session, tap } = await startGame([mapBoard], server, scenes);
  const visit = session.ask(MapCraze.open);
  let isThere = false;
  while (!isThere) {
    await tap('sceneMapCrazeArena@.object#playBtn');
    await expect.poll(() => session.get(mapCraze.board).isKnown).toBe(true);
    isThere = session.get(mapCraze.board).value.cycle.currentBoard === 2;
    if (!isThere) server.change((player) => mapRules.giveTokens(player, 1));
  }
  await tap('sceneBoardWin.object#collectBtn');
  await tap('sceneExtraWin.object#collectBtn');
  await tap('sceneMapCrazeArena@.object#closeBtn');
  await visit;
  await expect.poll(() => session.get(wallet).shown).toBe(server.change(({ coins }) => coins));
});

test('who has found water on another device meanwhile gets to drink it, and buys none', async () => {
  for (const level of ['warn', 'error'] as const) vi.spyOn(console, level).mockReturnValue(); // there are no pictures
  const server = new GameServer(arenaGamesStandIn, mapStandIn, lifecycleStandIn, currencyStandIn, operatorsStandIn, paymentPageStandIn);
  vi.mocked(buy).mockImplementation(buysFrom(server));
  const hold = (energy: number) => server.change((player) => void Object.assign(mapRules.stateOf(player), { energy }));
  server.change((player) => switchFor(player, { MapCraze: true }));
  hold(0);
  const { session, tap, see, settle } = await startGame([mapBoard], server, scenes);
  session.start(() => session.ask(MapCraze.open));
  const offer = async () => (await see('energyOffer')).state;
  await expect.poll(offer).toBe('sold');
  hold(1);
  await tap('buyBtn');
  await expect.poll(offer).toBe('held');
  await settle();
  expect(server.change((player) => mapRules.stateOf(player).energy)).toBe(1);
  session.end();
});

async function buildArena() {
  for (const level of ['info', 'warn', 'error'] as const) vi.spyOn(console, level).mockReturnValue(); // there are no pictures
  const { session } = await startGame([], new GameServer(), scenes);
  const parts = { reels: states('changeReel'), steps: states('rewardReel'), tiles: holder('tiles'), pawn: holder('pawn') };
  const view = await build(session, sceneView('MapCraze/Arena/sceneMapCrazeArena@.object', parts));
  const machine = playMachine(session, view.reels as never, view.steps as never);
  return { session, view, machine, open: () => view.reels.children.filter(({ visible }) => visible).length };
}

test.each([
  [1, 1],
  [2, 3],
  [3, 3],
  [5, 5],
  [6, 4],
])('for a way of %i tiles the machine opens %i reels', async (count, reels) => {
  const { machine, open } = await buildArena();
  await machine.expandDirectionReelsTo(count);
  expect(open()).toBe(reels);
  await machine.collapseDirectionReelsFrom(count);
  expect(open()).toBe(1);
});

test('the machine shows no more arrows than the way has steps', async () => {
  const { machine, open, view } = await buildArena();
  const arrows = () => view.reels.children.filter((reel) => reel.find('arrow')?.visible).length;
  await machine.stop([0, 90, 0]);
  await machine.stop([0, 90]);
  expect([open(), arrows()]).toEqual([3, 2]);
  await machine.collapseDirectionReelsFrom(2);
  await machine.stop([]); // only the reward reel has brought something
  expect([open(), arrows()]).toEqual([1, 2]);
});

test('new tiles fill the map from the first moment on', async () => {
  const { session, view } = await buildArena();
  const map = await desertMap(session, view.tiles, view.pawn);
  const { board } = createTutorialInitGameModel('oasis', 500, tutorialPath);
  await map.show(board);
  const { scaleX: first, width } = map.nodeOf(0);
  expect(first * width).toBeCloseTo(map.nodeOf(1).x - map.nodeOf(0).x);
});

test('arrows point where the pawn goes', () => expect(arrowsOf(10, 32, [33, 23, 22, 32])).toEqual([0, -90, 180, 90]));

test('the tutorial begins on its path and ends at a final tile', () => {
  const { board } = createTutorialInitGameModel('oasis', 500, tutorialPath);
  expect([board.pawnTileIndex, board.tiles[30], board.tiles[39], board.tiles[40]]).toEqual([32, 'path', 'final', 'empty']);
  expect(board.tiles[tutorialWays.flat().at(-1)!]).toBe('final');
  expect(arrowsOf(board.columns, board.pawnTileIndex, tutorialWays.flat()).every((angle) => angle % 90 === 0)).toBe(true);
});
