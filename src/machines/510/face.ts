import { GOLD, label } from '../../../assets/draw/letters.ts';
import { halo } from '../../../assets/draw/light.ts';
import { oval } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { at } from '../../../assets/draw/svg.ts';
import { symbols } from '../../../assets/draw/symbols.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { drawing, symbolDrawing } from '../../../assets/package.ts';

const [bark, leaves] = [
  ['#c08850', '#7a4a24', '#3c2010'],
  ['#b0e868', '#4a9a38', '#1c5424'],
] as const;
const tree = () =>
  solid(
    [
      { d: 'M66 210H104L118 404H52z', c: bark, soft: 6 },
      { d: oval(85, 112, 78, 104), c: leaves, soft: 9, seam: 6 },
      { d: oval(46, 192, 40, 50), c: leaves, soft: 7, seam: 4 },
      { d: oval(126, 186, 38, 50), c: leaves, soft: 7, seam: 4 },
    ],
    { line: 10 },
  );

export default [
  {
    machine: 510,
    name: 'Windfall Orchard',
    level: 67,
    scenery: 'farm',
    light: 'peach sunset',
    frame: 'vine',
    symbols: ['own:apple', 'pear', 'peach', 'goose', 'hedgehog'],
    tune: { beatsAMinute: 98, root: 60, scale: 'major', lead: 'pluck', beat: 'soft', seed: 510 },
    moreSymbols: {
      basket: () =>
        halo(128, 118, 126, '#ffd0a0', 0.9) + at(32, -4, 0.76, symbols.basket()) + label('WILD', 128, 208, 74, { fill: GOLD, max: 230 }),
    },
    pictures: { tree: drawing(170, 410, tree), apple: symbolDrawing(56, symbols.apple) },
  },
] satisfies Face[];
