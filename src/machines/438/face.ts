import { halo } from '../../../assets/draw/light.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { oval } from '../../../assets/draw/shapes.ts';
import { at, within } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';

/** Only the upper half, so that players see a face like those of the other lodgers. */
const troll = () => within(oval(128, 128, 124), at(-76, -6, 1.6, noto('troll')));

export default [
  {
    machine: 438,
    name: 'Four Odd Lodgers',
    level: 17,
    scenery: 'manor',
    light: 'blue lightning',
    frame: 'brass',
    symbols: ['zombie', 'vampire', 'wolf', troll, 'high-voltage'],
    tune: { beatsAMinute: 96, root: 57, scale: 'minor', lead: 'mallet', beat: 'hand', seed: 438 },
    moreSymbols: {
      bolt: () => halo(128, 128, 128, '#8ad8ff', 1) + noto('cloud-with-lightning'),
      door: () => halo(128, 128, 120, '#ffc860', 0.8) + noto('door'),
    },
  },
] satisfies Face[];
