import { label } from '../../../assets/draw/letters.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { oval } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { at, each, path, type Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { drawing, icon } from '../../../assets/package.ts';
import { brass, chord, hat as shaker, pluck, run, thump } from '../../../assets/sounds/instruments.ts';
import { effect } from '../../../assets/sounds/track.ts';

const partying = (name: string) => () =>
  at(20, -14, 0.84, noto(name)) + label('WILD', 128, 208, 92, { fill: ['#ffffff', '#fff6c8', '#ff9ad0'], max: 232 });

const straw = ['#fff0a8', '#f0b83a', '#a0641a'] as const;
const hat = (): Svg =>
  solid(
    [
      { d: 'M10 168C10 120 60 152 128 152C196 152 246 120 246 168C246 214 190 226 128 226C66 226 10 214 10 168z', c: straw, soft: 8 },
      { d: 'M70 166C76 90 96 36 128 34C160 36 180 90 186 166C160 184 96 184 70 166z', c: straw, soft: 8, seam: 6 },
      { d: 'M72 142Q128 168 184 142L187 166Q128 196 69 166z', c: ['#ff8ab0', '#e02c6a', '#8a0a3c'], seam: 5 },
    ],
    { line: 13 },
  ) +
  each(9, (i) => path(oval(28 + i * 25, 190 + Math.sin((i / 8) * Math.PI) * 22, 7), { fill: ['#ff4a8a', '#3ad86a', '#38b0ff'][i % 3]! }));

const flag = (): Svg => solid([{ d: 'M4 4H60V62L46 50L32 62L18 50L4 62z', c: ['#ffffff', '#ffffff', '#d8d8e8'], soft: 3 }], { line: 5 });

export default [
  {
    machine: 322,
    name: 'Maraca Street',
    level: 61,
    scenery: 'village',
    light: 'magenta dusk',
    frame: 'bulbs',
    symbols: ['maracas', 'pinata', 'own:guitar', 'taco', 'trumpet'],
    tune: { beatsAMinute: 98, root: 57, scale: 'dorian', lead: 'pluck', beat: 'soft', seed: 322 },
    moreSymbols: { hat, drum: 'long-drum', 'wild-maracas': partying('maracas'), 'wild-pinata': partying('pinata') },
    pictures: {
      flag: drawing(64, 66, flag),
      maracas: icon('maracas', 210),
      trumpet: icon('trumpet', 210),
      drum: icon('long-drum', 210),
    },
    sounds: {
      fiesta: effect(2, -18, (into) => {
        for (let beat = 0; beat < 14; beat++) shaker(into, { at: beat * 0.12, level: beat % 3 ? 0.4 : 0.9 });
        for (const at of [0, 0.36, 0.72, 1.08, 1.44]) thump(into, { at, level: 0.6 });
        run(into, [69, 73, 76, 78, 76, 73, 76, 81], 0.18, pluck, { level: 0.8 });
        chord(into, [57, 61, 64, 69], brass, { at: 1.44, length: 0.5, level: 0.8 });
      }),
    },
  },
] satisfies Face[];
