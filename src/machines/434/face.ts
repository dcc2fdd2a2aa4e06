import { halo } from '../../../assets/draw/light.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { at } from '../../../assets/draw/svg.ts';
import { coin } from '../../../assets/draw/treasure.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { thump } from '../../../assets/sounds/instruments.ts';
import { effect, play } from '../../../assets/sounds/track.ts';
import { bridgeTroll, mountainTroll, riverTroll } from './trolls.art.ts';

export default [
  {
    machine: 434,
    name: 'Toll Bridge Troll',
    level: 43,
    scenery: 'castle',
    light: 'jade mist',
    frame: 'timber',
    symbols: ['troll', 'crown', 'axe', 'shield', 'meat-on-bone'],
    tune: { beatsAMinute: 122, root: 65, scale: 'dorian', lead: 'pluck', beat: 'none', seed: 434 },
    moreSymbols: {
      herald: 'postal-horn',
      'river-troll': riverTroll,
      'bridge-troll': bridgeTroll,
      'mountain-troll': mountainTroll,
      goat: () => halo(128, 128, 126, '#ffffff', 0.9) + noto('goat'),
      toll: () => coin(128, 128, 120) + at(64, 62, 0.5, noto('castle')),
    },
    sounds: {
      clash: effect(0.6, -18, (into) => {
        thump(into, { note: 70, to: 50, length: 0.25 });
        play(into, { wave: 'noise', length: 0.12, band: 1400, fall: 6, level: 0.6 });
        thump(into, { at: 0.14, note: 62, to: 46, length: 0.2, level: 0.6 });
      }),
    },
  },
] satisfies Face[];
