import type { Face } from '../../../assets/faces/face.ts';

export default [
  {
    machine: 512,
    name: 'Crimson Seam',
    level: 53,
    scenery: 'cave',
    light: 'rose quartz',
    frame: 'crystal',
    symbols: ['own:ruby', 'own:sapphire', 'own:emerald', 'hammer-and-pick', 'own:lantern'],
    tune: { beatsAMinute: 108, root: 59, scale: 'major', lead: 'mallet', beat: 'none', seed: 512 },
  },
] satisfies Face[];
