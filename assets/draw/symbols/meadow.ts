import { INK, type Tones } from '../colours.ts';
import { GOLD } from '../letters.ts';
import { glint } from '../light.ts';
import { oval, type Point } from '../shapes.ts';
import { type Piece, solid } from '../solid.ts';
import { each, lin, line, path, rad } from '../svg.ts';

const RED: Tones = ['#ff9a8a', '#f0202f', '#8f0626'];
const GREEN: Tones = ['#c8f56a', '#4fb52c', '#146a2a'];
const STRAW: Tones = ['#ffe0a0', '#d9983a', '#8a4f14'];
const BLUE: Tones = ['#b8f0ff', '#3a9af5', '#1a3ac0'];

export const meadowSymbols = {
  sunflower: () => {
    const petal = (i: number): Piece => ({
      d: 'M0 -52C-26 -74 -18 -108 0 -122C18 -108 26 -74 0 -52z',
      c: ['#fff59a', '#ffc81f', '#f08a00'],
      transform: `translate(128 128) rotate(${i * 30})`,
      soft: 4,
    });
    return (
      solid([
        ...Array.from({ length: 12 }, (_, i) => petal(i)),
        { d: oval(128, 128, 58), c: ['#c87a34', '#7a3a12', '#3a1604'], round: true, soft: 6, seam: 6 },
      ]) +
      each(30, (i) => {
        const [angle, r] = [i * 2.4, 8.6 * Math.sqrt(i)];
        return path(oval(128 + r * Math.cos(angle), 128 + r * Math.sin(angle), 4), { fill: '#ffcf6a', opacity: 0.75 });
      }) +
      glint(196, 64, 24)
    );
  },
  ladybug: () => {
    const spots: readonly Point[] = [
      [84, 112],
      [74, 160],
      [104, 196],
      [172, 112],
      [182, 160],
      [152, 196],
    ];
    return (
      line('M98 48C90 30 76 24 62 24M158 48C166 30 180 24 194 24', INK, 9) +
      line('M48 118L20 104M42 156H12M54 196L28 214M208 118L236 104M214 156H244M202 196L228 214', INK, 12) +
      solid([
        { d: oval(128, 74, 50, 40), c: ['#7a6a9a', '#3a2a58', '#180a30'], round: true, soft: 5 },
        {
          d: 'M128 74C196 66 222 120 212 166C202 214 166 234 128 234C90 234 54 214 44 166C34 120 60 66 128 74z',
          c: RED,
          round: true,
          soft: 9,
          seam: 7,
        },
      ]) +
      line('M128 78V230', INK, 7) +
      spots.map(([x, y]) => path(oval(x, y, 14, 15), { fill: INK })).join('') +
      path(oval(106, 62, 11) + oval(150, 62, 11), { fill: '#fff' }) +
      path(oval(108, 64, 5) + oval(148, 64, 5), { fill: INK }) +
      path(oval(82, 96, 22, 10), { fill: '#fff', opacity: 0.75, transform: 'rotate(-36 82 96)' })
    );
  },
  apple: () =>
    solid([
      {
        d: 'M128 74C150 48 214 54 224 118C232 172 190 234 154 232C144 232 138 226 128 226C118 226 112 232 102 232C66 234 24 172 32 118C42 54 106 48 128 74z',
        c: RED,
        round: [0.36, 0.28, 0.85],
        soft: 9,
      },
      { d: 'M0 0C14 -34 52 -42 84 -26C70 8 32 22 0 0z', c: GREEN, transform: 'translate(130 56) rotate(-12)', soft: 3 },
    ]) +
    line('M128 78C128 58 122 44 112 32', INK, 18) +
    line('M128 78C128 58 122 44 112 32', '#a8683a', 9) +
    path('M98 78C116 92 142 92 160 78C148 100 110 100 98 78z', { fill: '#6a0420', opacity: 0.5 }) +
    path(oval(78, 112, 17, 30), {
      fill: lin([
        ['#fff', 0, 0.95],
        ['#fff', 1, 0.15],
      ]),
      transform: 'rotate(22 78 112)',
    }) +
    glint(190, 92, 24),
  basket: () =>
    line('M52 134C52 20 204 20 204 134', INK, 28) +
    line('M52 134C52 20 204 20 204 134', '#d9983a', 15) +
    line('M52 134C52 20 204 20 204 134', '#ffe0a0', 4, { 'stroke-dasharray': '14 12' }) +
    solid([
      { d: oval(92, 114, 32), c: RED, round: true, soft: 5 },
      { d: oval(164, 114, 32), c: ['#fff59a', '#ffc81f', '#e07408'], round: true, soft: 5, seam: 5 },
      { d: oval(128, 104, 34), c: GREEN, round: true, soft: 5, seam: 5 },
      { d: 'M32 128H224L200 228Q128 246 56 228z', c: STRAW, soft: 7, seam: 7 },
      { d: 'M24 118H232Q240 130 232 144H24Q16 130 24 118z', c: STRAW, soft: 5, seam: 6 },
    ]) +
    each(3, (row) => each(7 - row, (i) => line(`M${50 + row * 7 + i * 25} ${166 + row * 22}q8 -11 17 0`, '#7a430e', 6, { opacity: 0.6 }))) +
    path(oval(116, 90, 9, 5), { fill: '#fff', opacity: 0.8 }),
  butterfly: () => {
    const wings = (mirror: 1 | -1) =>
      solid([
        { d: 'M0 -6C26 -92 104 -106 108 -56C110 -14 52 12 0 8z', c: BLUE, transform: `translate(128 128) scale(${mirror} 1)`, soft: 6 },
        {
          d: 'M0 6C54 10 96 40 82 78C64 112 12 78 0 20z',
          c: ['#ffd0f0', '#f060c0', '#8a1a90'],
          transform: `translate(128 128) scale(${mirror} 1)`,
          soft: 6,
          seam: 6,
        },
      ]) +
      path(oval(128 + mirror * 70, 76, 15, 18) + oval(128 + mirror * 52, 186, 12), { fill: '#fff6c0' }) +
      path(oval(128 + mirror * 70, 76, 7, 9), { fill: '#ff8a2e' });
    return (
      wings(1) +
      wings(-1) +
      line('M122 78C116 52 104 42 90 40M134 78C140 52 152 42 166 40', INK, 7) +
      solid(
        [{ d: 'M128 66C144 66 146 92 142 128C140 172 134 200 128 208C122 200 116 172 114 128C110 92 112 66 128 66z', c: GOLD, soft: 4 }],
        { line: 10 },
      ) +
      line('M116 112H140M116 134H140M118 156H138', '#a85406', 5) +
      path(oval(84, 58, 16, 7), {
        fill: rad([
          ['#fff', 0, 0.95],
          ['#fff', 1, 0.3],
        ]),
        transform: 'rotate(-30 84 58)',
      }) +
      glint(208, 58, 22)
    );
  },
};
