import { INK, type Tones } from '../../../assets/draw/colours.ts';
import { glint } from '../../../assets/draw/light.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { box, oval } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { at, each, line, path, type Svg, turn } from '../../../assets/draw/svg.ts';
import { METAL } from '../../../assets/draw/treasure.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { icon, symbolDrawing } from '../../../assets/package.ts';

/** The same symbol on a plate of gold. */
const golden = (name: string) => (): Svg =>
  solid([
    { d: box(14, 14, 228, 228, 46), c: METAL, soft: 9 },
    { d: box(32, 32, 192, 192, 34), c: ['#fff6c8', '#ffd45a', '#d88a14'], soft: 6, seam: 5 },
  ]) +
  at(24, 22, 0.82, noto(name)) +
  glint(206, 56, 30);

const basket = (): Svg =>
  at(44, 8, 0.42, noto('fortune-cookie')) +
  at(108, 0, 0.44, noto('fortune-cookie')) +
  at(76, 34, 0.44, noto('fortune-cookie')) +
  solid([
    { d: 'M20 120H236L212 226Q208 244 188 244H68Q48 244 44 226z', c: ['#ffcf8a', '#d88434', '#7c3c0c'], soft: 8 },
    { d: box(10, 104, 236, 32, 14), c: ['#ffe0a8', '#e89c44', '#8c4814'], seam: 6 },
  ]) +
  each(6, (i) => line(`M${50 + 31 * i} 144L${58 + 28 * i} 232`, '#8c4814', 5, { opacity: 0.7 })) +
  each(3, (i) => line(`M${38 + 4 * i} ${164 + 24 * i}H${218 - 4 * i}`, '#fff0c8', 4, { opacity: 0.6 }));

const teapot = (): Svg => at(0, 0, 1, noto('teapot', 40)) + glint(186, 62, 40);

const crumbs = (): Svg =>
  [
    [70, 150, 22],
    [122, 168, 30],
    [176, 150, 20],
    [96, 190, 14],
    [158, 192, 16],
    [204, 180, 12],
  ]
    .map(([x, y, r]) => path(oval(x!, y!, r!, r! * 0.7), { fill: '#e8a44c', stroke: INK, 'stroke-width': 7 }))
    .join('') + turn(-8, 128, 110, solid([{ d: box(48, 84, 160, 44, 4), c: ['#ffffff', '#fff6e4', '#e0ccb0'] }]));

const envelope = ([light, full, dark]: Tones): Svg =>
  solid([
    { d: box(38, 14, 180, 228, 14), c: [light, full, dark], soft: 8 },
    { d: 'M38 28V14H218V28L128 104z', c: [light, full, dark], seam: 7, soft: 6 },
    { d: oval(128, 104, 38), c: METAL, round: true, seam: 6 },
  ]) +
  glint(128, 104, 26) +
  line('M66 196H190M80 214H176', '#ffd45a', 6);

const lantern = (): Svg =>
  line('M128 0V44M128 196V226', '#ffc933', 9) +
  solid([
    { d: oval(128, 120, 84, 74), c: ['#ffb08a', '#f0342c', '#84101c'], round: true, soft: 12 },
    { d: box(88, 38, 80, 20, 6), c: METAL, seam: 5 },
    { d: box(88, 182, 80, 20, 6), c: METAL, seam: 5 },
  ]) +
  [34, 64].map((r) => line(oval(128, 120, r, 70), '#ffd87a', 5, { opacity: 0.8 })).join('') +
  each(5, (i) => line(`M${108 + 10 * i} 204V250`, i % 2 ? '#ffd45a' : '#f0342c', 6));

export default [
  {
    machine: 602,
    name: 'Folded Fortunes',
    level: 48,
    scenery: 'pagoda',
    light: 'amber evening',
    frame: 'lacquer',
    symbols: ['fortune-cookie', 'takeout-box', 'steaming-bowl', 'dumpling', 'teapot'],
    tune: { beatsAMinute: 108, root: 63, scale: 'minor', lead: 'pluck', beat: 'hand', seed: 602 },
    moreSymbols: {
      basket,
      'golden-teapot': teapot,
      'golden-1': golden('fortune-cookie'),
      'golden-2': golden('takeout-box'),
      'golden-3': golden('steaming-bowl'),
    },
    pictures: {
      cookie: icon('fortune-cookie', 150),
      teapot: icon('teapot', 150),
      crumbs: symbolDrawing(150, crumbs),
      envelope: symbolDrawing(120, () => envelope(['#ff8a6a', '#e0242c', '#7c0818'])),
      lantern: symbolDrawing(120, lantern),
    },
  },
] satisfies Face[];
