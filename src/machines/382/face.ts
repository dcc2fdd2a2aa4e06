import { symbols } from '../../../assets/draw/symbols.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { icon, symbolDrawing } from '../../../assets/package.ts';

const shells = { shell: icon('spiral-shell', 200), pearl: symbolDrawing(200, symbols.pearl) };

export default [
  {
    machine: 382,
    name: 'Somersault Lagoon',
    level: 4,
    scenery: 'ocean',
    light: 'bright azure',
    frame: 'crystal',
    symbols: ['dolphin', 'turtle', 'tropical-fish', 'own:starfish', 'spiral-shell'],
    tune: { beatsAMinute: 118, root: 57, scale: 'dorian', lead: 'pluck', beat: 'soft', seed: 1382 },
    pictures: { ...shells, leaper: icon('dolphin') },
  },
  {
    machine: 415,
    name: 'Glowing Drifters',
    level: 84,
    scenery: 'ocean',
    light: 'glowing navy',
    frame: 'neon',
    symbols: ['jellyfish', 'dolphin', 'squid', 'own:seahorse', 'own:pearl'],
    tune: { beatsAMinute: 109, root: 66, scale: 'lydian', lead: 'reed', beat: 'soft', seed: 415 },
    pictures: { ...shells, leaper: icon('jellyfish') },
  },
] satisfies Face[];
