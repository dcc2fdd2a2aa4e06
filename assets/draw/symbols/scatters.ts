/** Each kind of world has a scatter of its own. Players know it by its light and its blue band. */
import type { Theme } from '../../themes.ts';
import { INK } from '../colours.ts';
import { bevel, glint, halo } from '../light.ts';
import { box, oval, type Point, star } from '../shapes.ts';
import { solid } from '../solid.ts';
import { ink, line, path, rad, type Svg, turn } from '../svg.ts';
import { METAL } from '../treasure.ts';
import { ribbonWord } from './specials.ts';

const shell = (): Svg => {
  const ribs = 7;
  const tips = Array.from({ length: ribs + 1 }, (_, i): Point => {
    const angle = Math.PI * (1.06 - (1.12 * i) / ribs);
    return [Math.round(128 + 104 * Math.cos(angle)), Math.round(150 - 112 * Math.sin(angle))];
  });
  const scallops = tips.slice(1).map(([x, y], i) => {
    const [mx, my] = [(tips[i]![0] + x) / 2 - 128, (tips[i]![1] + y) / 2 - 150];
    const out = 1 + 26 / Math.hypot(mx, my);
    return `Q${Math.round(128 + mx * out)} ${Math.round(150 + my * out)} ${x} ${y}`;
  });
  const rib = ([x, y]: Point) =>
    line(`M128 180L${x} ${y}`, '#b02a78', 6, { opacity: 0.6 }) + line(`M124 176L${x - 5} ${y + 2}`, '#fff', 4, { opacity: 0.6 });
  return (
    solid([{ d: `M112 186L${tips[0]!.join(' ')}${scallops.join('')}L144 186z`, c: ['#ffe3f4', '#ff8fc8', '#c2307f'], soft: 7 }]) +
    tips.slice(1, -1).map(rib).join('') +
    ink(oval(128, 140, 42)) +
    path(oval(128, 140, 37), { fill: rad(['#ffffff', '#e4f2ff', '#9fb6ee'], [0.36, 0.3, 0.8]), filter: bevel(5, '#5a5fc0', 0.9, 0.5) }) +
    glint(114, 124, 22)
  );
};
const heart = (cx: number, cy: number, r: number) =>
  `M${cx} ${cy + r}C${cx - 1.9 * r} ${cy - 0.2 * r} ${cx - 0.7 * r} ${cy - 1.5 * r} ${cx} ${cy - 0.55 * r}C${cx + 0.7 * r} ${cy - 1.5 * r} ${cx + 1.9 * r} ${cy - 0.2 * r} ${cx} ${cy + r}z`;
const smile = (y: number) => path(oval(106, y, 7, 10) + oval(150, y, 7, 10), { fill: INK }) + line(`M104 ${y + 24}q24 22 48 0`, INK, 7);

const emblems: Readonly<Record<Theme['scene'], () => Svg>> = {
  ocean: shell,
  city: () =>
    solid([
      { d: star(128, 118, 5, 110, 56), c: METAL, soft: 6 },
      { d: star(128, 118, 5, 72, 36), c: ['#ffb0e8', '#ff3fa8', '#a80868'], round: true, soft: 4, seam: 5 },
    ]),
  desert: () =>
    solid([
      { d: star(128, 114, 12, 106, 72), c: ['#ffc45a', '#ff7a1e', '#d0340c'] },
      { d: oval(128, 114, 64), c: METAL, round: true, seam: 6 },
    ]) + smile(102),
  candy: () =>
    solid([{ d: heart(128, 110, 92), c: ['#ffb8c8', '#ff2e62', '#a00438'], round: true, soft: 8, gloss: [oval(84, 64, 22, 14)] }]),
  jungle: () =>
    solid([
      ...[3, 2, 1, 0].map((step) => ({ d: box(88 - step * 22, 58 + step * 32, 80 + step * 44, 38, 5), c: METAL, soft: 3, seam: 5 })),
      { d: star(128, 40, 4, 30, 20), c: ['#b0ffd8', '#1fb87a', '#06604a'], soft: 3, seam: 5 },
      { d: 'M106 186V128a22 22 0 0 1 44 0V186z', c: ['#1fb87a', '#06604a', '#043a30'], soft: 2, seam: 5 },
    ]),
  ice: () =>
    solid([
      { d: 'M140 50Q60 50 14 130L62 118L26 176L84 150L76 190L170 150z', c: ['#ffb0f0', '#a860ff', '#4a7cff'], dir: [1, 0, 0, 1] },
      { d: star(156, 96, 5, 84, 42, -78), c: METAL, round: true, seam: 6 },
    ]),
  meadow: () =>
    solid(
      [45, 135, 225, 315].map((angle) => ({
        d: heart(128, 56, 50),
        transform: `rotate(${angle} 128 106)`,
        c: ['#c8ff7a', '#3ec42a', '#0f7a24'],
        seam: 5,
      })),
    ),
  castle: () =>
    solid([
      { d: 'M150 14A96 96 0 1 0 226 140A74 74 0 0 1 150 14z', c: METAL, round: true, soft: 7 },
      { d: star(182, 82, 5, 40, 19), c: ['#ffffff', '#bfeaff', '#5aa0f0'], soft: 3 },
    ]),
  stage: () =>
    turn(
      -12,
      128,
      110,
      solid([
        { d: 'M22 50H234V88a22 22 0 0 0 0 44V170H22V132a22 22 0 0 0 0-44z', c: METAL },
        { d: box(58, 66, 140, 88, 12), c: ['#ff9c8c', '#f2344a', '#8a0430'], soft: 3, seam: 5 },
        { d: star(128, 112, 5, 38, 18), c: METAL, soft: 2, seam: 5 },
      ]),
    ),
  cave: () =>
    solid(
      [-48, 48, -24, 24, 0].map((angle) => ({
        d: `M112 196L102 ${56 + Math.abs(angle)}L128 ${14 + Math.abs(angle)}L154 ${56 + Math.abs(angle)}L144 196z`,
        transform: `rotate(${angle} 128 196)`,
        c: ['#ffd8ff', '#d05aff', '#5a14b8'],
        dir: [0, 0, 1, 0.5] as const,
        seam: 5,
      })),
    ),
};

export const scatter = ({ scene }: Theme): Svg =>
  halo(128, 120, 126, '#8ff5ff', 0.9) +
  emblems[scene]() +
  glint(206, 50, 24) +
  ribbonWord('SCATTER', 46, ['#46c8ff', '#1766d8', '#0d2f92']);
