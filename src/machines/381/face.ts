import { GOLD, label } from '../../../assets/draw/letters.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { at, type Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { icon } from '../../../assets/package.ts';

const wildGuest = (name: string) => (): Svg => at(26, -4, 0.8, noto(name)) + label('WILD', 128, 206, 88, { fill: GOLD, max: 230 });

export default [
  {
    machine: 381,
    name: 'Supper After Dark',
    level: 74,
    scenery: 'manor',
    light: 'crimson moon',
    frame: 'lacquer',
    symbols: ['vampire-light-skin-tone', 'bat', 'wine-glass', 'garlic', 'rose'],
    tune: { beatsAMinute: 111, root: 64, scale: 'minor', lead: 'bell', beat: 'hand', seed: 381 },
    moreSymbols: {
      drop: 'drop-of-blood',
      'night-scatter': () =>
        at(20, -10, 0.84, noto('full-moon-face')) +
        at(62, 34, 0.52, noto('bat')) +
        label('SCATTER', 128, 200, 66, { fill: GOLD, max: 244 }),
      vampire: wildGuest('vampire-light-skin-tone'),
      mist: wildGuest('ghost'),
    },
    pictures: { coffin: icon('coffin', 200), vampire: icon('vampire-light-skin-tone', 200), mist: icon('ghost', 200) },
  },
] satisfies Face[];
