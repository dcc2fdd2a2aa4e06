/** A present that is a slot machine: paper with stars, a ribbon, and a window in the middle. */

import { darker, INK, lighter, mix } from '../../../assets/draw/colours.ts';
import { glint, halo, shadow } from '../../../assets/draw/light.ts';
import { flatNoto } from '../../../assets/draw/noto.ts';
import { random } from '../../../assets/draw/random.ts';
import { box, oval, star } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { at, each, group, lin, path, rad, type Svg, turn, within } from '../../../assets/draw/svg.ts';
import type { Theme } from '../../framework/look/theme.ts';
import { cell } from './look.ts';

export const [presentWidth, presentHeight] = [680, 484];
export const windowSize = [3 * cell + 56, 330] as const;

const tones = (colour: string): [string, string, string] => [lighter(colour, 0.45), colour, darker(colour, 0.45)];

export function present({ light, dark, accent }: Theme): Svg {
  const [wide, high] = [presentWidth, presentHeight];
  const body = box(14, 60, wide - 28, high - 70, 24);
  const [inX, inY] = [(wide - windowSize[0]) / 2, 90];
  const ribbon = (x: number) => path(box(x, 60, 46, high - 70), { fill: lin(tones(accent), [0, 0, 1, 0]), stroke: INK, 'stroke-width': 5 });
  return (
    solid([{ d: body, c: [lighter(light, 0.2), light, dark], soft: 8 }], { line: 14 }) +
    within(
      body,
      each(44, (i) => {
        const [x, y] = [((i % 11) + ((i / 11) & 1 ? 0.5 : 0)) * 64, 100 + Math.floor(i / 11) * 96];
        return path(star(x, y, 5, 20, 9), { fill: lighter(light, 0.55), opacity: 0.5 });
      }),
      ribbon(40),
      ribbon(wide - 86),
    ) +
    solid([{ d: box(0, 36, wide, 54, 16), c: [lighter(light, 0.35), mix(light, dark, 0.2), dark], soft: 7 }], { line: 12 }) +
    path(box(40, 42, 46, 42), { fill: lin(tones(accent), [0, 0, 1, 0]) }) +
    path(box(wide - 86, 42, 46, 42), { fill: lin(tones(accent), [0, 0, 1, 0]) }) +
    solid(
      [
        { d: box(inX - 16, inY + 6, windowSize[0] + 32, windowSize[1] + 26, 30), c: ['#fff6b8', '#ffcf3f', '#a85408'], soft: 6 },
        { d: box(inX, inY + 20, windowSize[0], windowSize[1], 20), c: [darker(dark, 0.55), darker(dark, 0.3)], soft: 3, seam: 8 },
      ],
      { line: 9 },
    )
  );
}

export function bow({ accent }: Theme): Svg {
  const loop = (side: number) =>
    `M160 92C${160 + side * 40} -14 ${160 + side * 150} -10 ${160 + side * 146} 58C${160 + side * 142} 112 ${160 + side * 60} 118 160 92z`;
  const tail = (side: number) => `M160 92L${160 + side * 96} 152L${160 + side * 60} 154L${160 + side * 48} 178L160 112z`;
  return solid(
    [
      { d: tail(-1), c: tones(darker(accent, 0.12)), soft: 4 },
      { d: tail(1), c: tones(darker(accent, 0.12)), soft: 4 },
      { d: loop(-1), c: tones(accent), soft: 8, gloss: ['M60 30Q90 8 118 34Q92 28 66 46z'] },
      { d: loop(1), c: tones(accent), soft: 8, gloss: ['M204 34Q232 8 262 32Q236 26 212 48z'] },
      { d: box(132, 62, 56, 56, 20), c: tones(lighter(accent, 0.15)), soft: 6, seam: 7 },
    ],
    { line: 12 },
  );
}

/** Lights out of focus, balloons and paper in the air. */
export function party({ light, dark, glow }: Theme, width: number, height: number): Svg {
  const next = random(23);
  return (
    path(box(0, 0, width, height), { fill: rad([lighter(light, 0.1), mix(light, dark, 0.55), darker(dark, 0.5)], [0.5, 0.42, 0.8]) }) +
    each(34, () => halo(next() * width, next() * height, 20 + next() * 46, glow, 0.12 + next() * 0.2)) +
    each(60, () => {
      const [x, y] = [next() * width, next() * height];
      const fill = ['#ff5a8a', '#ffd84a', '#5ad8ff', '#8af07a', '#c88aff'][Math.floor(next() * 5)]!;
      return turn(next() * 180, x, y, path(box(x, y, 15, 8, 2), { fill, opacity: 0.75 }));
    }) +
    // At the top only: upright, prizes and buttons fill the rest.
    each(2, (i) =>
      at(
        i ? width - 150 + next() * 40 : 10 + next() * 40,
        height > width ? 236 : 30, // upright, the close button stands in the corner
        1,
        group({ filter: shadow(8, 8, 0.4), opacity: 0.9 }, flatNoto('balloon', 92 + next() * 40)),
      ),
    )
  );
}

export const spinKnob = ({ accent }: Theme): Svg =>
  solid(
    [
      { d: oval(110, 110, 104), c: ['#fff6b8', '#ffcf3f', '#a85408'], soft: 8 },
      {
        d: oval(110, 110, 84),
        c: ['#b9f95a', '#3ec42a', '#148a24'],
        round: true,
        soft: 6,
        seam: 8,
        gloss: ['M50 76Q72 36 110 34Q150 36 170 76Q110 54 50 76z'],
      },
    ],
    { line: 11 },
  ) +
  each(12, (i) => {
    const angle = (i * Math.PI) / 6;
    return path(oval(110 + Math.cos(angle) * 94, 110 + Math.sin(angle) * 94, 5), { fill: lighter(accent, 0.6) });
  }) +
  glint(160, 56, 22);
