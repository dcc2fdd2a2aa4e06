import { label } from '../../../assets/draw/letters.ts';
import { oval } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import type { Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { icon, symbolDrawing } from '../../../assets/package.ts';
import { hat, thump } from '../../../assets/sounds/instruments.ts';
import { effect } from '../../../assets/sounds/track.ts';

const sand = ['#fff0d0', '#dcb080', '#96643c'] as const;
const puffs = [[70, 150, 54], [186, 150, 54], [98, 94, 52], [162, 92, 54], [128, 160, 62]] as const; // prettier-ignore

const cloud = (): Svg => solid(puffs.map(([x, y, r]) => ({ d: oval(x, y, r), c: sand, round: true, soft: 8 })));
/** Nobody knows who runs in it. */
const dust = (): Svg => cloud() + label('?', 128, 176, 130);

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
    pictures: { bison: icon('bison', 150), cloud: symbolDrawing(96, cloud) },
    sounds: {
      stampede: effect(1.8, -18, (into) => {
        for (let beat = 0; beat < 20; beat++) {
          const level = 0.3 + 0.3 * Math.sin((Math.PI * beat) / 20);
          thump(into, { at: 0.07 * beat, note: 76, to: 55, length: 0.09, level });
          hat(into, { at: 0.07 * beat, band: 2400, level: 0.5 * level });
        }
      }),
    },
  },
] satisfies Face[];
