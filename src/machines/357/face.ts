import type { Face } from '../../../assets/faces/face.ts';

export default [
  {
    machine: 357,
    name: 'Garland Cove',
    level: 13,
    scenery: 'beach',
    light: 'coral dawn',
    frame: 'vine',
    symbols: ['hibiscus', 'long-drum', 'dolphin', 'coconut', 'spiral-shell'],
    tune: { beatsAMinute: 103, root: 64, scale: 'minor', lead: 'bell', beat: 'hand', seed: 357 },
    moreSymbols: { garland: 'cherry-blossom' },
  },
] satisfies Face[];
