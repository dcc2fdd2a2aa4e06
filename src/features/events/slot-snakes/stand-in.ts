/*
 * Plays the server's side of the boards, which are kept for each player and machine. A spin either
 * counts towards the board's free spins or may raise a question mark and, once enough time has
 * passed, move the pin. Passing time lets neighbours raise marks or share coins. Prizes are first
 * held as bonuses, and the message that follows names the bonus by its id, so no coins are paid
 * here directly.
 */
import { clock } from '../../../runtime/clock.ts';
import { Random } from '../../../runtime/random.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { hears, type Spin, Spun, TimePassed } from '../../../stand-in/events.ts';
import { item } from '../../../stand-in/inventory.ts';
import { tell } from '../../../stand-in/people.ts';
import { keeps, type Player } from '../../../stand-in/player.ts';
import { residents, seeded } from '../../../stand-in/residents.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { minutes } from '../../../stand-in/time.ts';
import { holdBonus } from '../../../store/user-bonuses/stand-in.ts';
import { type BoardReward, CoinsCalculated, PinMoved, type QuestionMark, QuestionMarkUpgraded, SlotSnakesServer } from './server.ts';

export const snakeMachines: readonly number[] = [625, 697];
/** By then players know the machines and their panel. */
const fromLevel = 17;
/**
 * Where this is false, spins leave no trace and the answer carries no board.
 */
const hasBoard = ({ level }: Player, machine: number) => level >= fromLevel && snakeMachines.includes(machine);
/**
 * Cells run from 0 to 29, so the goal is 3 × 10 - 1 = 29.
 */
const [width, height, rollEveryMs, topLevel] = [3, 10, 30_000, 5];
const goal = width * height - 1;
/** In bets. A box pays as much for each of its levels. All of it must stay below what the machine keeps. */
const pays = { board: 2.5, box: 0.3, shared: 0.2 };
const freeSpins = 5;
const chance = new Random();

/**
 * Seeded with the board's number, so that the same number gives the same board again.
 */
const newBoard = (boardId: number) => {
  const random = seeded('snakes board', boardId);
  const shapes = [
    [{ from: 4, to: 13 }, { from: 16, to: 9 }, { from: 19, to: 26 }, { from: 25, to: 14 }],
    [{ from: 2, to: 9 }, { from: 11, to: 5 }, { from: 15, to: 22 }, { from: 27, to: 18 }],
    [{ from: 6, to: 17 }, { from: 12, to: 3 }, { from: 20, to: 10 }, { from: 21, to: 28 }],
  ]; // prettier-ignore
  const cellConnectors = random.pick(shapes)!;
  // Marks keep off both ends of every connector, off the start and off the goal. Of the cells 1 to
  // 28 eight are taken in each shape, which leaves 20 for the five marks.
  const taken = new Set(cellConnectors.flatMap(({ from, to }) => [from, to]));
  const free = Array.from({ length: goal - 1 }, (_, i) => i + 1).filter((cell) => !taken.has(cell));
  const marks = random.sample(free, 5).map((position): QuestionMark => ({ position, level: 1 }));
  return { boardId, pinPosition: 0, cellConnectors, questionMarks: marks };
};
export const snakesOf = keeps('slotSnakes', () => ({}) as Record<number, ReturnType<typeof freshBoard>>);
/**
 * The bet is 0 until the first spin, and a prize won before that would be 0 too. Counting from
 * now, the first roll is due 30 seconds later.
 */
const freshBoard = () => ({
  ...newBoard(1),
  rolledAt: clock.now(),
  playedAt: 0,
  bet: 0,
  /** Free spins of the board that are still to come, and what they have won. */
  freeSpinsLeft: 0,
  freeSpinsWin: 0,
});
/**
 * Creates the board at first use; code that must not create one reads snakesOf instead.
 */
export const boardOf = (player: Player, machine: number) => (snakesOf(player)[machine] ??= freshBoard());
type Board = ReturnType<typeof freshBoard>;

/**
 * Bet, time of play and the sum of the free spins stay on the server; of the spins left the player
 * learns only whether there are some.
 */
const sent = (machineId: number, { boardId, pinPosition, rolledAt, freeSpinsLeft, questionMarks, cellConnectors }: Board) => ({
  machineId,
  boardId,
  pinPosition,
  width,
  height,
  dicesRollingTimestamp: rolledAt,
  freeSpinsStarted: freeSpinsLeft > 0,
  questionMarks,
  cellConnectors,
});

function hold(player: Player, machineId: number, kind: BoardReward['kind'], coins: number): BoardReward {
  // Rounded once, so that the message and the held bonus name the same amount.
  const amount = Math.round(coins);
  return { kind, amount, bonusId: holdBonus(player, 'SLOT_SNAKES', [item(SkuId.COINS, amount)], { kind, machineId }) };
}

/** The pin goes on by so many cells; none beyond the goal. */
export function moveBy(player: Player, machineId: number, steps: number): void {
  const board = boardOf(player, machineId);
  const previousPinPosition = board.pinPosition;
  const reached = Math.min(previousPinPosition + steps, goal);
  // Only the cell where the steps end counts, not those passed. In the first shape two steps from
  // 2 reach 4, and the pin ends on 13.
  const connector = board.cellConnectors.find(({ from }) => from === reached);
  board.pinPosition = connector?.to ?? reached;
  board.rolledAt = clock.now();
  const rewards: BoardReward[] = [];
  // Looked up after the connector has carried the pin, so it is the final cell that matters.
  const mark = board.questionMarks.find(({ position }) => position === board.pinPosition);
  // One mark in ten starts free spins instead of paying. Otherwise a box of level 3 at a bet of
  // 5000 pays 0.3 × 3 × 5000 = 4500.
  const startsSpins = mark !== undefined && chance.chance(0.1);
  if (mark) board.questionMarks = board.questionMarks.filter((other) => other !== mark);
  if (mark && !startsSpins) rewards.push(hold(player, machineId, 'BOX', pays.box * mark.level * board.bet));
  if (startsSpins) board.freeSpinsLeft = freeSpins;
  // Taken before the next board is laid out below, which puts the pin back to 0 and replaces the
  // marks the message has to tell of.
  const moved = {
    machineId,
    previousPinPosition,
    newPinPosition: board.pinPosition,
    connector: connector ?? { from: -1, to: -1 },
    questionMarks: board.questionMarks,
  };
  const isOver = board.pinPosition === goal;
  if (isOver) {
    // Must come before the message, which carries the bonus id. The new board replaces layout and
    // pin but keeps the bet.
    rewards.push(hold(player, machineId, 'BOARD', pays.board * board.bet));
    Object.assign(board, newBoard(board.boardId + 1));
  }
  tell(player, PinMoved, {
    ...moved,
    rewards,
    ...(isOver && { newBoard: sent(machineId, board) }),
    ...(startsSpins && { freeSpins: { amount: freeSpins, totalBet: board.bet } }),
  });
}

export function raiseMark(player: Player, machineId: number, isOwn: boolean): void {
  // Marks at level 5 are left out; when no other is left, nothing changes and nobody is told.
  const mark = chance.pick(boardOf(player, machineId).questionMarks.filter(({ level }) => level < topLevel));
  if (!mark) return;
  const risen = { ...mark, level: mark.level + 1 };
  const board = boardOf(player, machineId);
  board.questionMarks = board.questionMarks.map((other) => (other === mark ? risen : other));
  tell(player, QuestionMarkUpgraded, { machineId, questionMark: risen, isOwn, by: isOwn ? player.name : chance.pick(residents)!.name });
}

/** Wins of the board's free spins come together, and are paid once more by the jungle. */
function countFreeSpin(player: Player, machineId: number, board: Board, win: number): void {
  board.freeSpinsWin += win;
  // Counted down first: with 2 left, the first spin returns here and the second pays. The least
  // paid is half a bet, 2500 for a bet of 5000.
  if (--board.freeSpinsLeft > 0) return;
  const reward = hold(player, machineId, 'FREE_SPINS', Math.max(board.freeSpinsWin, board.bet / 2));
  board.freeSpinsWin = 0;
  tell(player, CoinsCalculated, { machineId, reward });
}

function spun(player: Player, { machine, kind, bet, win }: Spin): void {
  if (!hasBoard(player, machine) || kind !== 'spin') return;
  const board = boardOf(player, machine);
  // Bet and time are noted first, since the prizes below are counted from this bet.
  Object.assign(board, { bet, playedAt: clock.now() });
  // While free spins last, no mark is raised by a win and the dice don't roll.
  if (board.freeSpinsLeft > 0) return countFreeSpin(player, machine, board, win);
  if (win >= 5 * bet) raiseMark(player, machine, true);
  if (clock.now() >= board.rolledAt + rollEveryMs) moveBy(player, machine, chance.nextInRange(1, 7));
}
hears(Spun, spun);

/** Neighbours at the same machine raise question marks, and share what they have opened. */
hears(TimePassed, (player) => {
  // Reads snakesOf, so that machines never played get no board, and skips those without a spin in
  // the last two minutes.
  for (const machine of snakeMachines) {
    const board = snakesOf(player)[machine];
    if (!board || clock.now() > board.playedAt + minutes(2) || !chance.chance(0.03)) continue;
    if (chance.chance(0.7)) raiseMark(player, machine, false);
    else tell(player, CoinsCalculated, { machineId: machine, reward: hold(player, machine, 'COINS', pays.shared * board.bet) });
  }
});

export const slotSnakesStandIn = standIn(SlotSnakesServer, {
  // The board is left out altogether where the player has none, while the time between rolls is
  // sent in any case.
  board: (player, { machineId }) => ({
    ...(hasBoard(player, machineId) && { board: sent(machineId, boardOf(player, machineId)) }),
    rollEveryMs,
  }),
});
