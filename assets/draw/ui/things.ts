import { COLOURS, FRAME, INK, lighter } from '../colours.ts';
import { GOLD, SILVER } from '../letters.ts';
import { shadow } from '../light.ts';
import { box, oval, ring, star } from '../shapes.ts';
import { solid } from '../solid.ts';
import { at, each, group, ink, lin, line, path, rad, round2 as n, type Svg } from '../svg.ts';
import { gems } from '../symbols/gems.ts';
import { chest, coin, METAL } from '../treasure.ts';

const wheelFields = ['#f0303f', '#ffc01e', '#2aa845', '#2a8ef0', '#9a44ee', '#ff8a1e', '#ee3fb0', '#1fc4c0'];
const card = (degrees: number, colour: string, suit: string) =>
  group(
    { transform: `rotate(${degrees} 64 120)` },
    path(box(36, 16, 56, 84, 8), { fill: '#fff', stroke: INK, 'stroke-width': 5 }),
    path(box(41, 21, 46, 74, 5), { fill: lin([lighter(colour, 0.35), colour]) }),
    path(suit, { fill: '#fff' }),
  );
const wood = ['#ffdf9a', '#d89a4a', '#8a4f1c'];
const silver = ['#ffffff', '#b9c6e6', '#8796c2'];
const pink = ['#ff9ac4', '#e0558f', '#a02a66'];
const handles = 'M34 26H16C14 52 28 64 44 66M94 26H112C114 52 100 64 84 66';
const shackle = 'M42 62V42A22 22 0 0 1 86 42V62';

/** What the player can own, open or go to, 128 × 128. */
export const things: Readonly<Record<string, () => Svg>> = {
  chest: () => at(0, 0, 0.5, chest(false)),
  'chest-open': () => at(0, 0, 0.5, chest(true)),
  gem: () => at(0, 0, 0.5, gems.sapphire()),
  wheel: () =>
    ink(oval(64, 66, 56), 0, { filter: shadow(3, 3, 0.5) }) +
    path(oval(64, 66, 53), { fill: lin(FRAME) }) +
    ink(oval(64, 66, 45)) +
    wheelFields
      .map((colour, i) => {
        const [from, to] = [i * 45 - 22.5, i * 45 + 22.5].map((degrees) => {
          const angle = (degrees * Math.PI) / 180;
          return `${n(64 + 43 * Math.cos(angle))} ${n(66 + 43 * Math.sin(angle))}`;
        });
        return path(`M64 66L${from}A43 43 0 0 1 ${to}z`, {
          fill: lin([lighter(colour, 0.25), colour]),
          stroke: '#fff3b0',
          'stroke-width': 1.6,
        });
      })
      .join('') +
    path(
      ring(64, 66, 12, 49, 0)
        .map(([x, y]) => oval(x, y, 2.6))
        .join(''),
      { fill: '#fffde8' },
    ) +
    ink(oval(64, 66, 13)) +
    path(oval(64, 66, 11), { fill: rad(['#fffbd0', '#ffcf3f', '#c06a08'], [0.4, 0.3, 0.8]) }) +
    path(star(64, 66, 5, 7, 3.2), { fill: '#fff' }) +
    solid([{ d: 'M50 4H78L64 32z', c: ['#ff9c8c', '#f2344a', '#8a0630'], soft: 2 }], { line: 6, drop: false }) +
    path('M24 50A42 42 0 0 1 74 26L66 52L48 60z', { fill: '#fff', opacity: 0.18 }),
  cards: () =>
    group(
      { filter: shadow(3, 3, 0.45) },
      card(-24, '#2a8ef0', star(64, 58, 4, 18, 8)),
      card(0, '#9a44ee', star(64, 58, 5, 18, 8)),
      card(24, '#f0303f', 'M64 76C46 62 44 54 46 50C50 40 62 42 64 50C66 42 78 40 82 50C84 54 82 62 64 76z'),
    ),
  clock: () =>
    solid(
      [
        { d: oval(64, 68, 48), c: METAL, soft: 4 },
        { d: box(54, 4, 20, 18, 5), c: METAL, soft: 2 },
      ],
      { line: 8 },
    ) +
    ink(oval(64, 68, 38)) +
    path(oval(64, 68, 35), { fill: rad(['#ffffff', '#e4ecff', '#b6c2ea'], [0.4, 0.3, 0.8]) }) +
    path(
      ring(64, 68, 12, 29)
        .map(([x, y]) => oval(x, y, 2))
        .join(''),
      { fill: '#4a3a7a' },
    ) +
    line('M64 44V68L80 78', '#3a1a6a', 7) +
    path(oval(64, 68, 5), { fill: '#f0303f' }),
  lock: () =>
    line(shackle, INK, 24, { 'stroke-linecap': 'butt' }) +
    line(shackle, lin(SILVER), 13, { 'stroke-linecap': 'butt' }) +
    solid([{ d: box(22, 54, 84, 62, 13), c: METAL, soft: 4 }], { line: 8 }) +
    path('M64 70a10 10 0 0 1 6 18l3 16h-18l3 -16a10 10 0 0 1 6 -18z', { fill: '#4a1b08' }),
  gift: () =>
    solid(
      [
        { d: box(20, 54, 88, 62, 8), c: ['#ff8aa0', '#ee2a5c', '#8f0638'], soft: 4 },
        { d: box(12, 38, 104, 26, 7), c: ['#ffa8b8', '#f53c68', '#a80a44'], soft: 3, seam: 5 },
        { d: box(53, 38, 22, 78, 2), c: METAL, soft: 2 },
        { d: 'M64 38C40 40 22 26 32 14C44 4 60 20 64 38z', c: METAL, soft: 3, seam: 4 },
        { d: 'M64 38C88 40 106 26 96 14C84 4 68 20 64 38z', c: METAL, soft: 3, seam: 4 },
      ],
      { line: 8 },
    ),
  trophy: () =>
    line(handles, INK, 17, { 'stroke-linecap': 'butt' }) +
    line(handles, '#ffbe22', 8, { 'stroke-linecap': 'butt' }) +
    solid(
      [
        {
          d: 'M30 12H98C98 50 88 74 72 80V96H88Q94 96 94 104V116H34V104Q34 96 40 96H56V80C40 74 30 50 30 12z',
          c: METAL,
          dir: [0, 0, 0.7, 1],
          soft: 4,
        },
      ],
      { line: 8 },
    ) +
    path(star(64, 44, 5, 18, 8), { fill: '#fffbe0', stroke: '#b35504', 'stroke-width': 2 }),
  shield: () =>
    solid([{ d: 'M64 8C82 20 100 22 112 22C114 70 100 102 64 120C28 102 14 70 16 22C28 22 46 20 64 8z', c: METAL, soft: 4 }], { line: 8 }) +
    path('M64 21C78 30 92 33 101 33C101 70 90 95 64 108C38 95 27 70 27 33C36 33 50 30 64 21z', {
      fill: lin(['#6ad0ff', '#1c6ce0', '#0b2f90']),
      stroke: INK,
      'stroke-width': 3,
    }) +
    path('M38 76L34 46L50 58L64 38L78 58L94 46L90 76z', { fill: lin(GOLD), stroke: INK, 'stroke-width': 3, 'stroke-linejoin': 'round' }),
  scroll: () =>
    solid(
      [
        { d: box(28, 14, 74, 98, 6), c: ['#fffbe4', '#ffe9b0', '#e0b066'], soft: 3 },
        { d: box(16, 6, 96, 18, 9), c: wood, soft: 2, seam: 4 },
        { d: box(16, 104, 96, 18, 9), c: wood, soft: 2, seam: 4 },
      ],
      { line: 8 },
    ) +
    each(3, (i) => {
      const y = 38 + i * 22;
      return (
        path(box(40, y, 13, 13, 3), { fill: i < 2 ? '#2aa845' : '#fff', stroke: '#7a4a1c', 'stroke-width': 2 }) +
        path(box(59, y + 4, 32, 6, 3), { fill: '#a8702e' }) +
        (i < 2 ? line(`M42 ${y + 6}l4 4l6 -8`, '#fff', 2.6) : '')
      );
    }),
  pig: () =>
    solid(
      [
        { d: box(34, 88, 16, 26, 6), c: pink, soft: 2 },
        { d: box(80, 88, 16, 26, 6), c: pink, soft: 2 },
        { d: oval(62, 68, 48, 38), c: ['#ffd0e4', '#ff82b4', '#c23a78'], round: true },
        { d: 'M78 36L104 22L102 52z', c: ['#ffb0d0', '#f06aa4', '#b03474'], soft: 2, seam: 4 },
        { d: oval(106, 70, 13, 16), c: ['#ffc0da', '#f57aac', '#c0407c'], soft: 2, seam: 4 },
      ],
      { line: 8 },
    ) +
    path(oval(103, 70, 2.6, 4) + oval(110, 70, 2.6, 4), { fill: '#8a2056' }) +
    path(oval(86, 58, 5), { fill: INK }) +
    path(oval(84.5, 56, 1.8), { fill: '#fff' }) +
    ink(box(44, 36, 30, 6, 3)) +
    coin(59, 18, 18) +
    path(oval(42, 56, 12, 7), { fill: '#fff', opacity: 0.6, transform: 'rotate(-30 42 56)' }),
  bag: () =>
    solid(
      [
        { d: 'M48 34C14 52 6 122 64 120C122 122 114 52 80 34z', c: ['#e0a05a', '#a85f24', '#5e2c0c'], round: true },
        { d: 'M44 12C54 20 74 20 84 12C92 18 84 30 80 36H48C44 30 36 18 44 12z', c: ['#f0b874', '#b56a2c', '#6e3510'], soft: 3, seam: 4 },
        { d: box(42, 32, 44, 10, 5), c: METAL, soft: 2, seam: 4 },
      ],
      { line: 8 },
    ) + coin(64, 80, 24),
  calendar: () =>
    solid(
      [
        { d: box(14, 20, 100, 96, 12), c: ['#ffffff', '#eee6ff', '#b8a8e0'], soft: 4 },
        { d: 'M26 20H102Q114 20 114 32V50H14V32Q14 20 26 20z', c: [COLOURS.red[0], COLOURS.red[1], '#a80a3c'], soft: 3 },
        { d: box(36, 8, 10, 26, 5), c: METAL, soft: 1.5, seam: 4 },
        { d: box(82, 8, 10, 26, 5), c: METAL, soft: 1.5, seam: 4 },
      ],
      { line: 8 },
    ) + path(star(64, 83, 5, 25, 11.5), { fill: lin(GOLD), stroke: '#a84c02', 'stroke-width': 3, 'stroke-linejoin': 'round' }),
};

/** What can go wrong, 128 × 128. */
export const troubles: Readonly<Record<string, () => Svg>> = {
  warning: () =>
    solid([{ d: 'M64 12Q72 12 77 21L117 94Q124 112 106 114H22Q4 112 11 94L51 21Q56 12 64 12z', c: METAL, soft: 5 }], { line: 8 }) +
    path('M54 42Q64 34 74 42L69 76Q64 82 59 76z', { fill: '#4a1b08' }) +
    path(oval(64, 93, 7.5), { fill: '#4a1b08' }),
  plug: () =>
    line('M6 110C10 78 24 84 36 74M92 54C104 44 118 50 122 18', INK, 18) +
    line('M6 110C10 78 24 84 36 74M92 54C104 44 118 50 122 18', '#7a8af0', 9) +
    group(
      { transform: 'rotate(-38 64 64)' },
      solid(
        [
          { d: box(58, 48, 18, 9, 3), c: silver, soft: 2 },
          { d: box(58, 71, 18, 9, 3), c: silver, soft: 2 },
          { d: 'M22 64C22 44 36 40 58 40V88C36 88 22 84 22 64z', c: COLOURS.red.slice(0, 3), soft: 4, seam: 4 },
          { d: 'M108 64C108 44 100 40 86 40V88C100 88 108 84 108 64z', c: COLOURS.blue.slice(0, 3), soft: 4, seam: 4 },
        ],
        { line: 8 },
      ),
    ) +
    line('M64 22L60 8M84 30L94 18M44 30L32 20', '#ffe46a', 6),
  cloud: () =>
    solid(
      [
        {
          d: 'M34 88C8 88 6 52 32 50C32 18 76 12 84 40C104 32 126 48 118 70C114 84 104 88 96 88z',
          c: ['#ffffff', '#d4ecff', '#7ab4f0'],
          soft: 6,
        },
      ],
      { line: 8 },
    ) + solid([{ d: 'M54 62H74V86H90L64 118L38 86H54z', c: COLOURS.green.slice(0, 3), soft: 3 }], { line: 8 }),
};
