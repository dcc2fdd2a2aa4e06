import { halo } from '../../../assets/draw/light.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { at } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { effect, play, type Track } from '../../../assets/sounds/track.ts';

/** A low growl that rises and falls again, with breath in it. */
function roar(into: Track): void {
  play(into, { wave: 'saw', note: 50, to: 58, length: 0.5, attack: 0.12, fall: 0, cut: 1500, cutTo: 3600, tremolo: [27, 0.6] });
  play(into, { wave: 'saw', at: 0.45, note: 58, to: 46, length: 0.9, attack: 0.05, fall: 2, cut: 3600, cutTo: 1200, tremolo: [24, 0.7] });
  play(into, { wave: 'noise', at: 0.1, length: 1.1, attack: 0.2, fall: 2, band: 1500, cutTo: 900, level: 0.8, tremolo: [25, 0.6] });
}

export default [
  {
    machine: 489,
    name: 'Noonday Mane',
    level: 1,
    scenery: 'savanna',
    light: 'golden noon',
    frame: 'stone',
    symbols: ['lion', 'zebra', 'giraffe', 'long-drum', 'own:crown'],
    tune: { beatsAMinute: 108, root: 57, scale: 'major', lead: 'mallet', beat: 'hand', seed: 489 },
    sounds: { roar: effect(1.5, -18, roar) },
    moreSymbols: { sun: () => halo(128, 128, 128, '#fff06a', 1) + at(10, 10, 0.92, noto('sun-with-face')) },
  },
] satisfies Face[];
