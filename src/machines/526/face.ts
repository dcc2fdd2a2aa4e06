import { glint, halo } from '../../../assets/draw/light.ts';
import { noto } from '../../../assets/draw/noto.ts';
import type { Face } from '../../../assets/faces/face.ts';

export default [
  {
    machine: 526,
    name: 'Bonnet Boutique',
    level: 105,
    scenery: 'village',
    light: 'lilac afternoon',
    frame: 'crystal',
    symbols: ['womans-hat', 'dress', 'handbag', 'lipstick', 'shopping-bags'],
    tune: { beatsAMinute: 116, root: 63, scale: 'lydian', lead: 'pluck', beat: 'club', seed: 526 },
    moreSymbols: {
      'hat-box': () => halo(128, 128, 126, '#ffc8f0', 0.9) + noto('wrapped-gift', 120),
      'vip-hat': () => halo(128, 128, 126, '#ffe46a', 1) + noto('womans-hat') + glint(190, 66, 34) + glint(62, 150, 22),
    },
  },
] satisfies Face[];
