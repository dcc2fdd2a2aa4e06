import type { Face } from '../../../assets/faces/face.ts';
import { drawing, icon } from '../../../assets/package.ts';
import { dust, earth, slab } from './dig.art.ts';

const pictures = {
  slab: drawing(150, 414, slab),
  earth: drawing(150, 138, earth),
  relic: icon('amphora', 200),
  spade: icon('shovel', 160),
};

export default [
  {
    machine: 634,
    name: 'Relic Diggers',
    level: 6,
    scenery: 'ruins',
    light: 'sandy noon',
    frame: 'stone',
    symbols: ['amphora', 'scroll', 'shovel', 'own:mask', 'old-key'],
    tune: { beatsAMinute: 122, root: 57, scale: 'dorian', lead: 'pluck', beat: 'soft', seed: 634 },
    moreSymbols: { dust },
    pictures,
  },
  {
    machine: 688,
    name: 'Relics by Torchlight',
    level: 25,
    scenery: 'ruins',
    light: 'torchlit night',
    frame: 'brass',
    symbols: ['scroll', 'amphora', 'candle', 'snake', 'own:ruby'],
    tune: { beatsAMinute: 100, root: 63, scale: 'major', lead: 'mallet', beat: 'soft', seed: 688 },
    moreSymbols: { dust },
    pictures,
  },
] satisfies Face[];
