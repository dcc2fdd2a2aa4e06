import { INK, type Tones } from '../colours.ts';
import { glint } from '../light.ts';
import { box, oval } from '../shapes.ts';
import { solid } from '../solid.ts';
import { each, group, line, path, turn } from '../svg.ts';
import { METAL } from '../treasure.ts';

const WOOD: Tones = ['#e8a45a', '#a8602a', '#5a2a0c'];
const JADE: Tones = ['#a8ffd0', '#1fb47a', '#06604a'];
const FEATHER = {
  red: ['#ff9a7a', '#f0303a', '#9a0a30'],
  blue: ['#8ad8ff', '#2080f0', '#0c3aa0'],
  gold: ['#fff08a', '#ffb81f', '#e07408'],
} as const;

export const jungleSymbols = {
  mask: () =>
    solid([
      {
        d: 'M60 84C36 48 52 18 76 22C92 26 98 44 104 56C108 30 116 12 128 12C140 12 148 30 152 56C158 44 164 26 180 22C204 18 220 48 196 84z',
        c: FEATHER.red,
        soft: 5,
      },
      { d: 'M52 78C92 62 164 62 204 78C214 132 200 222 128 244C56 222 42 132 52 78z', c: METAL, dir: [0, 0, 0.6, 1], soft: 8, seam: 7 },
    ]) +
    path('M66 104Q94 88 116 112Q96 134 72 124z', { fill: INK }) +
    path('M190 104Q162 88 140 112Q160 134 184 124z', { fill: INK }) +
    path(oval(96, 112, 9), { fill: '#5affb0' }) +
    path(oval(160, 112, 9), { fill: '#5affb0' }) +
    solid([{ d: 'M118 108H138L150 160Q128 172 106 160z', c: JADE, soft: 4 }], { line: 7, drop: false }) +
    path('M84 182Q128 168 172 182Q160 214 128 218Q96 214 84 182z', { fill: INK }) +
    each(5, (i) => path(box(94 + i * 14, 183, 11, 13, 2), { fill: '#fffbe0' })) +
    line('M70 146L92 156M186 146L164 156M74 164L94 170M182 164L162 170', '#f0303a', 7) +
    glint(194, 84, 24),
  drum: () =>
    solid([
      { d: 'M46 72L66 216Q128 248 190 216L210 72z', c: WOOD, dir: [0, 0, 1, 0.3], soft: 7 },
      { d: oval(128, 70, 84, 36), c: ['#fffbe4', '#ffe3b0', '#d8a060'], soft: 5, seam: 7 },
    ]) +
    line('M50 102L82 212L112 116L128 228L144 116L174 212L206 102', '#fff0c8', 7) +
    line('M48 92Q128 136 208 92', '#f0303a', 12) +
    line('M64 206Q128 238 192 206', '#f0303a', 12) +
    path(oval(104, 60, 34, 10), { fill: '#fff', opacity: 0.7 }) +
    turn(
      -32,
      190,
      50,
      solid(
        [
          { d: box(182, -12, 14, 92, 7), c: WOOD, soft: 3 },
          { d: oval(189, 82, 17), c: FEATHER.red, round: true, soft: 4 },
        ],
        { line: 8 },
      ),
    ),
  parrot: () =>
    solid([
      { d: 'M96 176L62 246L92 238L104 250L132 190z', c: FEATHER.blue, soft: 4 },
      {
        d: 'M88 66C96 26 148 14 178 40C200 60 196 92 186 118C180 166 150 208 112 206C70 202 62 150 74 116C78 100 84 84 88 66z',
        c: FEATHER.red,
        round: [0.4, 0.25, 0.85],
        soft: 8,
      },
      { d: 'M96 112C128 108 148 140 138 172C130 202 106 222 82 224C70 190 70 140 96 112z', c: FEATHER.blue, soft: 5, seam: 6 },
      { d: 'M92 116C114 116 126 134 122 152C108 150 88 146 82 140z', c: FEATHER.gold, soft: 3, seam: 4 },
      { d: 'M176 46C208 44 226 66 216 98C206 92 194 90 182 92z', c: ['#fff6c0', '#ffc933', '#a85406'], soft: 4, seam: 6 },
    ]) +
    path(oval(156, 62, 20, 18), { fill: '#fff' }) +
    path(oval(160, 62, 9), { fill: INK }) +
    path(oval(157, 58, 3), { fill: '#fff' }) +
    line('M92 170L116 178M88 190L108 198', '#0c3aa0', 5, { opacity: 0.6 }),
  orchid: () => {
    const petal = (degrees: number, size: number) =>
      group(
        { transform: `rotate(${degrees} 128 122) translate(128 122) scale(${size})` },
        solid([{ d: 'M0 0C-52 -18 -56 -84 0 -108C56 -84 52 -18 0 0z', c: ['#ffe0fa', '#f078d8', '#a02a9a'], soft: 6 }], {
          line: 13,
          drop: false,
        }),
        line('M0 -20V-76M-10 -24L-22 -62M10 -24L22 -62', '#a02a9a', 4, { opacity: 0.5 }),
      );
    return (
      [0, 120, 240].map((degrees) => petal(degrees, 0.98)).join('') +
      [62, -62].map((degrees) => petal(degrees, 1.06)).join('') +
      solid([{ d: 'M128 110C160 118 168 150 128 186C88 150 96 118 128 110z', c: ['#ffd0a0', '#ff3a7a', '#8a0a50'], soft: 5 }], {
        line: 9,
      }) +
      solid([{ d: oval(128, 116, 17, 14), c: FEATHER.gold, round: true, soft: 3 }], { line: 7 }) +
      glint(194, 58, 24)
    );
  },
  cocoa: () =>
    turn(
      -28,
      128,
      128,
      solid([
        {
          d: 'M128 16C178 40 194 96 190 138C186 186 160 230 128 242C96 230 70 186 66 138C62 96 78 40 128 16z',
          c: ['#ffb86a', '#d2601e', '#701c08'],
          round: [0.36, 0.3, 0.8],
          soft: 9,
        },
      ]),
      line('M128 26C112 90 112 176 128 234M102 38C82 96 82 176 104 222M154 38C174 96 174 176 152 222', '#701c08', 7, { opacity: 0.5 }),
      solid(
        [
          {
            d: 'M128 60C158 74 166 108 162 136C158 168 146 194 128 204C110 194 98 168 94 136C90 108 98 74 128 60z',
            c: ['#fffbe8', '#ffe9c8', '#d8a878'],
            soft: 5,
          },
        ],
        { line: 9, drop: false },
      ),
      ...[86, 118, 150, 180].map((y, i) =>
        solid([{ d: oval(128 + (i % 2 ? 9 : -9), y, 20, 15), c: ['#c88a5a', '#7a3a18', '#3a1404'], round: true, soft: 3 }], {
          line: 6,
          drop: false,
        }),
      ),
      path(oval(86, 92, 7, 26), { fill: '#fff', opacity: 0.55, transform: 'rotate(14 86 92)' }),
    ),
};
