import { GOLD, label } from '../../../assets/draw/letters.ts';
import { halo, hue } from '../../../assets/draw/light.ts';
import { at, group, type Svg } from '../../../assets/draw/svg.ts';
import { candySymbols } from '../../../assets/draw/symbols/candy.ts';
import type { Face } from '../../../assets/faces/face.ts';

/** A wild lollipop of another flavour. */
const flavour = (degrees: number, glow: string) => (): Svg =>
  halo(128, 118, 126, glow, 0.9) +
  at(34, -8, 0.74, group({ filter: hue(degrees) }, candySymbols.lollipop())) +
  label('WILD', 128, 208, 74, { fill: GOLD, max: 230 });

export default [
  {
    machine: 490,
    name: 'Swirly Sticks',
    level: 59,
    scenery: 'candy',
    light: 'sky blue pastel',
    frame: 'crystal',
    symbols: ['own:lollipop', 'candy', 'own:gummy', 'dango', 'own:cupcake'],
    tune: { beatsAMinute: 122, root: 64, scale: 'major', lead: 'mallet', beat: 'soft', seed: 490 },
    moreSymbols: { 'lime-wild': flavour(150, '#b8ff9a'), 'blue-wild': flavour(-110, '#9ad8ff') },
  },
] satisfies Face[];
