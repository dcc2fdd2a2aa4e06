import { halo } from '../../../assets/draw/light.ts';
import { noto } from '../../../assets/draw/noto.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { icon } from '../../../assets/package.ts';
import { effect, play } from '../../../assets/sounds/track.ts';

/** Two short notes of a small horn. */
const horn = effect(0.42, -18, (into) => {
  for (const at of [0, 0.18]) {
    play(into, { wave: 'square', note: 76, at, length: 0.13, level: 0.35, band: 1800 });
    play(into, { wave: 'square', note: 72, at, length: 0.13, level: 0.3, band: 1400 });
  }
});

export default [
  {
    machine: 456,
    name: 'Scooter Piazza',
    level: 85,
    scenery: 'village',
    light: 'blue noon',
    frame: 'vine',
    symbols: ['motor-scooter', 'ice-cream', 'hot-beverage', 'lemon', 'fountain'],
    tune: { beatsAMinute: 126, root: 67, scale: 'major', lead: 'pluck', beat: 'soft', seed: 456 },
    moreSymbols: { 'blue-scooter': () => halo(128, 128, 126, '#a8e0ff', 0.9) + noto('motor-scooter', 200) },
    pictures: { scooter: icon('motor-scooter', 190) },
    sounds: { horn },
  },
] satisfies Face[];
