import { noto } from '../../../assets/draw/noto.ts';
import { box } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { group, line, type Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { drawing, symbolDrawing } from '../../../assets/package.ts';

/** White, for any colour. A rope leads to whatever pulls it. */
const banner = (): Svg =>
  line('M320 65H388', '#2b0a3d', 12) +
  solid([{ d: 'M12 20Q90 2 170 18T330 16V114Q250 130 170 114T12 112L34 66z', c: ['#ffffff', '#f0f0f8', '#b0b0c8'], soft: 7 }], {
    line: 11,
  }) +
  solid([{ d: box(322, 8, 14, 116, 6), c: ['#fff0a8', '#e0a02e', '#8a5410'] }], { line: 7 }) +
  line('M336 65H388', '#fff0c8', 5);

/** It flies to the right, away from its banner. */
const chopper = (): Svg => group({ transform: 'translate(256 0) scale(-1 1)' }, noto('helicopter'));

export default [
  {
    machine: 351,
    name: 'Skyline Chopper',
    level: 50,
    scenery: 'city',
    light: 'teal night',
    frame: 'neon',
    symbols: ['helicopter', 'speedboat', 'briefcase', 'sunglasses', 'watch'],
    tune: { beatsAMinute: 101, root: 58, scale: 'lydian', lead: 'reed', beat: 'hand', seed: 351 },
    pictures: { banner: drawing(390, 130, banner), chopper: symbolDrawing(170, chopper) },
  },
] satisfies Face[];
