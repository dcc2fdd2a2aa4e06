import { halo } from '../../../assets/draw/light.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { at } from '../../../assets/draw/svg.ts';
import { coin } from '../../../assets/draw/treasure.ts';
import type { Face } from '../../../assets/faces/face.ts';

export default [
  {
    machine: 518,
    name: 'Rumbling Skies',
    level: 76,
    scenery: 'clouds',
    light: 'purple storm',
    frame: 'stone',
    symbols: ['cloud-with-lightning', 'high-voltage', 'tornado', 'eagle', 'hammer'],
    tune: { beatsAMinute: 118, root: 52, scale: 'minor', lead: 'reed', beat: 'club', seed: 518 },
    moreSymbols: { coin: () => halo(128, 128, 126, '#d8b8ff', 0.8) + coin(128, 140, 104) + at(28, -26, 0.78, noto('cloud')) },
  },
] satisfies Face[];
