import { noto } from '../../../assets/draw/noto.ts';
import { turn } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { symbolDrawing } from '../../../assets/package.ts';

export default [
  {
    machine: 13569,
    name: 'Upside Down Roost',
    level: 20,
    scenery: 'cave',
    light: 'amethyst gloom',
    frame: 'stone',
    symbols: ['bat', 'spider', 'mushroom', 'candle', 'own:sapphire'],
    tune: { beatsAMinute: 107, root: 64, scale: 'minor', lead: 'bell', beat: 'hand', seed: 13569 },
    pictures: { bat: symbolDrawing(128, () => turn(180, 128, 128, noto('bat'))) },
  },
] satisfies Face[];
