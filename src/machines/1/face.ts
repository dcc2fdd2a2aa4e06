import type { Face } from '../../../assets/faces/face.ts';

export default [
  {
    machine: 1,
    name: 'Old Town Classic',
    level: 1,
    scenery: 'city',
    light: 'violet night',
    frame: 'bulbs',
    symbols: ['own:seven', 'own:bar', 'own:bell', 'own:diamond', 'own:melon'],
    tune: { beatsAMinute: 112, root: 57, scale: 'minor', lead: 'pluck', beat: 'club', seed: 1003 },
  },
  {
    machine: 7,
    name: 'Old Town Deluxe',
    level: 1,
    scenery: 'boulevard',
    light: 'golden sunset',
    frame: 'bulbs',
    symbols: ['own:car', 'own:dice', 'own:cocktail', 'own:heels', 'own:seven'],
    tune: { beatsAMinute: 118, root: 60, scale: 'dorian', lead: 'reed', beat: 'club', seed: 26 },
  },
  {
    machine: 11,
    name: 'Lamp Bazaar',
    level: 1,
    scenery: 'desert',
    light: 'orange sunset',
    frame: 'bulbs',
    symbols: ['own:lamp', 'own:camel', 'own:dagger', 'own:carpet', 'own:vase'],
    tune: { beatsAMinute: 104, root: 64, scale: 'desert', lead: 'reed', beat: 'hand', seed: 1012 },
  },
  {
    machine: 709,
    name: 'Sugar Parade',
    level: 1,
    scenery: 'candy',
    light: 'pink morning',
    frame: 'icing',
    symbols: ['own:cake', 'own:cupcake', 'own:lollipop', 'own:donut', 'own:gummy'],
    tune: { beatsAMinute: 124, root: 60, scale: 'major', lead: 'mallet', beat: 'club', seed: 709 },
  },
] satisfies Face[];
