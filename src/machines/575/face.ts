import { noto } from '../../../assets/draw/noto.ts';
import { box, oval, star } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { at, each, group, line, path, type Stop, type Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';

type Tones = readonly [Stop, Stop, Stop];
const gold: Tones = ['#fff8b0', '#ffc02c', '#a85404'];
const silver: Tones = ['#ffffff', '#c0d0e4', '#54648a'];
const bronze: Tones = ['#ffd8b0', '#d08448', '#6c3010'];

/** On its pole, before a medal. Its payout stands below it. */
const pony = (metal: Tones) => (): Svg =>
  solid([
    { d: oval(128, 118, 110), c: metal, round: true, soft: 10 },
    { d: oval(128, 118, 86), c: ['#fff4fa', '#f8b8d8', '#c05c98'], seam: 6 },
  ]) +
  at(34, 22, 0.74, noto('carousel-horse')) +
  each(2, (i) => path(star(i ? 212 : 44, 60, 5, 16, 7), { fill: '#fffbe0', stroke: '#8a2c60', 'stroke-width': 4 }));

const ticket = (): Svg =>
  group(
    { transform: 'rotate(-14 128 128)' },
    solid([
      {
        d: 'M20 70H236V104A24 24 0 0 0 236 152V186H20V152A24 24 0 0 0 20 104z',
        c: ['#ff9ac0', '#e0347c', '#7a0c44'],
        soft: 8,
      },
      { d: box(56, 88, 144, 80, 8), c: ['#fff8e0', '#ffe4a0', '#e0a848'], soft: 5, seam: 5 },
    ]),
    line('M76 112H180M76 144H152', '#a83c6c', 9),
    path(star(182, 142, 5, 18, 8), { fill: '#e0347c' }),
  );

export default [
  {
    machine: 575,
    name: 'Merry Wooden Ponies',
    level: 8,
    scenery: 'fair',
    light: 'pink evening',
    frame: 'icing',
    symbols: ['carousel-horse', 'ferris-wheel', 'lollipop', 'ribbon', 'own:bell'],
    tune: { beatsAMinute: 150, root: 60, scale: 'major', lead: 'bell', beat: 'soft', seed: 575 },
    moreSymbols: { 'pony-gold': pony(gold), 'pony-silver': pony(silver), 'pony-bronze': pony(bronze), ticket },
  },
] satisfies Face[];
