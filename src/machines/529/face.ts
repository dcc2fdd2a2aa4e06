import { label } from '../../../assets/draw/letters.ts';
import { halo } from '../../../assets/draw/light.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { at } from '../../../assets/draw/svg.ts';
import { symbols } from '../../../assets/draw/symbols.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { icon } from '../../../assets/package.ts';
import { effect, play } from '../../../assets/sounds/track.ts';

const badge = (tier: 'mini' | 'minor' | 'major' | 'grand', light: string) => () =>
  halo(128, 128, 126, light, 0.9) + at(20, 20, 0.84, symbols[tier]());

export default [
  {
    machine: 529,
    name: 'Open Throttle Pass',
    level: 31,
    scenery: 'canyon',
    light: 'magenta dusk',
    frame: 'neon',
    symbols: ['motorcycle', 'wheel', 'fuel-pump', 'sunglasses', 'pickup-truck'],
    tune: { beatsAMinute: 124, root: 57, scale: 'dorian', lead: 'pluck', beat: 'club', seed: 529 },
    moreSymbols: {
      'jackpot-mini': badge('mini', '#8aff9a'),
      'jackpot-minor': badge('minor', '#8ac8ff'),
      'jackpot-major': badge('major', '#d89aff'),
      'jackpot-mega': () => halo(128, 128, 126, '#ff7a5a', 1) + noto('glowing-star') + label('MEGA', 128, 150, 74, { max: 220 }),
    },
    pictures: { rider: icon('motorcycle', 240) },
    sounds: {
      throttle: effect(1.1, -20, (into) => {
        play(into, { wave: 'saw', note: 57, to: 72, length: 0.9, level: 0.5 });
        play(into, { wave: 'saw', note: 45, to: 60, length: 0.9, level: 0.4 });
        play(into, { wave: 'noise', length: 0.9, band: 2400, cutTo: 4200, level: 0.3 });
      }),
    },
  },
] satisfies Face[];
