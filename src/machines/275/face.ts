import type { Face } from '../../../assets/faces/face.ts';

export default [
  {
    machine: 275,
    name: 'Late Checkout',
    level: 52,
    scenery: 'hotel',
    light: 'violet dusk',
    frame: 'brass',
    symbols: ['luggage', 'old-key', 'bathtub', 'hot-beverage', 'socks'],
    tune: { beatsAMinute: 112, root: 60, scale: 'major', lead: 'bell', beat: 'hand', seed: 275 },
    moreSymbols: { bell: 'bellhop-bell' },
  },
] satisfies Face[];
