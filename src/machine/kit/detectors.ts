import { flag } from '../../runtime/record.ts';
import { type Cell, cells, keyOf, type Kind, own, type Spin, type Test } from '../answer.ts';

/** More tests for `when`, beside those in `answer.ts`, and what finds stacks. */

export const atStart: Test = (spin) => spin.was === 'start';
export const endsFreeSpins: Test = (spin) => spin.was === 'freeSpin' && spin.freeSpins.left === 0;
export const inMode =
  (...modes: number[]) =>
  ({ freeSpins }: Pick<Spin, 'freeSpins'>): boolean =>
    freeSpins.total > 0 && modes.includes(freeSpins.mode);
export const hasState =
  (featureId: number): Test =>
  ({ states }) =>
    states.some((state) => state.featureId === featureId);

/** A win runs through one of these icons. */
export const inWinLine =
  (...icons: number[]): Test =>
  (spin) =>
    cells(spin, ...icons).some((cell) => spin.lines.some(({ positions }) => positions.includes(keyOf(cell))));

/** One and the same icon, and wilds. */
export function isOfAKind(icons: readonly number[], wilds: readonly number[]): boolean {
  const [first, ...others] = icons.filter((icon) => !wilds.includes(icon));
  return first !== undefined && others.every((icon) => icon === first);
}

/** As the server has said last. */
export const isPromotionEnabled: Test = own('promoEnabled', flag);

/** Respins follow, and none of them has been played. */
export const isNextSpinCoinGrab: Test = (spin) =>
  spin.next === 'respin' && spin.was !== 'respin' && spin.respins.left === spin.respins.total;

/** The spins in which a part of the kit plays. */
export interface During {
  readonly during?: readonly Kind[];
  /** Of free spins: all, if left out. */
  readonly modes?: readonly number[];
}
export const playsIn = ({ during = ['spin', 'freeSpin'], modes }: During, kind: Kind | 'start', mode: number): boolean =>
  during.some((each) => each === kind) && (kind !== 'freeSpin' || (modes?.includes(mode) ?? true));

/** The cells of a reel, from the top. */
export type Column = readonly Required<Cell>[];

export const columnsIn = ({ fields, playing }: Pick<Spin, 'fields' | 'playing'>): Column[] =>
  playing.flatMap((field) => fields[field]!.map((lines, reel) => lines.map((_, line) => ({ field, reel, line }))));

export const iconIn = ({ fields }: Pick<Spin, 'fields'>, { field = 0, reel, line }: Cell): number => fields[field]![reel]![line]!;

/** The reels that show nothing but these icons. */
export const fullStacks = (spin: Pick<Spin, 'fields' | 'playing'>, ...icons: number[]): Column[] =>
  columnsIn(spin).filter((column) => column.every((cell) => icons.includes(iconIn(spin, cell))));

/** Neighbouring reels that are alike, in groups from the left. */
export function runsOf(columns: readonly Column[], areAlike: (left: Column, right: Column) => boolean): Column[][] {
  const runs: Column[][] = [];
  for (const column of columns) {
    const left = runs.at(-1)?.at(-1);
    const isBeside = left && left[0]!.field === column[0]!.field && left[0]!.reel + 1 === column[0]!.reel;
    if (isBeside && areAlike(left, column)) runs.at(-1)!.push(column);
    else runs.push([column]);
  }
  return runs;
}
