import type { Face } from '../../../assets/faces/face.ts';
import { icon } from '../../../assets/package.ts';
import { scatters } from './scatters.art.ts';

export default [
  {
    machine: 637,
    name: 'Frosty Grotto',
    level: 5,
    scenery: 'cave',
    light: 'glacier blue',
    frame: 'crystal',
    symbols: ['own:snowflake', 'penguin', 'mammoth', 'bone', 'own:pickaxe'],
    tune: { beatsAMinute: 103, root: 60, scale: 'minor', lead: 'bell', beat: 'soft', seed: 637 },
    moreSymbols: scatters('egg'),
    pictures: { keeper: icon('penguin', 200) },
  },
  {
    machine: 698,
    name: 'Crystal Mine',
    level: 7,
    scenery: 'cave',
    light: 'teal lamplight',
    frame: 'brass',
    symbols: ['own:diamond', 'own:cart', 'own:helmet', 'own:pickaxe', 'own:dynamite'],
    tune: { beatsAMinute: 96, root: 61, scale: 'minor', lead: 'pluck', beat: 'hand', seed: 1698 },
    moreSymbols: scatters('gem-stone'),
    pictures: { keeper: icon('construction-worker', 200) },
  },
] satisfies Face[];
