import { halo } from '../../../assets/draw/light.ts';
import { noto } from '../../../assets/draw/noto.ts';
import type { Face } from '../../../assets/faces/face.ts';

export default [
  {
    machine: 535,
    name: 'Slow Sands',
    level: 20,
    scenery: 'desert',
    light: 'rose haze',
    frame: 'brass',
    symbols: ['hourglass-done', 'scorpion', 'old-key', 'scroll', 'own:dagger'],
    tune: { beatsAMinute: 84, root: 59, scale: 'dorian', lead: 'reed', beat: 'soft', seed: 535 },
    moreSymbols: { sands: () => halo(128, 128, 126, '#ffb0f0', 1) + noto('hourglass-not-done', 60) },
  },
] satisfies Face[];
