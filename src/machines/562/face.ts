import { oval } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import type { Stop, Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { icon, symbolDrawing } from '../../../assets/package.ts';
import { bell, reed } from '../../../assets/sounds/instruments.ts';
import { effect } from '../../../assets/sounds/track.ts';

type Tones = readonly [Stop, Stop, Stop];

/** A farmer's straw hat, dyed, with a ribbon. */
const hat = (straw: Tones, ribbon: Tones) => (): Svg =>
  solid([
    { d: oval(128, 168, 122, 40), c: straw, soft: 9 },
    { d: 'M58 162Q60 58 128 54Q196 58 198 162Q128 190 58 162z', c: straw, seam: 6, soft: 10 },
    { d: 'M58 134Q128 166 198 134L199 164Q128 194 57 164z', c: ribbon, seam: 5 },
  ]);

export default [
  {
    machine: 562,
    name: 'Plump Piglets',
    level: 1,
    scenery: 'farm',
    light: 'pink morning',
    frame: 'timber',
    symbols: ['pig-face', 'treasure-chest', 'ear-of-corn', 'red-apple', 'carrot'],
    tune: { beatsAMinute: 124, root: 65, scale: 'major', lead: 'pluck', beat: 'soft', seed: 562 },
    pictures: {
      piglet: icon('pig-face', 138),
      'hat-multiplier': symbolDrawing(110, hat(['#ff9a7a', '#e03c34', '#7a0c1c'], ['#fff2a0', '#ffb82c', '#b86404'])),
      'hat-spins': symbolDrawing(110, hat(['#9ae0ff', '#2c8ce8', '#0c3490'], ['#ffffff', '#d0e8ff', '#6a9cd8'])),
      'hat-wilds': symbolDrawing(110, hat(['#e0a8ff', '#943ce0', '#3c0c80'], ['#b8ff9a', '#3cc83c', '#0c6c24'])),
    },
    sounds: {
      oink: effect(0.5, -22, (into) => {
        for (const at of [0, 0.16]) reed(into, { at, note: 58, to: 66, length: 0.12, fall: 6, cut: 1400 });
        bell(into, { at: 0.3, note: 88, level: 0.3 });
      }),
    },
  },
] satisfies Face[];
