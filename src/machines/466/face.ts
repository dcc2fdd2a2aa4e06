import { at } from '../../../assets/draw/svg.ts';
import { type SymbolName, symbols } from '../../../assets/draw/symbols.ts';
import { coin } from '../../../assets/draw/treasure.ts';
import type { Face } from '../../../assets/faces/face.ts';

const flora = ['orchid', 'butterfly', 'parrot', 'lantern', 'ladybug'] as const satisfies SymbolName[];

export default [
  {
    machine: 466,
    name: 'Moonlit Flowerbeds',
    level: 3,
    scenery: 'jungle',
    light: 'blue moonlight',
    frame: 'vine',
    symbols: ['own:orchid', 'own:butterfly', 'own:parrot', 'own:lantern', 'own:ladybug'],
    tune: { beatsAMinute: 98, root: 57, scale: 'dorian', lead: 'mallet', beat: 'hand', seed: 1466 },
    moreSymbols: {
      dew: 'droplet',
      ...Object.fromEntries(flora.map((name) => [`golden-${name}`, () => coin(128, 128, 120) + at(40, 36, 0.69, symbols[name]())])),
    },
  },
] satisfies Face[];
