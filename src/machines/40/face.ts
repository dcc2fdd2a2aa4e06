import { box, oval } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { symbols } from '../../../assets/draw/symbols.ts';
import { at, each, line, path, type Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { icon, symbolDrawing } from '../../../assets/package.ts';

const steel = ['#dfeaff', '#8a9cc8', '#3c4c80'] as const;
const gold = ['#fff3a0', '#ffc02e', '#a85c08'] as const;

/** A steel door with a golden wheel. */
const door = (): Svg =>
  solid(
    [
      { d: box(28, 22, 200, 212, 22), c: steel, soft: 7 },
      { d: box(52, 46, 152, 164, 14), c: ['#a8b8e0', '#5c6ca0', '#28346a'], seam: 5 },
      ...[0, 1].map((i) => ({ d: box(18, 62 + i * 96, 24, 36, 8), c: gold, seam: 5 })),
      { d: oval(128, 128, 52), c: gold, round: true as const, seam: 7 },
      { d: oval(128, 128, 30), c: steel, round: true as const, seam: 5 },
    ],
    { line: 13 },
  ) +
  each(3, (i) => line('M128 84V172', '#8a5010', 10, { transform: `rotate(${60 * i} 128 128)`, 'stroke-linecap': 'round' })) +
  path(oval(128, 128, 14), { fill: '#fff3a0' });
const gems = (): Svg => at(4, 70, 0.62, symbols.emerald()) + at(92, 70, 0.62, symbols.ruby()) + at(38, 6, 0.72, symbols.sapphire());

export default [
  {
    machine: 40,
    name: 'Sapphire Deposit',
    level: 46,
    scenery: 'vault',
    light: 'royal blue',
    frame: 'crystal',
    symbols: ['own:sapphire', 'own:crown', 'own:emerald', 'ring', 'locked'],
    tune: { beatsAMinute: 84, root: 63, scale: 'major', lead: 'mallet', beat: 'soft', seed: 40 },
    moreSymbols: { bonus: door },
    pictures: { locker: symbolDrawing(146, door), gems: symbolDrawing(146, gems), spider: icon('spider', 146) },
  },
] satisfies Face[];
