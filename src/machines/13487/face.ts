import type { Face } from '../../../assets/faces/face.ts';

export default [
  {
    machine: 13487,
    name: 'Zebra Zigzag',
    level: 9,
    scenery: 'savanna',
    light: 'violet dusk',
    frame: 'neon',
    symbols: ['zebra', 'leopard', 'flamingo', 'camera', 'sport-utility-vehicle'],
    tune: { beatsAMinute: 93, root: 62, scale: 'lydian', lead: 'reed', beat: 'none', seed: 13487 },
  },
] satisfies Face[];
