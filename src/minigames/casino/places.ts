/** Where chips can lie, and how many each of them brings back when its place wins. */

import { range, sum } from '../../runtime/numbers.ts';

export type Places = Readonly<Record<string, number>>;

const numberIds = range(37).map((number) => `n${number}`);
export const roulettePlaces: Places = {
  ...Object.fromEntries(numberIds.map((id) => [id, 36])),
  dozen1: 3,
  dozen2: 3,
  dozen3: 3,
  low: 2,
  even: 2,
  red: 2,
  black: 2,
  odd: 2,
  high: 2,
};

/** Three dice that show the same win none of `small`, `big`, `odd` and `even`. `face1` pays once more for each further die. */
export const sicBoPlaces: Places = {
  small: 2,
  odd: 2,
  triple: 32,
  even: 2,
  big: 2,
  ...Object.fromEntries([62, 32, 19, 13, 9, 8, 7, 7, 8, 9, 13, 19, 32, 62].map((pay, i) => [`sum${i + 4}`, pay])),
  ...Object.fromEntries(range(6).map((i) => [`face${i + 1}`, 2])),
};

/** The numbers of the wheel, clockwise. */
export const wheelNumbers = [
  0, 32, 15, 19, 4, 21, 2, 25, 17, 34, 6, 27, 13, 36, 11, 30, 8, 23, 10, 5, 24, 16, 33, 1, 20, 14, 31, 9, 22, 18, 29, 7, 28, 12, 35, 3, 26,
] as const;

interface RouletteNumberColor {
  readonly name: 'red' | 'black' | 'green';
  /** Takes this colour off the results dialog. */
  readonly hideColor: 'hideRed' | 'hideBlack' | 'hideGreen';
}
const colors = {
  red: { name: 'red', hideColor: 'hideRed' },
  black: { name: 'black', hideColor: 'hideBlack' },
  green: { name: 'green', hideColor: 'hideGreen' },
} as const satisfies Record<string, RouletteNumberColor>;
/** Colours take turns round the wheel. */
export const numberColorMap: ReadonlyMap<number, RouletteNumberColor> = new Map(
  wheelNumbers.map((number, i) => [number, i === 0 ? colors.green : i % 2 ? colors.red : colors.black]),
);

/** What wins when the ball rests on a number. */
export function winsAt(number: number): readonly string[] {
  if (number === 0) return ['n0'];
  const outside = [`dozen${Math.ceil(number / 12)}`, number <= 18 ? 'low' : 'high', number % 2 ? 'odd' : 'even'];
  return [`n${number}`, ...outside, numberColorMap.get(number)!.name];
}

/** What three dice bring back, by its place. */
export function winsWith(dices: readonly number[]): Places {
  const total = sum(dices);
  const isTriple = dices.every((dice) => dice === dices[0]);
  const halves = isTriple ? ['triple'] : [total <= 10 ? 'small' : 'big', total % 2 ? 'odd' : 'even'];
  const places = [...halves, `sum${total}`].filter((place) => place in sicBoPlaces);
  const faces = dices.map((dice) => [`face${dice}`, 1 + dices.filter((other) => other === dice).length] as const);
  return { ...Object.fromEntries(places.map((place) => [place, sicBoPlaces[place]!])), ...Object.fromEntries(faces) };
}
