import { INK } from '../../../assets/draw/colours.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { oval, star } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { at, line } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { icon } from '../../../assets/package.ts';

/** Sealing wax with a propeller plane in it. */
const seal = () =>
  solid([
    { d: star(128, 128, 16, 120, 106), c: ['#ff9a8c', '#e0203c', '#8a0a2c'], round: true, soft: 8 },
    { d: oval(128, 128, 78), c: ['#e8304a', '#c01438', '#ff7a7a'], seam: 5 },
  ]) +
  line(oval(128, 128, 78), INK, 3, { opacity: 0.35 }) +
  at(70, 68, 0.46, noto('small-airplane'));

export default [
  {
    machine: 364,
    name: 'Propeller Post',
    level: 33,
    scenery: 'clouds',
    light: 'blue noon',
    frame: 'brass',
    symbols: ['small-airplane', 'postbox', 'goggles', 'love-letter', 'compass'],
    tune: { beatsAMinute: 112, root: 63, scale: 'major', lead: 'mallet', beat: 'soft', seed: 364 },
    moreSymbols: { seal },
    pictures: { letter: icon('envelope', 160), plane: icon('small-airplane', 160) },
  },
] satisfies Face[];
