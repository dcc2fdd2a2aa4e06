import { darker, type Tones, tones } from './colours.ts';
import { textPath } from './letters.ts';
import { bevel, glint, shadow } from './light.ts';
import { oval, ring, star } from './shapes.ts';
import { at, ink, lin, path, rad, type Svg } from './svg.ts';

/** By the number of the ball's colour. The last is golden. */
export const ballTones: readonly Tones[] = [
  tones('red'),
  ['#ffd08a', '#ff8a1c', '#c04404'],
  ['#c4ff7c', '#34b838', '#0c6a2c'],
  ['#9cfff0', '#12b8b0', '#065a68'],
  tones('blue'),
  tones('purple'),
  ['#ffb0e0', '#f03ca0', '#8c0c60'],
  ['#fff6b0', '#ffc21f', '#c86404'],
];

/** 128 × 128, with a white field for its number. */
export const lottoBall = ([light, full, dark]: Tones, isGolden = false): Svg =>
  ink(oval(64, 64, 59), 5, { filter: shadow(4, 4, 0.45) }) +
  path(oval(64, 64, 58), { fill: rad([light, full, dark], [0.38, 0.26, 0.82]), filter: bevel(5, darker(dark, 0.3)) }) +
  (isGolden
    ? ring(64, 64, 12, 49)
        .map(([x, y]) => path(star(x, y, 5, 7, 3), { fill: '#fffbe0' }))
        .join('')
    : '') +
  path(oval(64, 66, 38), { fill: dark, opacity: 0.55 }) +
  path(oval(64, 64, 37), { fill: rad(['#ffffff', '#fffdf4', '#e4dcec'], [0.42, 0.3, 0.8]) }) +
  path(oval(52, 22, 24, 10), {
    fill: lin([
      ['#fff', 0, 0.85],
      ['#fff', 1, 0.05],
    ]),
    transform: 'rotate(-18 52 22)',
  }) +
  (isGolden ? glint(104, 26, 15) : '');

/** Three of them in a heap, on the same field. */
export const lottoBalls = (): Svg => {
  const numbered = (tones: number, number: string) =>
    lottoBall(ballTones[tones]!, tones === 7) + path(textPath(number, 64, 65, 46), { fill: '#3a0a50' });
  return at(-1, 53, 0.58, numbered(0, '5')) + at(55, 53, 0.58, numbered(4, '8')) + at(27, 0, 0.58, numbered(7, '7'));
};
