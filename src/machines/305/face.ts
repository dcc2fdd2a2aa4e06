import { solid } from '../../../assets/draw/solid.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { symbolDrawing } from '../../../assets/package.ts';
import { pluck, run } from '../../../assets/sounds/instruments.ts';
import { effect } from '../../../assets/sounds/track.ts';

const petal = () =>
  solid([{ d: 'M128 18C210 70 226 168 128 240C30 168 46 70 128 18z', c: ['#ffb0c0', '#f0345c', '#8a0a30'], soft: 10 }], { line: 16 });
const strings = { length: 0.7, fall: 3, level: 0.8 };

export default [
  {
    machine: 305,
    name: 'Balcony Serenade',
    level: 80,
    scenery: 'courtyard',
    light: 'rose moonrise',
    frame: 'vine',
    symbols: ['rose', 'love-letter', 'violin', 'dove', 'candle'],
    tune: { beatsAMinute: 99, root: 56, scale: 'minor', lead: 'bell', beat: 'none', seed: 305 },
    pictures: { petal: symbolDrawing(34, petal) },
    sounds: {
      overture: effect(1.6, -20, (into) => run(into, [56, 63, 68, 71, 75, 80], 0.12, pluck, strings)),
      song: effect(2.2, -19, (into) => run(into, [68, 71, 75, 80, 79, 75, 76, 71, 68], 0.16, pluck, strings)),
    },
  },
] satisfies Face[];
