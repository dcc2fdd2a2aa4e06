import { halo } from '../../../assets/draw/light.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { oval, star } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { symbolDrawing } from '../../../assets/package.ts';

const steel = ['#f4f8ff', '#98a8c8', '#303c60'] as const;
const shuriken = () =>
  halo(128, 128, 126, '#8ad8ff', 0.8) +
  solid(
    [
      { d: star(128, 128, 4, 116, 42), c: steel, soft: 9 },
      { d: oval(128, 128, 22), c: ['#ffe08a', '#d88a2c', '#6c340c'], round: true, seam: 6 },
    ],
    { line: 12 },
  );

export default [
  {
    machine: 540,
    name: 'Quiet Footsteps',
    level: 11,
    scenery: 'pagoda',
    light: 'slate moonlight',
    frame: 'stone',
    symbols: ['japanese-castle', 'ninja-medium-skin-tone', 'dagger', 'scroll', 'black-cat'],
    tune: { beatsAMinute: 92, root: 57, scale: 'dorian', lead: 'reed', beat: 'soft', seed: 1541 },
    moreSymbols: { shuriken, lantern: () => halo(128, 128, 126, '#ffb05a', 1) + noto('red-paper-lantern') },
    pictures: { shuriken: symbolDrawing(120, shuriken) },
  },
] satisfies Face[];
