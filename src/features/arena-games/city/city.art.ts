import { darker, INK, lighter } from '../../../../assets/draw/colours.ts';
import { halo } from '../../../../assets/draw/light.ts';
import { flatNoto, noto } from '../../../../assets/draw/noto.ts';
import { box, oval } from '../../../../assets/draw/shapes.ts';
import { solid } from '../../../../assets/draw/solid.ts';
import { at, each, group, lin, line, path, type Svg } from '../../../../assets/draw/svg.ts';
import type { Skin } from './theme.ts';

const bulbs = ['#ff5ab4', '#4ae8ff', '#ffe04a', '#8aff7a'];
const dressed: Readonly<Record<Skin, (name: string) => Svg>> = {
  classic: (name) => noto(name),
  garden: (name) => noto(name, 70) + at(-6, 150, 0.4, noto('deciduous-tree')) + at(168, 172, 0.32, noto('tulip')),
  neon: (name) =>
    noto(name, 235) +
    each(7, (i) =>
      path(oval(34 + i * 31, 214 + 12 * Math.sin((i / 6) * Math.PI), 9), { fill: bulbs[i % 4], stroke: INK, 'stroke-width': 4 }),
    ),
};
export const building = (name: string, skin: Skin): Svg => dressed[skin](name);

/** A small works with a chimney, in the colour of what it makes. */
export const station = (colour: string, thing: string): Svg => {
  const tones = [lighter(colour, 0.5), colour, darker(colour, 0.5)];
  return (
    solid([
      { d: 'M160 20H196V120H160z', c: ['#e8ecff', '#98a4cc', '#4c5888'], soft: 4 },
      { d: 'M20 116L74 78V116L128 78V116L182 78V116H236V236H20z', c: tones, soft: 7, seam: 6 },
      { d: box(12, 218, 232, 26, 10), c: ['#c8d0f0', '#7884b4', '#3c4474'], soft: 4, seam: 6 },
    ]) +
    path(oval(128, 170, 46), { fill: '#ffe9a0', stroke: INK, 'stroke-width': 8 }) +
    at(92, 134, 0.28, noto(thing))
  );
};

/** Hills have one colour where districts meet. */
const border = (colour: string): Svg =>
  lin(
    [
      [colour, 0],
      [colour, 0.16, 0],
      [colour, 0.84, 0],
      [colour, 1],
    ],
    [0, 0, 1, 0],
  );

/** Low enough that no house hides it. */
const lamp = (x: number, y: number): Svg =>
  halo(x, y - 16, 44, '#ffd870', 0.75) +
  path(box(x - 3, y - 16, 6, 18, 3), { fill: '#1c1c3c' }) +
  path(oval(x, y - 18, 7), { fill: '#fff2b8', stroke: '#1c1c3c', 'stroke-width': 3 });

/** Of stone, towards the water or the next terrace. */
export const quayWall = (width: number, height: number): Svg =>
  path(box(0, 0, width, height, 0), { fill: lin(['#5c6298', '#2c2f60']) }) +
  each(Math.floor(width / 70), (i) => line(`M${35 + i * 70} 10V${height}`, INK, 3, { opacity: 0.5 })) +
  path(box(0, 0, width, 10, 0), { fill: '#9aa0d0' }) +
  line(`M-9 1H${width + 9}M-9 10H${width + 9}M-9 ${height - 1}H${width + 9}`, INK, 3);

/** Paved, 688 × 142. */
export const quay = (): Svg => path(box(0, 0, 688, 36, 0), { fill: lin(['#9aa0d0', '#6c70a8']) }) + at(0, 34, 1, quayWall(688, 108));

/** A terrace of the town, 700 × 496: a hill behind, a lit street in front. Its ends fit those of its neighbours. */
export const ground = (colour: string, props: readonly string[]): Svg => {
  const [light, full, deep] = [lighter(colour, 0.12), colour, darker(colour, 0.45)];
  const [far, near] = ['M0 210Q90 150 190 176T400 150T600 170T700 210V496H0z', 'M0 300Q180 268 350 292T700 300V496H0z'];
  return (
    path(far, { fill: lin([darker(colour, 0.3), darker(colour, 0.6)]) }) +
    path(far, { fill: border('#1c3c50') }) +
    group({ opacity: '0.45' }, ...props.map((name, i) => at(30 + i * (640 / props.length), 136 + (i % 2) * 24, 1, flatNoto(name, 70)))) +
    path(near, { fill: lin([light, full, deep]) }) +
    path(near, { fill: border('#2c5868') }) +
    path('M0 418Q180 404 350 414T700 418V472Q520 460 350 468T0 472z', { fill: lin(['#6c70a8', '#3c3f74']) }) +
    line('M-9 418Q180 404 350 414T709 418M-9 472Q180 460 350 468T709 472', INK, 4) +
    each(9, (i) => path(box(24 + i * 78, 438, 36, 6, 3), { fill: '#ffe9a0', opacity: 0.8 })) +
    [174, 338, 507].map((x) => lamp(x, 417)).join('') +
    at(0, 474, 1, quayWall(700, 22))
  );
};

/** Energy: one spark, a lamp full of them, or a whole pile of batteries. */
export const points = [
  () => noto('high-voltage'),
  () => at(20, 20, 0.72, noto('battery')) + at(110, 90, 0.5, noto('high-voltage')),
  () =>
    at(4, 70, 0.6, noto('battery')) +
    at(98, 70, 0.6, noto('battery')) +
    at(50, 4, 0.62, noto('battery')) +
    at(140, 130, 0.42, noto('high-voltage')),
] as const;

/** The mayor, with his lamp. */
export const beaver = (): Svg =>
  at(16, 0, 0.94, noto('beaver')) +
  at(-4, 84, 0.36, noto('light-bulb')) +
  solid([{ d: oval(58, 147, 18, 13), c: ['#e0b48c', '#b8845c', '#7c5438'], soft: 3 }], { line: 7, drop: false });
