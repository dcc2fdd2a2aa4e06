import { noto } from '../../../assets/draw/noto.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { at, type Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';

const banner = (): Svg =>
  solid([
    { d: 'M40 44H216V190L128 236L40 190z', c: ['#ff8a7a', '#e0283c', '#8c0c28'], soft: 8 },
    { d: 'M24 24H232V52H24z', c: ['#fff0a0', '#f0b02e', '#a06408'], seam: 5 },
  ]) + at(64, 60, 0.5, noto('fleur-de-lis'));

export default [
  {
    machine: 570,
    name: 'Jousting at Noon',
    level: 58,
    scenery: 'tourney',
    light: 'blue noon',
    frame: 'brass',
    symbols: ['crossed-swords', 'horse-face', 'shield', 'trophy', 'fleur-de-lis'],
    tune: { beatsAMinute: 114, root: 61, scale: 'dorian', lead: 'pluck', beat: 'hand', seed: 570 },
    moreSymbols: { banner },
  },
] satisfies Face[];
