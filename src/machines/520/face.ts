import { halo } from '../../../assets/draw/light.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { box, oval, ring } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { at, lin, path, rad, type Svg } from '../../../assets/draw/svg.ts';
import { symbols } from '../../../assets/draw/symbols.ts';
import { coin } from '../../../assets/draw/treasure.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { drawing, symbolDrawing } from '../../../assets/package.ts';
import { bell, run } from '../../../assets/sounds/instruments.ts';
import { effect } from '../../../assets/sounds/track.ts';

/** A disc of bronze with a boss in its middle and studs round its rim. */
const gong = (): Svg =>
  solid([
    { d: oval(128, 128, 112), c: ['#ffe8a0', '#c8782a', '#5c2808'], round: true, soft: 8 },
    { d: oval(128, 128, 84), c: ['#e8a04a', '#a8561c', '#5c2808'], round: true, soft: 6, seam: 6 },
    { d: oval(128, 128, 34), c: ['#fff4c8', '#f0a83a', '#8a4410'], round: true, soft: 6, seam: 6 },
  ]) +
  ring(128, 128, 12, 98)
    .map(([x, y]) => path(oval(x, y, 6), { fill: rad(['#fff4c8', '#c8782a']) }))
    .join('');
const pattern = (light: string, dark: string) => () =>
  path(box(40, 40, 176, 176, 22), { fill: lin([light, dark]), opacity: 0.75 }) +
  path('M74 128H182M128 74V182M74 74H110M146 74H182M74 182H110M146 182H182', {
    stroke: '#2a0608',
    'stroke-width': 12,
    opacity: 0.45,
    fill: 'none',
  });
const carrying = (tier: 'mini' | 'minor' | 'major') => () =>
  halo(128, 128, 126, '#ffe46a', 1) + coin(128, 128, 118) + at(30, 30, 0.77, symbols[tier]());

export default [
  {
    machine: 520,
    name: 'Great Bronze Gong',
    level: 1,
    scenery: 'pagoda',
    light: 'red and gold',
    colours: { panel: ['#1c8a5c', '#063828'] },
    frame: 'brass',
    symbols: ['dragon-face', 'firecracker', 'red-paper-lantern', 'tangerine', 'drum'],
    tune: { beatsAMinute: 100, root: 57, scale: 'dorian', lead: 'pluck', beat: 'hand', seed: 520 },
    moreSymbols: {
      coin: () => halo(128, 128, 124, '#ffd060', 0.7) + coin(128, 128, 118) + at(64, 56, 0.5, noto('dragon-face')),
      'mini-coin': carrying('mini'),
      'minor-coin': carrying('minor'),
      'major-coin': carrying('major'),
      'gong-scatter': () => halo(128, 128, 126, '#ff5a3a', 1) + gong(),
      pattern: pattern('#8a2418', '#5c1410'),
      'dark-pattern': pattern('#5c1c28', '#38101c'),
    },
    pictures: {
      gong: symbolDrawing(230, gong),
      link: drawing(44, 34, () =>
        solid(
          [
            {
              d: 'M16 4H28A13 13 0 0 1 28 30H16A13 13 0 0 1 16 4zM18 12A5 5 0 0 0 18 22H26A5 5 0 0 0 26 12z',
              c: ['#fff4c8', '#e8a83a', '#8a4a10'],
              soft: 3,
            },
          ],
          { line: 5 },
        ),
      ),
    },
    sounds: {
      gong: effect(2.2, -17, (into) => (bell(into, { note: 55, length: 2 }), bell(into, { note: 62, length: 1.6, at: 0.03 }))),
      fan: effect(0.9, -20, (into) => run(into, [69, 72, 76, 81], 0.08, bell, { length: 0.3 })),
    },
  },
] satisfies Face[];
