import type { Face } from '../../../assets/faces/face.ts';

export default [
  {
    machine: 418,
    name: 'Beacon Point',
    level: 5,
    scenery: 'harbour',
    light: 'violet dusk',
    frame: 'stone',
    symbols: ['lighthouse', 'sailboat', 'ring-buoy', 'spiral-shell', 'own:anchor'],
    tune: { beatsAMinute: 90, root: 57, scale: 'dorian', lead: 'pluck', beat: 'soft', seed: 418 },
    moreSymbols: { beacon: 'own:lantern' },
  },
  {
    machine: 501,
    name: 'Beacon in Fog',
    level: 38,
    scenery: 'harbour',
    light: 'pearl fog',
    frame: 'brass',
    symbols: ['passenger-ship', 'lighthouse', 'luggage', 'own:bell', 'ring-buoy'],
    tune: { beatsAMinute: 111, root: 64, scale: 'minor', lead: 'bell', beat: 'hand', seed: 501 },
    moreSymbols: { beacon: 'own:lantern' },
  },
] satisfies Face[];
