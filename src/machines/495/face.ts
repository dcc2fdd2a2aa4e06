import { halo } from '../../../assets/draw/light.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { at } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';

export default [
  {
    machine: 495,
    name: 'Nimble Ledges',
    level: 28,
    scenery: 'alps',
    light: 'rose alpenglow',
    frame: 'stone',
    symbols: ['goat', 'eagle', 'white-flower', 'cheese-wedge', 'snow-capped-mountain'],
    tune: { beatsAMinute: 110, root: 62, scale: 'lydian', lead: 'reed', beat: 'hand', seed: 495 },
    moreSymbols: { backpack: () => halo(128, 128, 126, '#ffd0e0', 0.8) + at(8, 8, 0.94, noto('backpack')) },
  },
] satisfies Face[];
