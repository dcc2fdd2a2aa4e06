import { box, oval } from '../../../../assets/draw/shapes.ts';
import { solid } from '../../../../assets/draw/solid.ts';
import { at, each, line, path, type Svg } from '../../../../assets/draw/svg.ts';
import { symbols } from '../../../../assets/draw/symbols.ts';

const steel = ['#dfeaff', '#8a9cc8', '#3c4c80'] as const;
const gold = ['#fff3a0', '#ffc02e', '#a85c08'] as const;

/** A steel door with a golden wheel. */
export const door = (): Svg =>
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

/** The same without its wheel, and dark inside. */
export const openRoom = (): Svg =>
  solid(
    [
      { d: box(28, 22, 200, 212, 22), c: steel, soft: 7 },
      { d: box(50, 44, 156, 168, 14), c: ['#1c2450', '#28346a', '#46589c'], seam: 7 },
    ],
    { line: 13 },
  ) + path(box(62, 160, 132, 40, 8), { fill: '#ffc02e', opacity: 0.5 });
/** Holds the lockers, which would stand on the door of the vault else. */
export const cabinet = (width: number, height: number): Svg =>
  solid(
    [
      { d: box(6, 6, width - 12, height - 12, 26), c: steel, soft: 8 },
      { d: box(26, 26, width - 52, height - 52, 12), c: ['#34427c', '#1a2250'], seam: 8 },
    ],
    { line: 12 },
  );
export const gems = (): Svg => at(4, 70, 0.62, symbols.emerald()) + at(92, 70, 0.62, symbols.ruby()) + at(38, 6, 0.72, symbols.sapphire());
