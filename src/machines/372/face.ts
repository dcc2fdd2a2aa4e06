import { GOLD, label } from '../../../assets/draw/letters.ts';
import { glint, halo, rays } from '../../../assets/draw/light.ts';
import { oval } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { at, type Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';

const pin =
  'M128 8C160 8 172 36 166 66C162 88 160 98 172 126C188 164 180 210 162 242H94C76 210 68 164 84 126C96 98 94 88 90 66C84 36 96 8 128 8z';
const goldenPin = () =>
  solid([
    { d: pin, c: ['#fffbd0', '#ffc83a', '#c86a08'], soft: 8 },
    { d: 'M92 76H164L162 92H94z', c: ['#ff7a8a', '#d01840'], seam: 3 },
  ]) +
  label('WILD', 128, 196, 84, { fill: GOLD, max: 236 }) +
  glint(150, 40, 24);
/** A ball with its three holes. */
const ball = () =>
  solid([
    {
      d: oval(128, 128, 108),
      c: ['#8af0ff', '#1c8cf0', '#0c2c98'],
      round: true,
      soft: 9,
      gloss: ['M52 96C62 58 96 36 128 34C136 44 122 52 108 58C86 68 74 82 66 102C60 110 50 106 52 96z'],
    },
    ...(
      [
        [136, 84],
        [172, 92],
        [150, 122],
      ] as const
    ).map(([x, y]) => ({ d: oval(x, y, 13), c: ['#0a1a50', '#06103a'], high: 0 })),
  ]) + glint(186, 58, 22);

const shiningBall = (): Svg => halo(128, 128, 126, '#8af0ff', 0.9) + rays(128, 128, 124, 16, '#fff3a0', 0.9) + at(22, 22, 0.83, ball());

export default [
  {
    machine: 372,
    name: 'Tenpin Clatter',
    level: 82,
    scenery: 'bowling',
    light: 'magenta spotlights',
    frame: 'neon',
    symbols: ['bowling', 'trophy', 'running-shoe', 'cup-with-straw', 'french-fries'],
    tune: { beatsAMinute: 88, root: 55, scale: 'major', lead: 'mallet', beat: 'hand', seed: 372 },
    moreSymbols: { 'golden-pin': goldenPin, ball, 'shining-ball': shiningBall },
  },
] satisfies Face[];
