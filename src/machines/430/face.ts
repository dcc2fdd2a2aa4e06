import type { Face } from '../../../assets/faces/face.ts';
import { icon } from '../../../assets/package.ts';

const moreSymbols = { chime: 'wind-chime' };

export default [
  {
    machine: 430,
    name: 'Fluttering Fans',
    level: 2,
    scenery: 'pagoda',
    light: 'crimson autumn',
    frame: 'lacquer',
    symbols: ['folding-hand-fan', 'kimono', 'japanese-castle', 'maple-leaf', 'teacup-without-handle'],
    tune: { beatsAMinute: 94, root: 57, scale: 'dorian', lead: 'pluck', beat: 'soft', seed: 430 },
    moreSymbols,
    pictures: { fan: icon('folding-hand-fan', 256) },
  },
  {
    machine: 473,
    name: 'Fans in Blossom',
    level: 119,
    scenery: 'pagoda',
    light: 'pink spring',
    frame: 'icing',
    symbols: ['cherry-blossom', 'folding-hand-fan', 'dango', 'bird', 'mount-fuji'],
    tune: { beatsAMinute: 115, root: 56, scale: 'minor', lead: 'bell', beat: 'none', seed: 473 },
    moreSymbols,
    pictures: { fan: icon('folding-hand-fan', 256) },
  },
] satisfies Face[];
