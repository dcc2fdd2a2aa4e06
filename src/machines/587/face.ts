import { oval } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { each, path, type Stop, type Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { drawing, icon, symbolDrawing } from '../../../assets/package.ts';

type Tones = readonly [Stop, Stop, Stop];
const gold: Tones = ['#fffab8', '#ffc42c', '#a85a04'];
const velvet: Tones = ['#ff8aa0', '#d01c4c', '#5c0424'];
const ermine: Tones = ['#ffffff', '#f4ecdc', '#b8a890'];

/** For a head of any size. */
const greatCrown = (): Svg =>
  solid([
    { d: 'M42 178Q20 90 128 66Q236 90 214 178z', c: velvet, soft: 10 },
    { d: 'M36 176Q16 84 120 50L136 50Q60 100 72 176z', c: gold, soft: 6, seam: 5 },
    { d: 'M220 176Q240 84 136 50L120 50Q196 100 184 176z', c: gold, soft: 6, seam: 5 },
    { d: 'M114 52H142V176H114z', c: gold, soft: 6, seam: 5 },
    { d: oval(128, 36, 20), c: ['#d8f8ff', '#3ca8ff', '#0c3ca0'], round: true, seam: 5 },
    { d: 'M24 170H232V198H24z', c: gold, soft: 6, seam: 5 },
    { d: 'M16 196H240V230Q128 246 16 230z', c: ermine, soft: 8, seam: 5 },
  ]) +
  each(6, (i) => path(oval(38 + 36 * i, 214 + (i % 2) * 6, 5, 9), { fill: '#2c2430' })) +
  each(5, (i) =>
    path(oval(48 + 40 * i, 184, 9), {
      fill: ['#ff4a6a', '#4ad0ff', '#6aff8a', '#4ad0ff', '#ff4a6a'][i]!,
      stroke: '#5c2c04',
      'stroke-width': 3,
    }),
  );

export default [
  {
    machine: 587,
    name: 'Coronation Morning',
    level: 105,
    scenery: 'castle',
    light: 'golden morning',
    frame: 'lacquer',
    symbols: ['own:crown', 'castle', 'postal-horn', 'ring', 'scroll'],
    tune: { beatsAMinute: 100, root: 62, scale: 'major', lead: 'reed', beat: 'soft', seed: 587 },
    moreSymbols: { 'great-crown': greatCrown },
    pictures: {
      crown: drawing(512, 512, () => `<g transform="scale(2)">${greatCrown()}</g>`, { over: 20, detail: 0.8 }),
      horn: icon('postal-horn', 120),
      herald: symbolDrawing(90, greatCrown),
    },
  },
] satisfies Face[];
