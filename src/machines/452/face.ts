import { label } from '../../../assets/draw/letters.ts';
import { halo } from '../../../assets/draw/light.ts';
import { box, oval } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { at, each, path, type Svg } from '../../../assets/draw/svg.ts';
import { symbols } from '../../../assets/draw/symbols.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { drawing, icon, symbolDrawing } from '../../../assets/package.ts';

const [red, paper, steel] = [
  ['#ff9aa8', '#e0304c', '#7a0c24'],
  ['#fffef4', '#f0e4c8', '#b8a078'],
  ['#eaf4ff', '#9ab4cc', '#445c78'],
] as const;

const ball = (): Svg =>
  halo(128, 128, 126, '#bfe8ff', 0.9) +
  solid(
    [
      { d: oval(128, 128, 104), c: red, round: true },
      { d: oval(128, 120, 58), c: paper, seam: 5 },
    ],
    { line: 12 },
  ) +
  label('B', 128, 150, 84, { fill: ['#7a2c40', '#3a1020'] });

/** A small ticket with some of its fields stamped. */
const ticket = (): Svg =>
  solid([{ d: box(6, 6, 136, 164, 14), c: paper, soft: 5 }], { line: 10 }) +
  path(box(18, 18, 112, 24, 7), { fill: '#3a6ab8' }) +
  each(16, (i) =>
    path(box(20 + (i % 4) * 28, 54 + Math.floor(i / 4) * 28, 22, 22, 5), { fill: [2, 5, 7, 8, 13].includes(i) ? '#e0304c' : '#c8d4e0' }),
  );

const seal = (): Svg =>
  path(oval(128, 128, 96), { fill: '#e0304c', opacity: 0.72 }) +
  path(oval(128, 128, 78), { fill: 'none', stroke: '#ffffff', 'stroke-width': 10, opacity: 0.85 }) +
  at(64, 62, 0.5, symbols.diamond());

const locker = (): Svg =>
  solid(
    [
      { d: box(22, 20, 212, 216, 18), c: steel, soft: 8 },
      { d: box(44, 42, 168, 172, 12), c: steel, seam: 6 },
      { d: oval(128, 128, 36), c: ['#fff0a0', '#e0a83a', '#8a5414'], seam: 6, round: true },
    ],
    { line: 12 },
  ) + each(3, (i) => path(box(70, 66 + i * 10, 52, 5, 2), { fill: '#2c3c50', opacity: 0.6 }));

export default [
  {
    machine: 452,
    name: "Jeweller's Bingo",
    level: 95,
    scenery: 'vault',
    light: 'ice white',
    frame: 'crystal',
    symbols: ['ring', 'own:diamond', 'treasure-chest', 'own:ruby', 'own:pearl'],
    tune: { beatsAMinute: 110, root: 66, scale: 'lydian', lead: 'bell', beat: 'soft', seed: 452 },
    moreSymbols: { ball },
    pictures: {
      ticket: drawing(148, 176, ticket),
      seal: symbolDrawing(96, seal),
      chest: icon('treasure-chest', 120),
      diamond: symbolDrawing(120, symbols.diamond),
      locker: symbolDrawing(200, locker),
      jewels: symbolDrawing(
        200,
        () => at(0, 20, 0.62, symbols.ruby()) + at(96, 0, 0.62, symbols.diamond()) + at(56, 96, 0.62, symbols.pearl()),
      ),
      cobweb: icon('spider-web', 180),
    },
  },
] satisfies Face[];
