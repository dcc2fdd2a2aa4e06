import { halo } from '../../../assets/draw/light.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { at } from '../../../assets/draw/svg.ts';
import { coin } from '../../../assets/draw/treasure.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { icon } from '../../../assets/package.ts';

export default [
  {
    machine: 531,
    name: 'Spotted Prowler',
    level: 114,
    scenery: 'jungle',
    light: 'amber dusk',
    frame: 'stone',
    symbols: ['leopard', 'own:mask', 'snake', 'own:emerald', 'feather'],
    tune: { beatsAMinute: 108, root: 55, scale: 'dorian', lead: 'reed', beat: 'hand', seed: 531 },
    moreSymbols: {
      jaguar: () => halo(128, 128, 126, '#ffe46a', 1) + coin(128, 128, 122) + at(52, 54, 0.6, noto('leopard')),
    },
    pictures: { prowler: icon('leopard', 220) },
  },
] satisfies Face[];
