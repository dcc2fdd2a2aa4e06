import { halo } from '../../../assets/draw/light.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { at } from '../../../assets/draw/svg.ts';
import { symbols } from '../../../assets/draw/symbols.ts';
import { coin } from '../../../assets/draw/treasure.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { icon } from '../../../assets/package.ts';
import { brass, run } from '../../../assets/sounds/instruments.ts';
import { effect } from '../../../assets/sounds/track.ts';

const boot = () => halo(128, 128, 126, '#ffd07a', 0.8) + coin(128, 128, 118) + at(60, 54, 0.54, noto('hiking-boot'));
const carrying = (tier: 'mini' | 'minor' | 'major') => () =>
  halo(128, 128, 126, '#ffe46a', 1) + coin(128, 128, 118) + at(34, 34, 0.74, symbols[tier]());

export default [
  {
    machine: 493,
    name: 'Summit Signposts',
    level: 79,
    scenery: 'alps',
    light: 'amber autumn',
    frame: 'timber',
    symbols: ['moose', 'world-map', 'hiking-boot', 'canoe', 'evergreen-tree'],
    tune: { beatsAMinute: 108, root: 57, scale: 'major', lead: 'reed', beat: 'soft', seed: 493 },
    moreSymbols: {
      coin: boot,
      'mini-coin': carrying('mini'),
      'minor-coin': carrying('minor'),
      'major-coin': carrying('major'),
      compass: () => halo(128, 128, 120, '#8ad0ff', 0.8) + at(14, 14, 0.89, noto('compass')),
      campfire: () => halo(128, 140, 126, '#ff9a3a', 1) + at(14, 14, 0.89, noto('fire')),
    },
    pictures: { map: icon('world-map', 150), pin: icon('round-pushpin', 90) },
    sounds: { halloo: effect(1.2, -19, (into) => run(into, [64, 69, 64, 69], 0.2, brass, { length: 0.3 })) },
  },
] satisfies Face[];
