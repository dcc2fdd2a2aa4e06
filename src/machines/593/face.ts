import { oval } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import type { Svg } from '../../../assets/draw/svg.ts';
import { label } from '../../../assets/draw/letters.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { icon } from '../../../assets/package.ts';
import { thump } from '../../../assets/sounds/instruments.ts';
import { effect } from '../../../assets/sounds/track.ts';

const sand = ['#fff0d0', '#dcb080', '#96643c'] as const;
const puffs = [[70, 150, 54], [186, 150, 54], [98, 94, 52], [162, 92, 54], [128, 160, 62]] as const; // prettier-ignore

/** A cloud of dust, and nobody knows who runs in it. */
const dust = (): Svg => solid(puffs.map(([x, y, r]) => ({ d: oval(x, y, r), c: sand, round: true, soft: 8 }))) + label('?', 128, 176, 130);

export default [
  {
    machine: 593,
    name: 'Prairie Hoofbeats',
    level: 8,
    scenery: 'canyon',
    light: 'purple storm',
    frame: 'stone',
    symbols: ['bison', 'eagle', 'wolf', 'feather', 'cactus'],
    tune: { beatsAMinute: 115, root: 56, scale: 'minor', lead: 'bell', beat: 'none', seed: 593 },
    moreSymbols: { dust },
    pictures: { bison: icon('bison', 150) },
    sounds: {
      stampede: effect(1.7, -18, (into) => {
        for (let beat = 0; beat < 22; beat++) thump(into, { at: 0.07 * beat, level: 0.3 + 0.3 * Math.sin((Math.PI * beat) / 22) });
      }),
    },
  },
] satisfies Face[];
