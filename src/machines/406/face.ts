import { oval, ring } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { each, path, type Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';

/** A slice of pineapple with its eyes along the rim. What it is worth is written on it. */
const slice = (): Svg =>
  solid([{ d: oval(128, 128, 108), c: ['#ffe27a', '#f0a018', '#9a5408'], soft: 7, round: true }], { line: 13 }) +
  path(oval(128, 128, 88), { fill: '#fff0a0' }) +
  each(12, (i) => {
    const [[x, y]] = ring(128, 128, 12, 98, i * 30) as [[number, number]];
    return path(oval(x, y, 6), { fill: '#8a4a06' });
  }) +
  each(12, (i) => path('M128 128L120 46Q128 38 136 46Z', { fill: '#ffd23c', transform: `rotate(${30 * i} 128 128)` })) +
  path(oval(128, 128, 50), { fill: '#ffe88a' });
const moreSymbols = { coin: slice };

export default [
  {
    machine: 406,
    name: 'Pineapple Hammock',
    level: 5,
    scenery: 'beach',
    light: 'yellow morning',
    frame: 'vine',
    symbols: ['pineapple', 'coconut', 'mango', 'banana', 'palm-tree'],
    tune: { beatsAMinute: 86, root: 57, scale: 'dorian', lead: 'pluck', beat: 'soft', seed: 406 },
    moreSymbols,
  },
  {
    machine: 417,
    name: 'Hammock at Sundown',
    level: 42,
    scenery: 'beach',
    light: 'orange sunset',
    frame: 'neon',
    symbols: ['tropical-drink', 'pineapple', 'own:guitar', 'hibiscus', 'lime'],
    tune: { beatsAMinute: 123, root: 64, scale: 'minor', lead: 'bell', beat: 'hand', seed: 417 },
    moreSymbols,
  },
] satisfies Face[];
