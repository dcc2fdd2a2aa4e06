import { bevel, glint, halo } from '../../../../assets/draw/light.ts';
import { box, oval, star } from '../../../../assets/draw/shapes.ts';
import { solid } from '../../../../assets/draw/solid.ts';
import { each, lin, line, path, rad, type Svg, turn } from '../../../../assets/draw/svg.ts';
import { METAL } from '../../../../assets/draw/treasure.ts';

const wood = ['#ffb066', '#d8682c', '#8a2c20'];
const handle = 'M146 4Q160-8 174 4Q182 20 172 40L168 62H152L148 40Q138 20 146 4z';
const hub = oval(160, 160, 50);
const rim = `${oval(160, 160, 112)}${oval(160, 160, 82)}`;

/** A ship's wheel on a field of 320. */
export const shipsWheel = (): Svg =>
  solid(
    [
      ...Array.from({ length: 8 }, (_, i) => ({ d: handle, c: METAL, soft: 3, transform: `rotate(${i * 45} 160 160)` })),
      ...Array.from({ length: 8 }, (_, i) => ({ d: box(152, 50, 16, 110, 5), c: wood, soft: 3, transform: `rotate(${i * 45} 160 160)` })),
    ],
    { line: 11 },
  ) +
  path(rim, { 'fill-rule': 'evenodd', fill: lin(wood), stroke: '#2b0a3d', 'stroke-width': 6, filter: bevel(6, '#5a1414') }) +
  line(oval(160, 160, 97), '#ffd86a', 5) +
  each(16, (i) => turn(i * 22.5, 160, 160, path(oval(160, 63, 4.5), { fill: '#fff2b0' }))) +
  solid([{ d: hub, c: METAL, soft: 5 }], { line: 8 }) +
  path(oval(160, 160, 39), { fill: rad(['#3ce0e8', '#1068b0', '#0c2c6c'], [0.4, 0.3, 0.8]) }) +
  path(star(160, 160, 4, 37, 9), { fill: lin(['#ffffff', '#ffe08a']) }) +
  path(star(160, 160, 4, 22, 7, -45), { fill: '#ff5a5a' }) +
  glint(232, 74, 22);

/** A sea chart with its courses, islands and a treasure at the end of the way. */
export function seaChart(width: number, height: number): Svg {
  const [x, y] = [width * 0.62, height * 0.42];
  const island = (cx: number, cy: number, size: number) =>
    path(
      `M${cx - size} ${cy}q${size * 0.2}-${size * 0.9} ${size * 0.9}-${size * 0.7}q${size * 0.8}-${size * 0.1} ${size * 1.1} ${size * 0.5}q${size * 0.2} ${size * 0.7}-${size * 0.8} ${size * 0.7}q-${size * 0.9} ${size * 0.3}-${size * 1.2}-${size * 0.5}z`,
      { fill: '#ffc070', opacity: 0.3, stroke: '#ffe2a8', 'stroke-width': 3 },
    );
  return (
    path(box(0, 0, width, height), { fill: lin(['#e87440', '#a83a5c', '#4c1a60']) }) +
    halo(x, y, height * 0.7, '#ffd890', 0.35) +
    each(32, (i) => turn(i * 11.25, x, y, line(`M${x} ${y}h${width}`, '#fff0c8', 1.2, { opacity: 0.22 }))) +
    each(4, (i) => line(oval(x, y, 60 + i * 84), '#fff0c8', 1.4, { opacity: 0.2 })) +
    island(width * 0.16, height * 0.74, 74) +
    island(width * 0.86, height * 0.26, 60) +
    island(width * 0.42, height * 0.16, 38) +
    line(
      `M${width * 0.2} ${height * 0.66}C${width * 0.34} ${height * 0.3} ${width * 0.6} ${height * 0.9} ${width * 0.86} ${height * 0.28}`,
      '#fff6da',
      5,
      { 'stroke-dasharray': '4 17', 'stroke-linecap': 'round', opacity: 0.6 },
    )
  );
}

/** A sailor's case, closed with brass. */
export const sailorsCase = (): Svg =>
  solid(
    [
      { d: 'M94 66V42Q94 26 110 26H146Q162 26 162 42V66H146V42H110V66z', c: METAL, soft: 3 },
      { d: box(20, 60, 216, 160, 26), c: ['#2cc8c8', '#127a98', '#0a3c64'], soft: 6 },
      { d: box(20, 122, 216, 20), c: METAL, soft: 2 },
      { d: 'M20 84V60H60L20 100zM236 84V60H196L236 100zM20 196V220H60L20 180zM236 196V220H196L236 180z', c: METAL, soft: 2 },
      { d: box(104, 106, 48, 54, 10), c: ['#fff6b8', '#ffb81c', '#c86a04'], soft: 3 },
      { d: `${oval(128, 128, 7)}M124 130h8l3 18h-14z`, c: ['#4a1c00', '#4a1c00', '#2b0a3d'], soft: 0.5 },
    ],
    { line: 11 },
  ) + glint(204, 78, 18);
