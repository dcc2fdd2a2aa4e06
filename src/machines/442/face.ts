import { halo } from '../../../assets/draw/light.ts';
import { noto } from '../../../assets/draw/noto.ts';
import type { Face } from '../../../assets/faces/face.ts';

const ribbon = (turned: number, light: string) => () => halo(128, 128, 126, light, 0.85) + noto('ribbon', turned);

export default [
  {
    machine: 442,
    name: 'Breezy Ribbons',
    level: 47,
    scenery: 'meadow',
    light: 'lavender evening',
    frame: 'timber',
    symbols: ['kite', 'bird', 'balloon', 'own:butterfly', 'leaf-fluttering-in-wind'],
    tune: { beatsAMinute: 114, root: 64, scale: 'lydian', lead: 'mallet', beat: 'soft', seed: 442 },
    moreSymbols: {
      breeze: () => halo(128, 128, 126, '#ffffff', 0.9) + noto('wind-face'),
      'mini-ribbon': ribbon(120, '#c8ffb0'),
      'minor-ribbon': ribbon(-120, '#b8d8ff'),
      'major-ribbon': ribbon(-60, '#f0c0ff'),
    },
  },
] satisfies Face[];
