import { expect, test, vi } from 'vitest';
import { IFeatureProvider } from '../../../framework/feature.ts';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { type Widget, widgets } from '../../../framework/widgets/widget.ts';
import { Machines } from '../../../machine/api.ts';
import { answer } from '../../../runtime/bus.ts';
import { clock } from '../../../runtime/clock.ts';
import { provide } from '../../../runtime/inject.ts';
import { sum } from '../../../runtime/numbers.ts';
import { Refused } from '../../../runtime/server.ts';
import { raise, Spun } from '../../../stand-in/events.ts';
import { switchFor } from '../../../stand-in/flags.ts';
import type { Player } from '../../../stand-in/player.ts';
import { getCoinsAmount, SkuId, skuOf } from '../../../store/rewards/api.ts';
import { userBonuses } from '../../../store/user-bonuses/api.ts';
import { heldBonuses, holdBonus, userBonusStandIn } from '../../../store/user-bonuses/stand-in.ts';
import { placeOnBoard } from '../../arena-games/board-games/api.ts';
import { SocialLift } from '../../social/room/api.ts';
import { pawnPath } from './model.ts';
import { slotSnakes } from './module.ts';
import { slotSnakeRewards } from './rewards.ts';
import { followRooms } from './room-boards.ts';
import { PinMoved, SlotSnakesServer } from './server.ts';
import { SlotSnakeService } from './service.ts';
import { boardOf, moveBy, raiseMark, slotSnakesStandIn } from './stand-in.ts';

const machine = 697;
/**
 * Question marks are cleared so that no box or free spins can add to the prize under test, and the
 * bet is fixed because prizes are counted in bets.
 */
const at = (pinPosition: number) => (player: Player) =>
  void Object.assign(boardOf(player, machine), { pinPosition, bet: 5000, questionMarks: [] });

type Game = Awaited<ReturnType<typeof startGame>>;
async function enter(given: (player: Player) => void, before: (server: GameServer, game: Game) => void = () => {}) {
  for (const level of ['warn', 'error'] as const) vi.spyOn(console, level).mockReturnValue(); // there are no pictures
  const server = new GameServer(slotSnakesStandIn, userBonusStandIn);
  server.change((player) => {
    player.level = 20;
    switchFor(player, { gb20MachinePanelMain: true, slotSnakesNewRewardFlow: true });
    given(player);
  });
  const game = await startGame([], server);
  const current = { machine, totalBet: 5000, baseTotalBet: 5000, betIndex: 0, totalBets: [5000], maxTotalBet: 5000 };
  answer(Machines, { current: () => current })(game.session);
  game.leaveLobby();
  followRooms(game.session);
  before(server, game);
  const { startModule } = await import('../../../framework/feature.ts');
  await startModule(game.session, slotSnakes);
  // The widget appears some time after the start, and the lines below take the first one without
  // asking whether it is there.
  await expect.poll(() => game.session.get(widgets).value.length).toBe(1);
  const [{ expanded, owner }] = game.session.get(widgets).value as [Widget];
  await expanded!(owner, game.screen);
  return { ...game, server };
}

// Six steps from 26 would reach 32, but the pin stops at the goal, 29. The prize is 2.5 bets, so
// 2.5 × 5000 = 12,500.
test('the last field pays the bag once, after the player has seen it, and the next board begins', async () => {
  const { session, server, tap, say } = await enter(at(26));
  const heard: unknown[] = [];
  session.on(PinMoved, (move) => heard.push(move));
  const before = server.change(({ coins }) => coins);
  server.change((player) => moveBy(player, machine, 6));
  await expect.poll(() => heard.length).toBe(1);
  // The move has been heard, yet the prize is only held as a bonus, so the coins stand as before.
  expect(server.change(({ coins }) => coins)).toBe(before);
  say(PinMoved.type, heard[0]); // the same message again
  await tap('okBtn');
  await expect.poll(() => server.change(({ coins }) => coins)).toBe(before + 12_500);
  // The server has laid out board 2 within the move itself, without waiting for the prize to be
  // taken.
  expect(server.change((player) => boardOf(player, machine))).toMatchObject({ boardId: 2, pinPosition: 0 });
  // Asks the server anew, so that the empty list shows the bonus as used up there and not just
  // hidden here.
  await session.get(userBonuses).refresh();
  expect(session.get(userBonuses).getBonuses('SLOT_SNAKES')).toEqual([]);
});

/**
 * Three by four cells, numbered 0 to 11. Moves in the tests carry times above 10, since one at or
 * before the board's own time counts as late.
 */
const board = {
  machineId: 1,
  boardId: 1,
  pinPosition: 0,
  width: 3,
  height: 4,
  dicesRollingTimestamp: 10,
  freeSpinsStarted: false,
  questionMarks: [{ position: 5, level: 1 }],
  cellConnectors: [],
};
const move = (from: number, to: number) => ({
  previousPinPosition: from,
  newPinPosition: to,
  connector: { from: -1, to: -1 },
  questionMarks: board.questionMarks,
});

// The first move takes the pin to 3 at time 20. Its repeat is refused, the move from 5 doesn't
// begin at 3, and the one from 3 to 5 is accepted though it is heard after the one of time 40: a
// refused move leaves the stored time at 20.
test('a pin never goes back when its moves come late, twice or without the one between', () => {
  const service = new SlotSnakeService(board);
  const heard = [
    [move(0, 3), 20],
    [move(0, 3), 20],
    [move(5, 8), 40],
    [move(3, 5), 30],
  ] as const;
  expect(heard.map(([one, when]) => service.hearMove(one, when))).toEqual([true, false, false, true]);
  expect(service.stored.pinPosition).toBe(5);
  // Without a time the service takes the clock's, so it is the position that gives the repeat
  // away: the pin stands at 6 by then, not at 5.
  expect([service.hearMove(move(5, 6)), service.hearMove(move(5, 6))]).toEqual([true, false]); // nobody says when the dice have rolled
});

// The request for the board is refused, so what is seen must come from the published messages. The
// server's own board couldn't pass: its pin stands at 4, where a move from 0 doesn't begin, and it
// has no question marks.
test('boards and moves may come through the room of the machine alone', async () => {
  const { session, see } = await enter(at(4), (server, game) => {
    server.answer(SlotSnakesServer.board.path, () => {
      throw new Refused('board', 404, 404);
    });
    game.session.publish(SocialLift.boardState, { ...board, machineId: machine, height: 10, questionMarks: [{ position: 7, level: 3 }] });
  });
  expect((await see('levelTxt')).text).toBe('3');
  session.publish(SocialLift.boardPinMoved, { ...move(0, 2), questionMarks: [{ position: 7, level: 4 }] });
  // Cells count from 0, so cell 2 is the third of 3 × 10.
  await expect.poll(() => session.get(widgets).value[0]!.state.value.counter).toBe('3/30');
});

// Hearing a move with a new board stores board 2 at once, while board 1 stays shown until
// updateCurrentModelByNew. The later mark of level 2 must not lower the one already at 3.
test('a board that waits becomes the present one, and question marks only rise', () => {
  const service = new SlotSnakeService(board);
  service.hearMove(move(0, 11), 20, { ...board, boardId: 2 });
  service.updateModelByQMarkOtherUser({ position: 5, level: 3 });
  service.updateModelByQMarkOtherUser({ position: 5, level: 2 });
  expect(service.boardModel).toMatchObject({ boardId: 1, questionMarks: [{ position: 5, level: 3 }] });
  service.updateCurrentModelByNew();
  expect(service.boardModel.boardId).toBe(2);
});

// From 2 to 9 over a ladder at 4 the pawn steps on 3 and 4 and is then carried to 9 in one go. A
// move that ends where it began has no path.
test('the pawn walks to the foot of a ladder, and is carried from there', () => {
  const path = pawnPath({ ...move(2, 9), connector: { from: 4, to: 9 } });
  expect(path.map(({ cell, isCarried }) => `${cell}${isCarried ? ' carried' : ''}`)).toEqual(['3', '4', '9 carried']);
  expect(pawnPath(move(4, 4))).toEqual([]);
  // Cell 0 lies at the bottom left. Rows run to and fro, so 3 lies right above 2, and 11, the
  // last, ends at the top left.
  expect([0, 2, 3, 11].map((cell) => Object.values(placeOnBoard(cell, board)).join())).toEqual(['0,3', '2,3', '2,2', '0,0']);
});

// Each spin gives back 0.95 of its bet, which leaves the machine 0.05, and the board's prizes
// together must stay below that. Nothing is taken in between, so the held bonuses add up to all
// that the board has paid.
test('the board gives back less than the machine keeps, or playing there would be all that anybody needs', () => {
  const server = new GameServer(slotSnakesStandIn);
  const [spins, bet] = [20_000, 100_000];
  const won = server.change((player) => {
    player.level = 60;
    for (let spin = 0; spin < spins; spin++) {
      clock.skipped += 3500;
      raise(player, Spun, { machine, kind: 'spin', bet, win: 0.95 * bet });
    }
    return sum(heldBonuses(player, 'SLOT_SNAKES').map(({ items }) => getCoinsAmount(items)));
  });
  server.skip(0); // turns the clock back in the end
  expect(won / bet / spins).toBeLessThan(0.05);
});

// Two free spins are left, so the second win ends the series: 250,000 + 1000 = 251,000 in a single
// bonus. Half a bet, the least that is paid, would be 2500.
test('all that the free spins of the board win is paid once more, also a great win', () => {
  const server = new GameServer(slotSnakesStandIn);
  server.change((player) => {
    player.level = 60;
    boardOf(player, machine).freeSpinsLeft = 2;
  });
  for (const win of [250_000, 1000]) server.spin({ machine, bet: 5000, win });
  expect(server.change((player) => getCoinsAmount(heldBonuses(player, 'SLOT_SNAKES')[0]?.items))).toBe(251_000);
});

// There is just one mark on the board, so the random pick can only raise that one, from 1 to 2.
test('what a neighbour raises is seen at once', async () => {
  const { server, see } = await enter(
    (player) => void Object.assign(boardOf(player, machine), { questionMarks: [{ position: 7, level: 1 }] }),
  );
  server.change((player) => raiseMark(player, machine, false));
  await expect.poll(async () => (await see('levelTxt')).text).toBe('2');
});

test('a held prize that does not say what it is for is known by the message that has told it', async () => {
  const server = new GameServer(slotSnakesStandIn, userBonusStandIn);
  const { session, screen, tap } = await startGame([], server);
  const rewards = slotSnakeRewards(session, () => screen);
  const [before, bonusId] = server.change((player) => [player.coins, holdBonus(player, 'SLOT_SNAKES', [skuOf(SkuId.COINS, 700)])] as const);
  rewards.keepBoardReward({ kind: 'BOARD', amount: 700, bonusId });
  // Not awaited before the tap, so that the button can be pressed while the prize is being shown.
  const taken = rewards.tryRewardBoardPrize(session);
  await tap('sceneBoardCoins@.object#okBtn');
  await taken;
  expect(server.change(({ coins }) => coins) - before).toBe(700);
});

// Every feature and segment is answered as off in a session opened for this test, which chooses
// the older flow whatever the player's switches say.
test('with the older flow the prize is the one that the message has told, once', async () => {
  vi.spyOn(console, 'warn').mockReturnValue();
  const server = new GameServer(slotSnakesStandIn, userBonusStandIn);
  const { session, screen, tap } = await startGame([], server);
  const off = { isFeatureIdEnabled: () => false, isSegmentIdEnabled: () => false };
  const rewards = slotSnakeRewards(session.open('OldFlow', [provide(IFeatureProvider, () => off)]), () => screen);
  const [before, bonusId] = server.change((player) => [player.coins, holdBonus(player, 'SLOT_SNAKES', [skuOf(SkuId.COINS, 700)])] as const);
  // Returns the coins gained since the start of the test, not by this one popup. The results 0,
  // 700, 700 therefore mean that the third call added nothing.
  const take = async (popup: string) => {
    const taken = rewards.tryRewardBoardPrize(session);
    await tap(`${popup}@.object#okBtn`);
    await taken;
    return server.change(({ coins }) => coins) - before;
  };
  // An amount of 0 leads to the popup without a prize, even though a bonus of 700 is held.
  rewards.keepBoardReward({ kind: 'BOARD', amount: 0, bonusId });
  const nothing = await take('sceneInterruptedOld');
  rewards.keepBoardReward({ kind: 'BOARD', amount: 700, bonusId });
  expect([nothing, await take('sceneBoardCoins'), await take('sceneInterruptedOld')]).toEqual([0, 700, 700]);
});
