import { INK, type Tones } from '../colours.ts';
import { glint } from '../light.ts';
import { oval, ring } from '../shapes.ts';
import { type Piece, solid } from '../solid.ts';
import { ink, line, path, rad, turn } from '../svg.ts';
import { METAL } from '../treasure.ts';

const GREEN: Tones = ['#d4f58a', '#4fb84a', '#14703a'];
const flipper = (d: string): Piece => ({ d, c: GREEN, soft: 4 });
const plates = ring(120, 122, 6, 46, -60);

export const oceanSymbols = {
  turtle: () =>
    solid([
      flipper('M176 100C196 84 232 84 238 104C240 126 214 138 186 134z'),
      flipper('M64 78C44 40 54 22 74 30C94 38 108 58 112 74z'),
      flipper('M160 70C176 36 200 34 206 52C210 72 188 92 172 98z'),
      flipper('M62 166C34 190 34 216 56 214C80 210 98 190 104 174z'),
      flipper('M152 176C162 208 188 222 200 206C208 188 188 166 170 152z'),
      flipper('M42 128L14 142L44 146z'),
      { d: oval(120, 122, 80, 64), c: ['#ffd98a', '#c9782a', '#6e3410'], round: true, soft: 8, seam: 7 },
    ]) +
    plates.map(([x, y]) => line(`M120 122L${Math.round(x)} ${Math.round(y)}`, '#6e3410', 6, { opacity: 0.6 })).join('') +
    line(plates.map(([x, y], i) => `${i ? 'L' : 'M'}${Math.round(x)} ${Math.round(y)}`).join('') + 'z', '#6e3410', 6, { opacity: 0.6 }) +
    path(oval(92, 88, 30, 14), { fill: '#fff', opacity: 0.55, transform: 'rotate(-24 92 88)' }) +
    path(oval(214, 102, 6), { fill: INK }) +
    path(oval(212, 100, 2.2), { fill: '#fff' }),
  seahorse: () =>
    solid([
      {
        d: 'M150 26C190 22 208 56 196 84C214 92 226 102 226 112C208 116 186 112 172 108C160 120 178 138 178 164C178 200 148 232 112 230C84 228 74 200 92 188C108 180 122 194 110 204C134 198 142 180 134 162C122 140 92 132 90 96C88 56 112 30 150 26z',
        c: ['#ffe08a', '#ff9a2e', '#d2470f'],
        round: [0.45, 0.2, 0.85],
        soft: 8,
      },
      { d: 'M96 80C62 74 46 96 52 122C62 116 68 118 70 126C78 120 88 122 94 130z', c: ['#ffc0d8', '#f0508a', '#a01a5a'], soft: 4, seam: 6 },
      { d: 'M142 30L132 6L156 18L170 4L176 30z', c: ['#ffc0d8', '#f0508a', '#a01a5a'], soft: 3, seam: 5 },
    ]) +
    line('M112 130L150 118M122 152L168 142M128 176L170 172', '#b03a08', 6, { opacity: 0.45 }) +
    path(oval(164, 64, 11), { fill: '#fff', stroke: INK, 'stroke-width': 4 }) +
    path(oval(166, 65, 5), { fill: INK }),
  starfish: () =>
    turn(
      8,
      128,
      132,
      solid([
        {
          d: 'M128 22C148 22 150 74 164 86C180 94 232 84 238 102C242 120 194 140 186 156C182 174 208 218 190 230C172 240 142 202 128 200C114 202 84 240 66 230C48 218 74 174 70 156C62 140 14 120 18 102C24 84 76 94 92 86C106 74 108 22 128 22z',
          c: ['#ffc2a0', '#ff5a4a', '#b0163c'],
          round: [0.42, 0.3, 0.8],
          soft: 9,
        },
      ]),
      ...ring(128, 132, 5, 50).map(([x, y]) => path(oval(x, y, 9), { fill: '#ffe0b0', opacity: 0.9 })),
      ...ring(128, 132, 5, 76).map(([x, y]) => path(oval(x, y, 6), { fill: '#ffe0b0', opacity: 0.8 })),
      path(oval(128, 132, 13), { fill: '#ffe0b0' }),
      path(oval(116, 60, 6, 18), { fill: '#fff', opacity: 0.6 }),
    ),
  anchor: () =>
    line('M128 34a18 18 0 1 1 -0.1 0z', INK, 30) +
    line('M128 34a18 18 0 1 1 -0.1 0z', '#ffc933', 13) +
    solid([
      {
        d: 'M112 68H144V196C174 192 196 172 200 146L180 150L208 108L236 150L222 150C216 200 180 234 128 238C76 234 40 200 34 150L20 150L48 108L76 150L56 146C60 172 82 192 112 196z',
        c: METAL,
        dir: [0, 0, 0.8, 1],
        soft: 7,
      },
      { d: 'M74 84H182Q190 84 190 94T182 104H74Q66 104 66 94T74 84z', c: METAL, soft: 4, seam: 6 },
    ]) +
    line('M120 116V190', '#fff', 6, { opacity: 0.6 }) +
    glint(196, 62, 26),
  pearl: () =>
    solid([
      { d: 'M22 118C20 62 74 24 128 24C182 24 236 62 234 118C204 138 52 138 22 118z', c: ['#ffd6f0', '#e070c0', '#8a2a86'], soft: 7 },
      { d: 'M26 140C30 200 78 232 128 232C178 232 226 200 230 140C196 118 60 118 26 140z', c: ['#e8a8ea', '#b048b8', '#5c1470'], soft: 7 },
    ]) +
    [-70, -36, 0, 36, 70]
      .map((x) => line(`M${128 + x * 0.9} ${42 + Math.abs(x) * 0.28}L${128 + x * 0.5} 112`, '#8a2a86', 6, { opacity: 0.4 }))
      .join('') +
    path('M36 130C70 106 186 106 220 130C186 160 70 160 36 130z', { fill: '#5c1240', stroke: INK, 'stroke-width': 5 }) +
    ink(oval(128, 128, 46)) +
    path(oval(128, 128, 40), { fill: rad(['#ffffff', '#f4f0ff', '#b4a8ee'], [0.36, 0.3, 0.8]) }) +
    path(oval(112, 110, 12, 8), { fill: '#fff', transform: 'rotate(-30 112 110)' }) +
    glint(190, 58, 26),
};
