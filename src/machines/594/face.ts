import { glint } from '../../../assets/draw/light.ts';
import { solid } from '../../../assets/draw/solid.ts';
import type { Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { icon, symbolDrawing } from '../../../assets/package.ts';

const outline = 'M128 14C186 14 224 96 224 156C224 212 182 244 128 244C74 244 32 212 32 156C32 96 70 14 128 14z';
const egg = (tones: readonly [string, string, string]) => (): Svg =>
  solid([{ d: outline, c: tones, round: [0.38, 0.3, 0.8], soft: 9, gloss: ['M92 48C66 78 58 116 60 146C76 112 88 82 112 58z'] }]);
const cream = ['#fffdf4', '#f6e2c0', '#c89a6a'] as const;
const shell = (): Svg =>
  solid([{ d: 'M34 140L62 164L92 138L122 166L154 138L186 164L222 140C230 206 184 246 128 246C72 246 26 206 34 140z', c: cream, soft: 7 }]);

export default [
  {
    machine: 594,
    name: 'Counting Eggs',
    level: 23,
    scenery: 'barn',
    light: 'pale spring',
    frame: 'vine',
    symbols: ['nest-with-eggs', 'chicken', 'baby-chick', 'tractor', 'sheaf-of-rice'],
    tune: { beatsAMinute: 122, root: 61, scale: 'dorian', lead: 'pluck', beat: 'hand', seed: 594 },
    moreSymbols: {
      'golden-egg': () => egg(['#fffbd0', '#ffc83a', '#c8700a'])() + glint(182, 74, 30),
      rooster: 'rooster',
      duck: 'duck',
      goose: 'goose',
      turkey: 'turkey',
    },
    pictures: { egg: symbolDrawing(128, egg(cream)), shell: symbolDrawing(68, shell), chick: icon('hatching-chick', 110) },
  },
] satisfies Face[];
