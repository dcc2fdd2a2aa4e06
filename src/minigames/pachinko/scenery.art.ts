/** What lies behind the boards: 1600 × 1600, of which every screen shows the middle. */

import { firework, halo, rays } from '../../../assets/draw/light.ts';
import { random } from '../../../assets/draw/random.ts';
import { box, oval } from '../../../assets/draw/shapes.ts';
import { at, each, lin, line, path, rad, type Stop, type Svg } from '../../../assets/draw/svg.ts';
import type { Background } from './theme.ts';

interface Scenery {
  readonly sky: readonly Stop[];
  readonly far: string;
  readonly near: string;
  readonly water: readonly Stop[];
  readonly light: string;
  readonly lanterns: readonly [string, string];
  readonly isHot: boolean;
  readonly fireworks: readonly string[];
}
export const sceneries: Readonly<Record<Background, Scenery>> = {
  Regular: {
    sky: ['#081038', '#123c78', '#2c88a0', '#f0a878'],
    far: '#1c4c74',
    near: '#0a2040',
    water: ['#2c6c8c', '#0a2448'],
    light: '#fff0c8',
    lanterns: ['#ffd08a', '#f0582c'],
    isHot: false,
    fireworks: [],
  },
  Deluxe: {
    sky: ['#180430', '#4c1080', '#b03ca0', '#ffb47a'],
    far: '#5c1c80',
    near: '#240840',
    water: ['#8c2c90', '#240840'],
    light: '#ffe8a0',
    lanterns: ['#fff0a0', '#f0ac1c'],
    isHot: false,
    fireworks: ['#ffd23a', '#ff6aa8', '#6ae0ff', '#fff6c0'],
  },
  RegularV2: {
    sky: ['#1c0414', '#5c0c1c', '#c8341c', '#ffb03a'],
    far: '#5c1420',
    near: '#200810',
    water: ['#ff8a1c', '#8c1410'],
    light: '#ffc43a',
    lanterns: ['#ffc06a', '#d8280c'],
    isHot: true,
    fireworks: [],
  },
  DeluxeV2: {
    sky: ['#3c0818', '#a81c1c', '#ff7a1c', '#fff0a0'],
    far: '#8c2018',
    near: '#3c0c14',
    water: ['#ffe04a', '#e04c0c'],
    light: '#fff6c8',
    lanterns: ['#fffbe0', '#ffb01c'],
    isHot: true,
    fireworks: ['#fff6c0', '#ffd23a', '#ff8a3a'],
  },
};

const ridge = (top: number, height: number, seed: number): string => {
  const chance = random(seed);
  const points = Array.from({ length: 17 }, (_, i) => `${i * 100} ${top - height * (0.25 + 0.75 * chance())}`);
  return `M0 ${top + 200}L${points.join('L')}L1600 ${top + 200}z`;
};

/** A temple with so many roofs. */
const pagoda = (x: number, y: number, scale: number, floors: number, tone: string, light: string): Svg =>
  at(
    x,
    y,
    scale,
    path(`M-4 ${-floors * 70 - 60}h8v70h-8z`, { fill: tone }),
    each(floors, (i) => {
      const width = 70 + i * 16;
      const top = -(floors - i) * 70;
      return (
        path(box(-width * 0.55, top + 22, width * 1.1, 50), { fill: tone }) +
        [-0.3, 0, 0.3].map((part) => path(box(part * width * 1.1 - 7, top + 36, 14, 22, 3), { fill: light, opacity: 0.85 })).join('') +
        path(
          `M${-width - 24} ${top + 28}Q${-width * 0.5} ${top + 16} 0 ${top - 8}Q${width * 0.5} ${top + 16} ${width + 24} ${top + 28}Q0 ${top + 18} ${-width - 24} ${top + 28}z`,
          { fill: tone },
        )
      );
    }),
  );

const string = (from: number, to: number, y: number, sag: number, [light, full]: readonly [string, string]): Svg => {
  const along = (part: number) => [from + (to - from) * part, y + 4 * sag * part * (1 - part)] as const;
  const count = 7;
  return (
    line(`M${from} ${y}Q${(from + to) / 2} ${y + 2 * sag} ${to} ${y}`, '#14060c', 4) +
    each(count, (i) => {
      const [x, top] = along((i + 0.5) / count);
      return (
        halo(x, top + 34, 76, full, 0.55) +
        path(oval(x, top + 34, 24, 29), { fill: rad([light, full], [0.5, 0.45, 0.6]), stroke: '#3c0c10', 'stroke-width': 3 }) +
        path(box(x - 11, top + 3, 22, 7, 2), { fill: '#3c0c10' }) +
        path(box(x - 11, top + 59, 22, 7, 2), { fill: '#3c0c10' })
      );
    })
  );
};

const volcano = (tone: string, [glow, deep]: readonly [string, string]): Svg =>
  halo(800, 640, 420, glow, 0.8) +
  path('M330 1080L690 640Q730 660 800 652Q870 660 910 640L1270 1080z', { fill: lin(['#7c2418', tone]) }) +
  path(
    'M690 640Q730 660 800 652Q870 660 910 640L930 664Q900 690 880 740Q860 700 836 700Q812 790 796 860Q780 770 760 716Q730 690 700 760Q690 690 668 668z',
    { fill: lin([glow, deep]) },
  ) +
  each(40, (i) => path(oval(420 + ((i * 197) % 780), 260 + ((i * 131) % 420), 3 + (i % 4)), { fill: glow, opacity: 0.4 + (i % 5) * 0.12 }));

/** What the cabinet stands on, down to the lower edge of the highest screen. */
const jetty = (light: string): Svg =>
  path(box(0, 1190, 1600, 410), { fill: lin(['#8c5638', ['#5c3028', 0.3], '#2c141c']) }) +
  each(19, (i) => line(`M${800 + (i - 9) * 94} 1196L${800 + (i - 9) * 190} 1600`, '#2c1218', 5)) +
  path(box(0, 1186, 1600, 14), { fill: lin(['#e0a070', '#7c4830']), stroke: '#2c1218', 'stroke-width': 4 }) +
  halo(800, 1270, 620, light, 0.22);

export function ground(name: Background): () => Svg {
  const { sky, far, near, water, light, lanterns, isHot, fireworks } = sceneries[name];
  return () =>
    path(box(0, 0, 1600, 1600), { fill: lin(sky.map((tone, i) => [tone as string, [0.12, 0.34, 0.55, 0.7][i]!] as const)) }) +
    each(isHot ? 0 : 70, (i) =>
      path(oval((i * 271) % 1600, (i * 97) % 620, 1.6 + (i % 3)), { fill: '#ffffff', opacity: 0.35 + (i % 4) * 0.12 }),
    ) +
    // A moon would peep out behind the cabinet.
    (isHot ? rays(800, 640, 1000, 22, light, 0.2) : halo(800, 600, 520, light, 0.5)) +
    fireworks
      .map((colour, i) => firework([330, 1240, 560, 1080][i]!, [480, 430, 300, 640][i]!, [170, 190, 120, 110][i]!, colour))
      .join('') +
    path(ridge(1030, 190, isHot ? 4 : 9), { fill: far }) +
    (isHot ? volcano(near, [light, '#e0380c']) : '') +
    pagoda(300, 1090, 1.25, 4, near, light) +
    pagoda(1330, 1100, 1.5, 5, near, light) +
    pagoda(1080, 1080, 0.8, 3, near, light) +
    path(ridge(1120, 90, isHot ? 12 : 21), { fill: near }) +
    path(box(0, 1110, 1600, 490), { fill: lin([...water]) }) +
    each(34, (i) =>
      path(box(((i * 317) % 1500) - 20, 1130 + ((i * 53) % 430), 60 + ((i * 37) % 140), 5, 2), {
        fill: light,
        opacity: 0.1 + (i % 4) * 0.06,
      }),
    ) +
    jetty(light) +
    string(-60, 820, 330, 70, lanterns) +
    string(780, 1660, 330, 70, lanterns) +
    string(-200, 660, 700, 90, lanterns) +
    string(940, 1800, 700, 90, lanterns) +
    path(box(0, 0, 1600, 1600), {
      fill: rad(
        [
          ['#04020c', 0, 0],
          ['#04020c', 0.6, 0.1],
          ['#04020c', 1, 0.62],
        ],
        [0.5, 0.5, 0.72],
      ),
    });
}
