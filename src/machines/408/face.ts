import { label } from '../../../assets/draw/letters.ts';
import { box } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { path, type Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';

/** A block of ice, and nobody knows what is in it. */
const frozen = (): Svg =>
  solid([{ d: box(28, 28, 200, 200, 38), c: ['#e8fcff', '#7cd0f4', '#2a78c8'], soft: 7 }], { line: 13 }) +
  path('M52 92L92 52H138L52 138Z', { fill: '#ffffff', opacity: 0.55 }) +
  path('M206 150L150 206H112L206 112Z', { fill: '#ffffff', opacity: 0.25 }) +
  label('?', 128, 132, 150);

export default [
  {
    machine: 408,
    name: 'Drifting Floes',
    level: 7,
    scenery: 'ice',
    light: 'pale gold morning',
    frame: 'crystal',
    symbols: ['seal', 'penguin', 'fish', 'ice', 'own:snowflake'],
    tune: { beatsAMinute: 100, root: 55, scale: 'major', lead: 'mallet', beat: 'hand', seed: 408 },
    moreSymbols: { frozen },
  },
  {
    machine: 463,
    name: 'Floes at Midnight',
    level: 93,
    scenery: 'ice',
    light: 'teal aurora',
    frame: 'neon',
    symbols: ['orca', 'seal', 'whale', 'ice', 'glowing-star'],
    tune: { beatsAMinute: 85, root: 66, scale: 'lydian', lead: 'reed', beat: 'soft', seed: 463 },
    moreSymbols: { frozen },
  },
] satisfies Face[];
