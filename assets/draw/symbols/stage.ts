import { INK, type Tones } from '../colours.ts';
import { glint } from '../light.ts';
import { box, oval, star } from '../shapes.ts';
import { solid } from '../solid.ts';
import { each, line, path, turn } from '../svg.ts';
import { METAL } from '../treasure.ts';

const RED: Tones = ['#ff9c8c', '#f2344a', '#8a0430'];
const SILK: Tones = ['#8a7ad8', '#43308f', '#1c1050'];
const IVORY: Tones = ['#ffffff', '#fff0dc', '#d8b48a'];

export const stageSymbols = {
  'top-hat': () =>
    turn(
      -10,
      128,
      128,
      solid([
        { d: oval(128, 192, 110, 34), c: SILK },
        { d: 'M58 46Q128 14 198 46L184 186Q128 210 72 186z', c: SILK, dir: [0, 0, 1, 0.4], seam: 6, gloss: [box(76, 58, 16, 76, 8)] },
        { d: 'M68 144Q128 168 188 144L184 186Q128 210 72 186z', c: RED, soft: 3, seam: 5 },
        { d: star(158, 174, 5, 26, 12), c: METAL, soft: 2, seam: 5 },
      ]),
    ) + glint(186, 44, 24),
  guitar: () =>
    turn(
      38,
      128,
      128,
      solid([
        {
          d: 'M128 104C176 96 186 128 172 158C212 196 190 256 128 256C66 256 44 196 84 158C70 128 80 96 128 104z',
          c: RED,
          round: true,
          soft: 7,
        },
        { d: box(116, 16, 24, 146, 4), c: ['#e8a868', '#a85a20', '#5e230b'], soft: 2, seam: 5 },
        { d: box(107, -16, 42, 48, 12), c: METAL, soft: 3, seam: 5 },
        { d: box(100, 212, 56, 16, 6), c: METAL, soft: 2, seam: 5 },
      ]),
      path(oval(128, 178, 21), { fill: INK, stroke: '#ffe08a', 'stroke-width': 5 }),
      each(3, (i) => line(`M${121 + i * 7} 14V218`, '#fff6d8', 2)),
    ),
  trumpet: () =>
    turn(
      -28,
      128,
      128,
      solid([
        { d: box(58, 122, 112, 66, 32), c: METAL, soft: 4 },
        { d: 'M10 104H28V112H150Q204 110 232 62V184Q204 138 150 136H28V144H10z', c: METAL, soft: 5, seam: 6 },
        { d: oval(232, 123, 13, 63), c: ['#a85406', '#f09a10', '#fff6b8'], soft: 3, seam: 5 },
        ...[78, 104, 130].map((x) => ({ d: box(x, 78, 18, 92, 7), c: IVORY, soft: 2, seam: 5 })),
      ]),
    ) + glint(196, 34, 24),
  notes: () =>
    solid([
      {
        d: `M84 52L222 22V172H200V80L106 100V196H84z${oval(68, 198, 38, 30)}${oval(184, 174, 38, 30)}`,
        c: ['#9af0ff', '#27a4f5', '#1440b8'],
        soft: 6,
        gloss: [oval(58, 186, 16, 9), oval(174, 162, 16, 9)],
      },
    ]),
};
