import { INK, type Tones } from '../../../assets/draw/colours.ts';
import { glint } from '../../../assets/draw/light.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { box, oval } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { at, each, line, path, type Svg, turn } from '../../../assets/draw/svg.ts';
import { METAL } from '../../../assets/draw/treasure.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { drawEach, drawing, icon, symbolDrawing } from '../../../assets/package.ts';

const acorn = (): Svg =>
  solid([
    { d: 'M44 116H212Q210 206 128 248Q46 206 44 116z', c: METAL, soft: 14 },
    { d: 'M24 112Q24 44 128 40Q232 44 232 112Q178 138 128 138Q78 138 24 112z', c: ['#ffb86a', '#b8642c', '#5c2408'], seam: 7, soft: 9 },
    { d: 'M116 44Q118 18 142 8L152 24Q140 32 140 44z', c: ['#ffb86a', '#b8642c', '#5c2408'], soft: 3 },
  ]) +
  each(3, (r) => each(6 - r, (i) => line(`M${66 + 24 * i + 12 * r} ${72 + 20 * r}q8 9 16 0`, '#ffe0a8', 5, { opacity: 0.7 }))) +
  glint(92, 170, 30);

/** Bound in moss, with a leaf on its cover. */
const book = (): Svg =>
  turn(
    -8,
    128,
    128,
    solid([
      { d: box(40, 24, 184, 212, 14), c: ['#fffbe8', '#f4e4b8', '#c8a868'] },
      { d: box(26, 16, 184, 212, 16), c: ['#a8e87a', '#4c9c3c', '#1c4c1c'], seam: 7, soft: 10 },
      { d: box(26, 16, 34, 212, 14), c: ['#e0a86a', '#9c5c2c', '#4c240c'], seam: 5, soft: 5 },
    ]) +
      at(74, 58, 0.48, noto('butterfly', 60)) +
      line('M82 200H188', '#ffe48a', 7),
  ) + glint(196, 44, 26);

const paper = ([light, full, dark]: Tones, front: Svg): Svg =>
  solid([{ d: box(7, 7, 172, 234, 20), c: [light, full, dark], soft: 6 }], { line: 10 }) +
  line(box(19, 19, 148, 210, 12), '#ffffff', 3, { opacity: 0.6, 'stroke-dasharray': '9 8' }) +
  front;
const cards = {
  card: () => paper(['#fffdf4', '#fff0cc', '#e0c08a'], ''),
  'card-back': () =>
    paper(
      ['#e0b8ff', '#a45cd8', '#4c1c84'],
      at(45, 52, 0.375, noto('maple-leaf', 40)) +
        each(4, (i) =>
          path(oval(38 + 110 * (i % 2), 40 + 116 * Math.floor(i / 2), 6), { fill: '#ffe08a', stroke: INK, 'stroke-width': 3 }),
        ),
    ),
} as const;

/** Of the book, under the cards: stitched at its edge, and stuck in with tape. */
const page = (): Svg =>
  solid([{ d: box(6, 6, 308, 308, 16), c: ['#fffdf0', '#ffeec8', '#e8c890'], soft: 6 }], { line: 8 }) +
  path(box(20, 20, 280, 280, 10), { fill: 'none', stroke: '#d09a5c', 'stroke-width': 3, 'stroke-dasharray': '10 8' }) +
  [
    [34, 34, -45],
    [286, 34, 45],
    [34, 286, 45],
    [286, 286, -45],
  ]
    .map(([x, y, angle]) => turn(angle!, x!, y!, path(box(x! - 44, y! - 12, 88, 24, 3), { fill: '#ff9ad8', opacity: 0.85 })))
    .join('');

export default [
  {
    machine: 621,
    name: 'Thicket Scrapbook',
    level: 48,
    scenery: 'forest',
    light: 'pink twilight',
    frame: 'crystal',
    symbols: ['fairy-medium-light-skin-tone', 'magic-wand', 'own:butterfly', 'hedgehog', 'open-book'],
    tune: { beatsAMinute: 104, root: 66, scale: 'lydian', lead: 'bell', beat: 'soft', seed: 621 },
    pictures: {
      acorn: symbolDrawing(96, acorn),
      book: symbolDrawing(128, book),
      ...drawEach(cards, '', (draw) => drawing(186, 248, draw, { over: 8 })),
      page: drawing(320, 320, page, { over: 20, slice: [80, 80, 80, 80] }),
      'nibbet-1': icon('fairy-medium-light-skin-tone', 170),
      'nibbet-2': icon('hedgehog', 170),
      'nibbet-3': icon('owl', 170),
      'nibbet-4': icon('fox', 170),
    },
  },
] satisfies Face[];
