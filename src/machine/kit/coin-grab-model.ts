import { cellOf, keyOf, type Spin, type Test } from '../answer.ts';
import type { FieldRule } from '../machine.ts';
import type { Settings } from './coin-grab.ts';
import { type Coin, coinsOf, onBoards } from './coins.ts';
import { columnsIn, iconIn } from './detectors.ts';

/** Legacy answers know only one kind of respins. */
const routeOf = ({ raw }: Spin) => ('machine' in raw ? 'coinGrab' : 'reSpin');
export const grabGoesOn: Test = (spin) => spin.route.next === routeOf(spin);
export const inGrab: Test = (spin) => spin.route.current === routeOf(spin);

/** Where there are several boards, the fields of an answer tell which of them play on. */
export const playsBoards =
  ({ field = [] }: Pick<Settings, 'field'>): FieldRule =>
  ({ kind, route }, spin) => {
    const boards = [field].flat();
    const isMine = kind === 'respin' && (spin ? grabGoesOn(spin) : ['coinGrab', 'reSpin'].includes(route));
    if (!isMine || !spin) return isMine ? boards : undefined;
    const playing = spin.playing.filter((each) => boards.includes(each));
    // Who comes back may have left before the first respin.
    return inGrab(spin) || (spin.was === 'start' && playing.length) ? playing : boards;
  };

const cellsOn = ({ fields }: Spin, playing: readonly number[]) => columnsIn({ fields, playing }).flat().map(keyOf);
const without = (cells: readonly string[], coins: readonly Coin[]) =>
  cells.filter((cell) => !coins.some(({ position }) => position === cell));

/** What an answer says about the coins, the cells that have turned, and the board of the next respin. */
export function readCoinGrab(spin: Spin, settings: Pick<Settings, 'field' | 'icons'>) {
  const [isIn, hasKinds] = [inGrab(spin), settings.icons.length > 1];
  const onBoard = (coins: readonly Coin[], playing: readonly number[]): Coin[] =>
    coins.flatMap((coin) => onBoards(coin.position, settings, playing).map((position) => ({ ...coin, position })));

  const coins = coinsOf(spin).map((coin): Coin => {
    const icon = iconIn(spin, cellOf(coin.position)); // a wild may lie over the coin
    return hasKinds && coin.type !== 'extra' && settings.icons.includes(icon) ? { ...coin, icon } : coin;
  });
  const turned = without(cellsOn(spin, spin.playing), isIn ? onBoard(coinsOf(spin.before), spin.playing) : []);
  const [board, boardCoins] = [cellsOn(spin, spin.toSpin), onBoard(coins, spin.toSpin)];
  const cells = cellsOn(spin, [...spin.fields.keys()]);
  /** Coins that have moved to a board of its own still lie where they came from. */
  const laidOn = isIn && settings.field !== undefined ? cellsOn(spin, spin.playing) : cells;
  return {
    spin,
    goesOn: grabGoesOn(spin),
    isIn,
    cells,
    coins,
    bare: without(laidOn, coins),
    turned,
    fresh: coins.filter(({ position }) => turned.includes(position)),
    board,
    boardCoins,
    free: without(board, boardCoins),
  };
}
export type CoinGrabModel = ReturnType<typeof readCoinGrab>;
