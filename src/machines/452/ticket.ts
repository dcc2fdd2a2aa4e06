import { own, type Spin, triggers } from '../../machine/answer.ts';
import { progressive } from '../../machine/progressive.ts';
import { orEmpty, some } from '../../machine/wire/forms.ts';
import { range } from '../../runtime/numbers.ts';
import { Random } from '../../runtime/random.ts';
import { anything, flag, int, list, maybe, num, oneOf, text } from '../../runtime/record.ts';

/** Rows and columns of the ticket. */
export const side = 5;
export const cellCount = side * side;
/** As many as count on one ticket. */
export const mostItems = 5;

const ticket = own('bingoTicket', {
  isGolden: flag,
  multiplier: num,
  cells: list({ num: int, type: oneOf('PLAIN', 'CHEST', 'DIAMOND'), isWon: flag }),
});
export const ticketIn = (spin: Spin | undefined) => ticket(spin);

const linesOf = range(side).flatMap((i) => [range(side).map((j) => side * i + j), range(side).map((j) => side * j + i)]);
export const hasBingo = (cells: readonly { readonly isWon: boolean }[]) => linesOf.some((line) => line.every((cell) => cells[cell]?.isWon));

export const highestNumber = 75;
const toldTicket = own('bingoTicket', anything);
const marks = triggers('BINGO_NUMBER', orEmpty({ positions: some(int), multiplier: num }));

/** A server may tell only what it marks. Then the player gets a ticket here, which stays until a line of it is full. */
export function dealtTicket(spin: Spin): Partial<Spin> {
  if (toldTicket(spin) !== undefined) return {};
  const last = ticketIn(spin.before);
  const isNew = last.cells.length !== cellCount || (spin.was === 'spin' && hasBingo(last.cells));
  const deal = () => new Random(452 + (last.cells[0]?.num ?? 0)).sample(range(highestNumber), cellCount);
  const cells = isNew ? deal().map((number) => ({ num: number + 1, type: 'PLAIN', isWon: false })) : last.cells;
  const told = marks(spin);
  const marked = new Set(told.flatMap(({ positions }) => positions));
  const multiplier = Math.max(isNew ? 1 : last.multiplier, ...told.map((event) => event.multiplier));
  const bingoTicket = { isGolden: false, multiplier, cells: cells.map((cell, i) => ({ ...cell, isWon: cell.isWon || marked.has(i) })) };
  return { part: { ...spin.part, bingoTicket } };
}

const toldAverage = own('averageBet', anything);
const bets = own('betsOnTicket', { sum: num, count: int });
/** Where the server doesn't tell it, the bets since the ticket was dealt are averaged here. */
export function averagedBet(spin: Spin): Partial<Spin> {
  if (toldAverage(spin) !== undefined) return {};
  const isNew = !spin.before || (spin.was === 'spin' && hasBingo(ticketIn(spin.before).cells));
  const { sum, count } = isNew ? { sum: 0, count: 0 } : bets(spin.before);
  const betsOnTicket = spin.was === 'spin' ? { sum: sum + spin.bet, count: count + 1 } : { sum, count };
  const averageBet = betsOnTicket.count ? Math.round(betsOnTicket.sum / betsOnTicket.count) : spin.bet;
  return { part: { ...spin.part, betsOnTicket, averageBet } };
}

const randomEvents = triggers('BINGO_RANDOM_EVENT', { randomEventType: text, progress: int, multiplier: num, positions: maybe(list(int)) });

export interface RandomEvent {
  /** What it marks, or null where it does something else. */
  readonly cells: readonly { readonly position: number; readonly cellType: string }[] | null;
  readonly multiplier: number;
  readonly progress: number;
}

/** Besides its numbers, a spin may bring one thing more for the ticket. */
export function randomEventOf(spin: Pick<Spin, 'triggers'>): RandomEvent | undefined {
  const [event] = randomEvents({ triggers: spin.triggers.filter(({ triggerType }) => triggerType === 'BINGO_NUMBER') });
  if (!event) return undefined;
  const { randomEventType: type, progress, multiplier, positions = [] } = event;
  const nothing = { cells: null, multiplier: 0, progress: 0 };
  if (type === 'ADDITIONAL_PROGRESSIVE_CHEST') return { ...nothing, progress };
  if (type === 'INCREASE_PRIZE') return { ...nothing, multiplier };
  return { ...nothing, cells: positions.map((position) => ({ position, cellType: type })) };
}

/** The cells that this answer has marked. */
export function newCells(spin: Spin): number[] {
  const [now, before] = [ticketIn(spin), ticketIn(spin.before)];
  if (spin.was === 'start' || before.cells.length !== now.cells.length) return [];
  return now.cells.flatMap(({ isWon }, i) => (isWon && !before.cells[i]!.isWon ? i : []));
}

/** Chests on a plain ticket, diamonds on a golden one. */
export function bingoProgressive(spin: Spin) {
  const { isGolden, cells } = ticketIn(spin);
  const item = isGolden ? 'DIAMOND' : 'CHEST';
  const itemsCount = isGolden ? cells.filter(({ isWon, type }) => isWon && type === item).length : progressive(spin, 0).progress;
  const itemCellPosition = newCells(spin)[0] ?? -1;
  const newItem = itemCellPosition >= 0 && cells[itemCellPosition]!.type === item && itemsCount <= mostItems;
  return { isGoldenTicket: isGolden, newItem, itemsCount, itemCellPosition };
}
