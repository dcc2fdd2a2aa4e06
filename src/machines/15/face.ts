import type { Face } from '../../../assets/faces/face.ts';

export default [
  {
    machine: 15,
    name: 'Lights at Number Nine',
    level: 41,
    scenery: 'manor',
    light: 'purple night',
    frame: 'stone',
    symbols: ['jack-o-lantern', 'black-cat', 'derelict-house', 'mantelpiece-clock', 'spider'],
    tune: { beatsAMinute: 104, root: 57, scale: 'minor', lead: 'bell', beat: 'soft', seed: 15 },
    moreSymbols: { key: 'old-key' },
  },
] satisfies Face[];
