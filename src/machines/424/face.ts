import { box } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { icon, symbolDrawing } from '../../../assets/package.ts';

/** With a letter in it. */
const bottle = () =>
  solid([
    {
      d: 'M102 74V30H154V74Q206 100 206 168V222Q206 246 180 246H76Q50 246 50 222V168Q50 100 102 74z',
      c: ['#e0f8ff', '#4ab0fc', '#1450b8'],
      soft: 10,
    },
    { d: box(92, 6, 72, 36, 8), c: ['#f4cc94', '#b8783e', '#642f12'], soft: 4, seam: 5 },
    { d: 'M84 142L172 124L182 216L94 228z', c: ['#fffbe8', '#f4dca8', '#c8965a'], seam: 6 },
  ]);

export default [
  {
    machine: 424,
    name: 'Chart the Isles',
    level: 1,
    scenery: 'harbour',
    light: 'fresh blue morning',
    frame: 'timber',
    symbols: ['sailboat', 'world-map', 'compass', 'treasure-chest', 'telescope'],
    tune: { beatsAMinute: 92, root: 63, scale: 'major', lead: 'mallet', beat: 'soft', seed: 1424 },
    moreSymbols: { anchor: 'own:anchor' },
    pictures: {
      ship: icon('sailboat', 160),
      flag: icon('triangular-flag', 128),
      bottle: symbolDrawing(128, bottle),
      island: icon('desert-island', 160),
      wave: icon('water-wave', 128),
    },
  },
] satisfies Face[];
