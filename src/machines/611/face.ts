import { glint } from '../../../assets/draw/light.ts';
import { oval } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import type { Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { icon } from '../../../assets/package.ts';

/** A bowl of whipped cream, with room for its price on the rim. */
const cream = (): Svg =>
  solid([
    {
      d: 'M52 128C40 92 74 78 88 84C90 52 118 22 134 14C136 40 170 48 166 84C190 74 216 94 204 128z',
      c: ['#ffffff', '#fff0dc', '#e0b898'],
      soft: 9,
    },
    { d: 'M74 92Q128 122 184 90', c: ['#fff8ee', '#f0d0b8'], seam: 4, high: 0 },
    { d: oval(150, 46, 22), c: ['#ff9ab0', '#e8244c', '#7a0820'], round: true, seam: 5 },
    { d: 'M24 122H232C232 196 184 240 128 240S24 196 24 122z', c: ['#ffb8d0', '#e8447c', '#8a1448'], soft: 9, seam: 6 },
  ]) + glint(66, 152, 20);

export default [
  {
    machine: 611,
    name: 'Berries and Cream',
    level: 14,
    scenery: 'candy',
    light: 'raspberry dawn',
    frame: 'vine',
    symbols: ['strawberry', 'shortcake', 'blueberries', 'pie', 'cherries'],
    tune: { beatsAMinute: 121, root: 62, scale: 'lydian', lead: 'reed', beat: 'none', seed: 611 },
    moreSymbols: { coin: cream },
    pictures: { cake: icon('shortcake', 330) },
  },
] satisfies Face[];
