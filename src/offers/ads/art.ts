import { glint } from '../../../assets/draw/light.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { oval } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { at, turn } from '../../../assets/draw/svg.ts';
import { lying } from '../../../assets/draw/treasure.ts';
import { art, drawing } from '../../../assets/package.ts';

const puffs = [[62, 112, 46], [168, 110, 48], [112, 84, 58], [114, 126, 56], [30, 130, 24], [204, 132, 22]] as const; // prettier-ignore
const tones = ['#ffffff', '#dff3ff', '#8cc4f4'];

const cloud = () =>
  solid(
    puffs.map(([x, y, r]) => ({ d: oval(x, y, r), c: tones, round: [0.4, 0.2, 0.95], soft: 6 })),
    { line: 9 },
  ) +
  turn(-6, 116, 74, at(58, 12, 0.46, noto('television'))) +
  turn(12, 176, 96, at(148, 66, 0.26, noto('popcorn'))) +
  lying(44, 118, 17) +
  lying(66, 130, 17) +
  glint(96, 30, 14);

export default art('Ads/FloatingCloud', { pictures: { cloud: drawing(230, 180, cloud, { over: 12 }) } });
