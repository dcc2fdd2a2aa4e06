/** A piggy of glazed china on a field of 400 × 340, and what breaks it. */

import { INK } from '../../../assets/draw/colours.ts';
import { glint, halo } from '../../../assets/draw/light.ts';
import { box, oval, poly } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { at, each, line, path, type Svg, turn, within } from '../../../assets/draw/svg.ts';
import { coin, heaps, METAL } from '../../../assets/draw/treasure.ts';
import { things } from '../../../assets/draw/ui/things.ts';

/** Five tones of the glaze from light to deep, and what it wears on its flank, on a field of 128. */
export const skins = {
  coins: { tones: ['#fff0f4', '#ffb4cf', '#ff7fb0', '#e2468c', '#9c1c62'], emblem: () => coin(64, 64, 54) },
  gems: { tones: ['#f0fdff', '#a8ecff', '#5cc4fa', '#2484e4', '#1446a8'], emblem: things['gem']! },
  cards: { tones: ['#fbffe4', '#d2f78c', '#8edc4c', '#3ea832', '#14682c'], emblem: things['cards']! },
};
type Skin = (typeof skins)['coins'];

const body = oval(196, 186, 156, 122);

const eye = (x: number, y: number, r: number): Svg =>
  path(oval(x, y, r * 0.86, r * 1.12), { fill: '#fff', stroke: INK, 'stroke-width': 4 }) +
  path(oval(x + r * 0.16, y + r * 0.14, r * 0.58, r * 0.76), { fill: INK }) +
  path(oval(x - r * 0.02, y - r * 0.2, r * 0.24), { fill: '#fff' }) +
  path(oval(x + r * 0.38, y + r * 0.44, r * 0.11), { fill: '#fff' });

export function piggy({ tones: [white, light, full, dark, deep], emblem }: Skin): Svg {
  const [near, far] = [
    [light!, full!, dark!],
    [full!, dark!, deep!],
  ];
  const tail = 'M50 170C14 178 6 140 28 134C48 130 46 162 10 152';
  return (
    line(tail, INK, 20) +
    line(tail, full!, 10) +
    solid([
      { d: box(128, 262, 46, 58, 18), c: far },
      { d: box(268, 252, 46, 66, 18), c: far },
      { d: 'M282 96C288 60 316 40 344 40C356 70 350 104 330 126z', c: far },
      { d: box(82, 256, 54, 74, 20), c: near, seam: 6 },
      { d: box(212, 262, 54, 70, 20), c: near, seam: 6 },
      {
        d: body,
        c: [white!, light!, full!, dark!],
        round: [0.4, 0.26, 0.82],
        soft: 10,
        seam: 6,
        gloss: ['M74 140C86 104 122 84 156 82C166 92 152 100 138 104C116 112 102 126 92 146C84 156 72 152 74 140z'],
      },
      { d: 'M206 108C194 74 204 44 224 28C256 42 276 70 274 98C254 114 228 118 206 108z', c: near, seam: 7 },
      { d: 'M222 98C216 80 220 62 229 52C246 62 256 78 256 93C246 99 234 101 222 98z', c: [deep!, dark!, full!], soft: 2, high: 0 },
      { d: oval(332, 206, 52, 42), c: near, round: true, seam: 7, gloss: [oval(320, 180, 22, 8)] },
    ]) +
    within(body, halo(244, 222, 36, '#ff4a7a', 0.6)) +
    path(oval(318, 208, 8, 14) + oval(352, 206, 7, 13), { fill: deep! }) +
    eye(262, 156, 23) +
    eye(320, 144, 19) +
    line('M256 244C270 266 298 268 314 258', INK, 7) +
    turn(-12, 150, 76, path(box(112, 70, 76, 14, 7), { fill: INK, stroke: '#ffd24a', 'stroke-width': 5 })) +
    at(78, 150, 0.8, emblem()) +
    turn(-12, 150, 76, within(box(100, 0, 100, 79), coin(150, 52, 32))) +
    glint(176, 24, 18)
  );
}

/** Each tap adds one. They lie over any piggy. */
export const cracks = {
  1: 'M186 68L174 104L196 126L180 158M174 104L150 116',
  2: 'M180 158L206 190L188 226L204 256M206 190L232 196M46 196L76 206L92 236L126 240',
  3: 'M204 256L186 284L194 306M188 226L156 244L146 282M150 116L120 112L100 134L66 128M196 126L226 128M156 244L126 240',
};
export const crack = (d: string): Svg => at(3, 3, 1, line(d, '#ffffff', 7, { opacity: 0.8 })) + line(d, INK, 8) + line(d, '#ffe46a', 2.5);

/** White, on a field of 100: the scene tints it. */
export const shard = (): Svg =>
  solid(
    [
      {
        d: poly([
          [12, 30],
          [52, 8],
          [62, 34],
          [92, 44],
          [66, 90],
          [44, 68],
          [20, 76],
        ]),
        c: ['#ffffff', '#f4e8f0', '#c8b4c8'],
      },
    ],
    { line: 8 },
  );

/** On a field of 256, its head at the upper left. */
export const hammer = (): Svg =>
  turn(
    -38,
    128,
    128,
    solid([
      { d: box(114, 70, 28, 190, 12), c: ['#f0b070', '#b8642c', '#6c2c14'], dir: [0, 0, 1, 0] },
      { d: box(109, 190, 38, 76, 14), c: ['#ff9c8c', '#f2344a', '#8c0834'], dir: [0, 0, 1, 0], seam: 6 },
      { d: box(58, 20, 140, 72, 14), c: METAL, seam: 6, gloss: [box(80, 27, 96, 18, 9)] },
      { d: box(42, 10, 32, 92, 12), c: METAL, seam: 6 },
      { d: box(182, 10, 32, 92, 12), c: METAL, seam: 6 },
    ]),
  ) + glint(150, 14, 20);

/** A velvet cushion with a gold rim, 460 × 120. */
export const stage = (): Svg =>
  solid([
    { d: 'M20 48V72A210 40 0 0 0 440 72V48z', c: METAL, dir: [0, 0, 1, 0] },
    { d: oval(230, 48, 210, 40), c: ['#c86af4', '#8428d0', '#4a0e90'], round: [0.5, 0.3, 0.7], seam: 6 },
  ]) + each(9, (i) => path(oval(50 + i * 45, 60 + 40 * Math.sqrt(1 - ((i * 45 - 180) / 210) ** 2), 5), { fill: '#fffbe0' }));

/** A board of polished wood, 190 × 30. */
export const plank = (): Svg => solid([{ d: box(5, 5, 180, 18, 8), c: ['#ffd89a', '#d0843c', '#84401c'], soft: 3 }], { line: 7 });

export const heap = (size: number): Svg => heaps[size]!();
