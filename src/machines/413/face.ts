import { halo } from '../../../assets/draw/light.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { at } from '../../../assets/draw/svg.ts';
import { symbols } from '../../../assets/draw/symbols.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { symbolDrawing } from '../../../assets/package.ts';

const singer = () => halo(128, 128, 126, '#fff08a', 0.9) + at(8, 34, 0.84, noto('frog')) + at(138, 112, 0.5, symbols.microphone());

export default [
  {
    machine: 413,
    name: 'Croaking Chorus',
    level: 60,
    scenery: 'pond',
    light: 'fresh green noon',
    frame: 'vine',
    symbols: ['frog', 'own:crown', 'lotus', 'cricket', 'fish'],
    tune: { beatsAMinute: 106, root: 62, scale: 'major', lead: 'reed', beat: 'hand', seed: 413 },
    moreSymbols: { singer },
    pictures: { singer: symbolDrawing(240, singer) },
  },
] satisfies Face[];
