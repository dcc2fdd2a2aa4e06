import { glint } from '../../../assets/draw/light.ts';
import { box } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { group, type Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { symbolDrawing } from '../../../assets/package.ts';

const glass = 'M108 44H148V82C148 96 186 108 186 146V222C186 238 178 246 164 246H92C78 246 70 238 70 222V146C70 108 108 96 108 82z';
/** Green glass with a rolled letter in it, and a cork while nobody has opened it. */
const bottle = (hasCork: boolean): Svg =>
  group(
    { transform: 'rotate(24 128 134)' },
    solid([
      ...(hasCork ? [{ d: box(112, 8, 32, 44, 8), c: ['#f4cc94', '#c08a4c', '#7a4c1c'] }] : []),
      {
        d: glass,
        c: ['#c8ffe0', '#3cc890', '#0c6a58'],
        soft: 9,
        gloss: ['M84 146C88 128 102 120 108 114C106 134 98 142 98 160V214C92 216 86 212 84 206z'],
      },
      { d: box(100, 136, 58, 84, 12), c: ['#fffbe4', '#f4dca0', '#c89a50'], seam: 3 },
      { d: box(98, 170, 62, 14, 5), c: ['#ff7a6a', '#d82c3c', '#8c1028'], seam: 2 },
      { d: box(102, 40, 52, 18, 7), c: ['#a8f4cc', '#2aa878', '#0a5a48'] },
    ]),
  ) + glint(176, 66, 24);

const letter = (): Svg =>
  solid([
    { d: 'M34 40H222L214 128L222 216H34L42 128z', c: ['#fffbe4', '#f8e4b0', '#d8b070'], soft: 8 },
    { d: box(22, 22, 212, 34, 17), c: ['#fffdf0', '#f0d498', '#b08040'] },
    { d: box(22, 200, 212, 34, 17), c: ['#fffdf0', '#f0d498', '#b08040'] },
  ]);

export default [
  {
    machine: 390,
    name: 'Cosy Castaway',
    level: 103,
    scenery: 'beach',
    light: 'clear azure',
    frame: 'timber',
    symbols: ['desert-island', 'coconut', 'canoe', 'parrot', 'world-map'],
    tune: { beatsAMinute: 94, root: 61, scale: 'dorian', lead: 'pluck', beat: 'hand', seed: 390 },
    moreSymbols: { bottle: () => bottle(true) },
    pictures: {
      bottle: symbolDrawing(260, () => bottle(true)),
      'open-bottle': symbolDrawing(260, () => bottle(false)),
      letter: symbolDrawing(360, letter),
    },
  },
] satisfies Face[];
