import { symbols } from '../../../assets/draw/symbols.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { icon, symbolDrawing } from '../../../assets/package.ts';
import { idols } from './idol.art.ts';

export default [
  {
    machine: 625,
    name: 'Vine Swing Shortcut',
    level: 4,
    scenery: 'jungle',
    light: 'golden morning',
    frame: 'vine',
    symbols: ['monkey-face', 'banana', 'coconut', 'own:drum', 'pineapple'],
    tune: { beatsAMinute: 99, root: 60, scale: 'minor', lead: 'bell', beat: 'soft', seed: 625 },
    moreSymbols: idols,
    pictures: { teaser: icon('monkey-face', 160) },
  },
  {
    machine: 678,
    name: 'Monsoon Treetops',
    level: 39,
    scenery: 'jungle',
    light: 'silver rain',
    frame: 'timber',
    symbols: ['orangutan', 'monkey', 'frog', 'mango', 'umbrella-with-rain-drops'],
    tune: { beatsAMinute: 110, root: 61, scale: 'dorian', lead: 'pluck', beat: 'hand', seed: 678 },
    moreSymbols: idols,
    pictures: { teaser: icon('orangutan', 160) },
  },
  {
    machine: 697,
    name: 'Temple Trail',
    level: 5,
    scenery: 'jungle',
    light: 'emerald morning',
    frame: 'stone',
    symbols: ['own:mask', 'own:parrot', 'own:drum', 'own:orchid', 'own:cocoa'],
    tune: { beatsAMinute: 100, root: 64, scale: 'dorian', lead: 'bell', beat: 'hand', seed: 697 },
    moreSymbols: idols,
    pictures: { teaser: symbolDrawing(160, symbols.mask) },
  },
] satisfies Face[];
