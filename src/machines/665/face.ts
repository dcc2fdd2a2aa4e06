import { INK, type Tones } from '../../../assets/draw/colours.ts';
import { glint, halo } from '../../../assets/draw/light.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { box, oval, star } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { at, lin, line, path, type Svg, turn, within } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { icon } from '../../../assets/package.ts';

/** An instant picture: a wood by night, in which something tall has just stepped aside. */
const photo = (paper: Tones, night: Tones) => (): Svg => {
  const picture = box(46, 42, 164, 136, 6);
  const firs = [64, 104, 152, 196].map((x, i) => path(`M${x} ${70 + 12 * (i % 2)}L${x + 26} 186H${x - 26}z`, { fill: '#0a2434' }));
  return turn(
    -5,
    128,
    128,
    solid([{ d: box(26, 22, 204, 214, 12), c: paper, soft: 6 }]) +
      path(picture, { fill: lin(night) }) +
      within(
        picture,
        halo(178, 74, 34, '#fff6d0'),
        ...firs,
        path('M118 178Q106 128 116 102Q120 84 132 84Q146 84 150 102Q162 130 150 178z', { fill: '#2c1a24' }),
        path(oval(126, 102, 4) + oval(140, 102, 4), { fill: '#ffe46a' }),
      ) +
      line(picture, INK, 5),
  );
};

const blueFlash = (): Svg =>
  halo(128, 116, 124, '#6ac8ff') +
  solid([
    { d: star(128, 116, 12, 118, 74), c: ['#e8fbff', '#5ab8ff', '#1440a8'], soft: 10 },
    { d: oval(128, 116, 56), c: ['#ffffff', '#c8f0ff', '#5aa8f0'], round: true, seam: 5 },
  ]) +
  glint(178, 66, 34);

/** Somebody has left the flap open a little. */
const tent = (): Svg =>
  at(0, 0, 1, noto('tent')) +
  path('M118 176Q128 128 138 176z', { fill: '#1c0c28', opacity: 0.8 }) +
  path(oval(124, 160, 3) + oval(133, 160, 3), { fill: '#ffe46a' });

export default [
  {
    machine: 665,
    name: 'Big Shy Footprints',
    level: 61,
    scenery: 'alps',
    light: 'misty moonlight',
    frame: 'timber',
    symbols: ['hairy-creature', 'camera', 'tent', 'flashlight', 'paw-prints'],
    tune: { beatsAMinute: 92, root: 57, scale: 'dorian', lead: 'reed', beat: 'hand', seed: 250665 },
    moreSymbols: {
      coin: photo(['#ffffff', '#f4f0e4', '#c8bca8'], ['#3c5c9c', '#24406c', '#142844']),
      'golden-photo': photo(['#fff6b8', '#ffc933', '#b86c0c'], ['#8c4c9c', '#5c2c7c', '#2c1448']),
      'blue-flash': blueFlash,
    },
    pictures: { tent: { ...icon('tent', 160), draw: () => at(0, 0, 160 / 256, tent()) } },
  },
] satisfies Face[];
