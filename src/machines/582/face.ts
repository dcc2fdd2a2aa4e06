import { oval, star } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { each, line, path, type Stop, type Svg, turn } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { drawing } from '../../../assets/package.ts';

type Tones = readonly [Stop, Stop, Stop];
const leather: Tones = ['#f0685a', '#b4203c', '#500818'];
const silver: Tones = ['#ffffff', '#b0c4dc', '#48587c'];
const gold: Tones = ['#fff4a0', '#ffb428', '#a04c04'];
const wood: Tones = ['#8adc9c', '#2c8c54', '#0c402c'];

/** A cow has lost it on the way up. What it is worth is written on it by the game. */
const cowbell = (metal: Tones) => (): Svg =>
  solid([
    { d: 'M70 20Q128 -4 186 20L176 66H80z', c: leather },
    { d: 'M78 56Q128 40 178 56L232 202Q128 238 24 202z', c: metal, soft: 10, seam: 7, gloss: ['M84 74Q70 120 56 172Q74 120 96 76z'] },
    { d: 'M24 196Q128 232 232 196L236 216Q128 252 20 216z', c: metal, seam: 6 },
  ]) + each(2, (side) => path(star(side ? 154 : 102, 36, 6, 15, 7), { fill: '#ffffff', stroke: '#5c0818', 'stroke-width': 3 }));

/** One wing with a heart in it, seen from the front. */
const shutter = (): Svg =>
  solid([{ d: 'M4 4H60V252H4z', c: wood, soft: 7 }], { line: 8 }) +
  each(5, (i) => line(`M14 ${112 + 26 * i}H50`, '#0c4830', 6, { opacity: 0.7 })) +
  path('M32 74Q12 56 18 42Q26 30 32 46Q38 30 46 42Q52 56 32 74z', { fill: '#082c20' }) +
  turn(45, 32, 90, path(oval(32, 90, 3), { fill: '#d8ffe0' }));

export default [
  {
    machine: 582,
    name: 'Squeezebox Chalet',
    level: 14,
    scenery: 'alps',
    light: 'violet evening',
    frame: 'timber',
    symbols: ['accordion', 'pretzel', 'beer-mug', 'fondue', 'postal-horn'],
    tune: { beatsAMinute: 132, root: 60, scale: 'major', lead: 'reed', beat: 'soft', seed: 582 },
    moreSymbols: { coin: cowbell(silver), 'cowbell-gold': cowbell(gold) },
    pictures: { shutter: drawing(64, 256, shutter, { over: 6 }) },
  },
] satisfies Face[];
