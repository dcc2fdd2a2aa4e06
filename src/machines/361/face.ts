import { halo, rays } from '../../../assets/draw/light.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { oval } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { at, type Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { icon } from '../../../assets/package.ts';

/** It lies on the sun itself. */
const goldenGecko = (): Svg =>
  halo(128, 128, 126, '#ffe46a', 0.9) +
  rays(128, 128, 122, 14, '#ffb81e', 0.9) +
  solid([{ d: oval(128, 128, 88), c: ['#fffbd0', '#ffd23a', '#e88a0c'], round: true, soft: 5 }], { line: 12 }) +
  at(38, 36, 0.72, noto('lizard'));

export default [
  {
    machine: 361,
    name: 'Basking Gecko',
    level: 38,
    scenery: 'desert',
    light: 'peach sunset',
    frame: 'vine',
    symbols: ['lizard', 'scorpion', 'cactus', 'sun', 'own:emerald'],
    tune: { beatsAMinute: 91, root: 60, scale: 'minor', lead: 'bell', beat: 'soft', seed: 361 },
    moreSymbols: { 'golden-gecko': goldenGecko },
    pictures: { gecko: icon('lizard', 150) },
  },
] satisfies Face[];
