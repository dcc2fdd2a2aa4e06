import { noto } from '../../../assets/draw/noto.ts';
import { box, oval, ring } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { at, each, line, type Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { drawing } from '../../../assets/package.ts';

const wools = [
  ['#a8f08a', '#3aa83a', '#14601c'],
  ['#8ad8ff', '#2a80e0', '#103a90'],
  ['#e0a8ff', '#9a3ae0', '#4c1090'],
  ['#ffb0a0', '#f0343c', '#8a0a20'],
  ['#fff3a0', '#ffb81e', '#b86408'],
] as const;

/** It looks out of a knitted ring in the colour of its worth. */
const sheep =
  ([light, full, dark]: readonly [string, string, string]) =>
  (): Svg =>
    solid(
      [
        {
          d:
            ring(128, 128, 14, 88)
              .map(([x, y]) => oval(x, y, 28))
              .join('') + oval(128, 128, 92),
          c: [light, full, dark],
          soft: 6,
        },
      ],
      { line: 13 },
    ) +
    each(3, (i) =>
      line(`M${50 + i * 6} ${182 + i * 18}Q128 ${222 + i * 14} ${206 - i * 6} ${182 + i * 18}`, light, 5, {
        opacity: 0.7,
        'stroke-dasharray': '9 7',
      }),
    ) +
    at(34, 16, 0.74, noto('ewe'));

const wood = ['#ffdf9a', '#d89a4a', '#8a4f1c'] as const;
const gate = (): Svg =>
  solid(
    [
      ...[52, 96].map((y) => ({ d: box(6, y, 308, 22, 8), c: wood })),
      ...[24, 104, 184, 264].map((x) => ({ d: `M${x} 34L${x + 16} 16L${x + 32} 34V150H${x}z`, c: wood, seam: 6 })),
    ],
    { line: 10 },
  );

export default [
  {
    machine: 366,
    name: 'Woolly Jumpers',
    level: 115,
    scenery: 'farm',
    light: 'indigo night',
    frame: 'timber',
    symbols: ['ewe', 'scarf', 'yarn', 'dog', 'crescent-moon'],
    tune: { beatsAMinute: 86, root: 61, scale: 'dorian', lead: 'pluck', beat: 'hand', seed: 366 },
    moreSymbols: Object.fromEntries(wools.map((wool, i) => [`sheep-${i}`, sheep(wool)])),
    pictures: { gate: drawing(320, 160, gate, { over: 10 }) },
  },
] satisfies Face[];
