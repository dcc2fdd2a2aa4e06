import { expect, test, vi } from 'vitest';
import { SceneNode } from '../../../engine/nodes/node.ts';
import { middleIn } from '../../../framework/motion/motion.ts';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { skipTutorial } from '../../../framework/tutorial/progress.ts';
import { range } from '../../../runtime/numbers.ts';
import { Unreachable } from '../../../runtime/server.ts';
import { wallet } from '../../../runtime/wallet.ts';
import { switchFor } from '../../../stand-in/flags.ts';
import type { Player } from '../../../stand-in/player.ts';
import { refuse } from '../../../stand-in/refusal.ts';
import { days } from '../../../stand-in/time.ts';
import { currencyStandIn } from '../../../store/balance/stand-in.ts';
import { paymentPageStandIn } from '../../../store/pages/stand-in.ts';
import { SkuId, skuOf } from '../../../store/rewards/api.ts';
import { LifecycleServer } from '../../shared/feature-lifecycle/server.ts';
import { lifecycleStandIn } from '../../shared/feature-lifecycle/stand-in.ts';
import { FeatureGameServer } from '../kit/server.ts';
import { arenaGamesStandIn } from '../kit/stand-in.ts';
import { playsToReward } from '../kit/testkit.ts';
import { Tumblefold } from './api.ts';
import scenes from './arena.scene.ts';
import { tutorialType } from './arena.ts';
import { showFleet } from './fleet.ts';
import { horizontalFleet, multiplierIn, raisedBy } from './model.ts';
import { battleship } from './module.ts';
import { fleetInfo, type Ship, shootAt, tumblefold } from './server.ts';
import { smallArena } from './small-arena.ts';
import { battleshipRules, battleshipStandIn } from './stand-in.ts';

function newServer(given: (player: Player) => void = () => {}): GameServer {
  const server = new GameServer(arenaGamesStandIn, battleshipStandIn, lifecycleStandIn, paymentPageStandIn, currencyStandIn);
  server.change((player) => {
    switchFor(player, { Tumblefold: true });
    given(player);
  });
  return server;
}

test('random stones find all boats, and each pond pays what it has shown', async () => {
  const server = newServer();
  for (let pond = 0; pond < 3; pond++) {
    let promised = 0;
    const { boardCompletionRewards, boardCycleCompletionRewards } = await playsToReward(server, {
      game: tumblefold,
      give: (player) => battleshipRules.giveTokens(player, 60),
      move: ({ board }, random) => {
        promised = board.reward;
        const leaves = range(board.columns * board.rows).filter((cell) => !board.cells.some(({ index }) => index === cell));
        return shootAt(random.pick(leaves)!, 'TOKEN');
      },
      sees: ({ board, cycle }) => [
        cycle.currentBoard,
        board.reward,
        [...board.cells].map(({ index, state }) => `${index} ${state}`).sort(),
      ],
      isPaid: ({ boardCompleted }) => boardCompleted,
    });
    expect(boardCompletionRewards[0]).toMatchObject(skuOf(SkuId.COINS, promised));
    expect(boardCycleCompletionRewards.length > 0).toBe(pond === 2);
  }
});

async function openPond(server: GameServer) {
  for (const level of ['warn', 'error'] as const) vi.spyOn(console, level).mockReturnValue(); // there are no pictures
  const player = await startGame([battleship], server, scenes);
  await skipTutorial(player.session, tutorialType, 'Local');
  await player.tap('closeBtn'); // the welcome
  return { ...player, visit: player.session.ask(Tumblefold.openArena) };
}
/** Only one part of the last boat is missing. */
const almostWon = (player: Player) =>
  Object.assign(battleshipRules.stateOf(player), { ships: [[0, 1], [12]], shot: [0, 12], multiplier: 20, charm: 21 });

test('the last stone finds the last boat, and the player sees all that it brings', async () => {
  const server = newServer(almostWon);
  const { session, tap, see, visit } = await openPond(server);
  await tap('cell_1');
  await tap('sceneBoardWin.object#collectBtn');
  await expect.poll(() => session.get(wallet).shown).toBe(server.change(({ coins }) => coins));
  await expect.poll(async () => (await see('cell_1')).state).toBe('HIDDEN'); // of the next pond
  await tap('sceneTumblefoldArena@.object#closeBtn');
  await visit;
});

test('a stone that gets lost is told and asked for once more, and then the next one can be thrown', async () => {
  const server = newServer(almostWon);
  server.answer(FeatureGameServer.play.path, () => Promise.reject(new Unreachable()));
  const { tap, visit } = await openPond(server);
  for (const cell of ['cell_1', 'cell_2']) {
    await tap(cell);
    await tap('sceneGeneralErrorPopup@.object#okBtn');
    await tap('sceneGeneralErrorPopup@.object#okBtn');
  }
  await tap('sceneTumblefoldArena@.object#closeBtn');
  await visit;
  expect(server.calls.filter((path) => path === FeatureGameServer.play.path)).toHaveLength(4);
});

test('an event that ends while a stone flies lets it fall, and pays, before it says goodbye', async () => {
  const server = newServer(almostWon);
  const { path, base } = FeatureGameServer.play;
  server.answer(path, () => {
    const move = { featureGameId: 'TUMBLEFOLD', playArguments: shootAt(1, 'TOKEN') };
    const answer = server.change((player) => arenaGamesStandIn[`POST ${base}/${path}`]!(player, move));
    server.skip(days(28));
    return answer;
  });
  const { session, tap, visit } = await openPond(server);
  await tap('cell_1');
  await tap('sceneBoardWin.object#collectBtn');
  await tap('sceneInactive.object#okBtn');
  await visit;
  expect(session.get(tumblefold.board).value.cycle.currentBoard).toBe(1); // of the next season
});

test('an event that the operators end without a word says goodbye with the next stone', async () => {
  const server = newServer();
  const { tap, visit } = await openPond(server);
  server.answer(LifecycleServer.info.path, () => ({ features: [] }));
  server.answer(FeatureGameServer.play.path, () => refuse(409, 'The event is over.'));
  await tap('cell_3');
  await tap('sceneInactive.object#okBtn');
  await expect(visit).resolves.toBeUndefined();
});

test('the pond beside the reels is that of the arena, whichever of them the stones come from', async () => {
  for (const level of ['warn', 'error'] as const) vi.spyOn(console, level).mockReturnValue(); // there are no pictures
  const server = newServer((player) => Object.assign(battleshipRules.stateOf(player), { multiplier: -1, charm: -1 }));
  const { session, screen, tap, see } = await startGame([battleship], server, scenes);
  await skipTutorial(session, tutorialType, 'Local');
  await tap('closeBtn'); // the welcome
  const shot = () => server.change((player) => [...battleshipRules.stateOf(player).shot]);
  const stones = async (scene: string) => (await see(`${scene}#tokensTxt`)).text;
  const [arena, panel] = ['sceneTumblefoldArena@.object', 'sceneTumblefoldMinArena.object'];

  await smallArena(session, screen);
  await tap('throwBtn');
  await expect.poll(shot).toHaveLength(1);
  session.start(() => session.ask(Tumblefold.openArena));
  await expect.poll(async () => (await see(`${arena}#cell_${shot()[0]}`)).state).toMatch(/MISS|HIT/);
  expect(await stones(arena)).toBe('7');
  await tap(`${arena}#cell_${shot()[0] === 0 ? 1 : 0}`);
  await expect.poll(shot).toHaveLength(2);
  await expect.poll(() => stones(panel)).toBe('6');
  session.end();
});

test('a pond that is larger than usual is played to its last corner', async () => {
  const server = newServer();
  const { path, base } = FeatureGameServer.getBoardState;
  server.answer(path, () => {
    const usual = server.change((player) => arenaGamesStandIn[`GET ${base}/${path}`]!(player, { featureGameId: 'TUMBLEFOLD' })) as object;
    const ships = [{ index: 0, cells: [35, 36, 37, 38, 39] }];
    return { ...usual, board: { columns: 8, rows: 5, cells: [{ index: 34, state: 'MISS' }], ships } };
  });
  const { tap, see, visit } = await openPond(server);
  const [last, beyond, boats] = [await see('cell_39'), await see('cell_40'), await see('boats')];
  expect([(await see('cell_34')).state, last.visible, beyond.visible, boats.children.length]).toEqual(['MISS', true, false, 1]);
  // The boat's end lies on its last cell. The cells are still growing from the middle of the pond.
  const { x, y } = middleIn(boats, last);
  expect((x - 312) / (y - 260)).toBeCloseTo((585 - 312) / (416 - 260));
  await tap('sceneTumblefoldArena@.object#closeBtn');
  await visit;
});

test('boats of another pond are there when the fleet is shown, also if nobody has told of them', async () => {
  const server = newServer();
  const { session, screen } = await startGame([], server, scenes);
  await Promise.all([session.ask(tumblefold.board), session.ask(fleetInfo)]);
  server.change(almostWon);
  await showFleet(session, new SceneNode(screen.game), 'vertical');
  await expect.poll(() => session.get(fleetInfo).value.ships.map(({ partStates }) => partStates.length)).toEqual([2, 1]);
});

const ship = (index: number, isCaptured: boolean): Ship => ({ index, isCaptured, partStates: [] });
test('boats that are still hidden come first, in the order of the server', () => {
  const fleet = [ship(0, true), ship(1, false), ship(2, true), ship(3, false)];
  expect(horizontalFleet(fleet).map(({ index }) => index)).toEqual([1, 3, 0, 2]);
});

test('a multiplier raises the reward, and halves count up', () => {
  const found = [skuOf(SkuId.COINS, 5), skuOf(SkuId.TUMBLEFOLD_BOARD_REWARD_MULTIPLIER, { multiplier: 1.5 })];
  expect([multiplierIn(found), raisedBy(5, 1.5), raisedBy(5, 1)]).toEqual([1.5, 8, 5]);
});
