import { glint, halo } from '../../../assets/draw/light.ts';
import { box, oval } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import type { Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { icon, symbolDrawing } from '../../../assets/package.ts';

/** Somebody is at home in it. */
const bottle = (): Svg =>
  halo(128, 150, 124, '#e070ff', 0.8) +
  solid([
    {
      d: 'M108 66H148V112C196 126 214 160 206 196C200 228 172 240 128 240S56 228 50 196C42 160 60 126 108 112z',
      c: ['#f0b0ff', '#a838e0', '#4c0c88'],
      soft: 9,
    },
    { d: oval(128, 180, 42, 34), c: ['#fff6b0', '#ffb82e', '#c8600c'], round: true, seam: 6 },
    { d: box(96, 54, 64, 22, 10), c: ['#fff0a0', '#f0b02e', '#a06408'], seam: 5 },
    { d: box(108, 14, 40, 44, 12), c: ['#ffd8a0', '#c88040', '#7a4018'], seam: 5 },
  ]) +
  glint(84, 142, 24);

export default [
  {
    machine: 564,
    name: 'Smoke and Silk',
    level: 10,
    scenery: 'desert',
    light: 'purple starlight',
    frame: 'lacquer',
    symbols: ['genie', 'own:lamp', 'ring', 'nazar-amulet', 'own:carpet'],
    tune: { beatsAMinute: 112, root: 55, scale: 'major', lead: 'mallet', beat: 'hand', seed: 564 },
    moreSymbols: { bottle },
    pictures: { bottle: symbolDrawing(200, bottle), genie: icon('genie', 256) },
  },
] satisfies Face[];
