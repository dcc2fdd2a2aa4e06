import { darker, INK, lighter } from '../../../../assets/draw/colours.ts';
import { halo } from '../../../../assets/draw/light.ts';
import { flatNoto, noto } from '../../../../assets/draw/noto.ts';
import { random } from '../../../../assets/draw/random.ts';
import { hills, lit } from '../../../../assets/draw/scenery/land.ts';
import { box, oval } from '../../../../assets/draw/shapes.ts';
import { solid } from '../../../../assets/draw/solid.ts';
import { at, each, lin, line, path, rad, type Svg } from '../../../../assets/draw/svg.ts';
import type { Theme } from '../../../../assets/draw/theme.ts';

const earth = ['#d89858', '#a05c28', '#5c2c10'];

/** Grows before the farm: trees and bushes where the barn would be on a lying screen, and a lawn instead of the fence on an upright one. */
export function greenery(theme: Theme, width: number, height: number): Svg {
  const leaves = lit(theme, '#3a9c3c');
  const green = lin([lighter(leaves, 0.25), leaves, darker(leaves, 0.2)]);
  if (height > width) return path(hills(width, height, height * 0.805, 12, theme.seed), { fill: green });
  const crowns = [
    [0.84, 0.5, 116],
    [0.795, 0.62, 100],
    [0.9, 0.63, 96],
  ] as const;
  const bushes = [
    [0.895, 0.862, 92],
    [0.785, 0.862, 84],
    [0.84, 0.87, 104],
  ] as const;
  return (
    each(crowns.length, (i) => {
      const [x, y, size] = crowns[i]!;
      return path(oval(x * width, y * height, size, size * 0.92), { fill: green });
    }) +
    each(bushes.length, (i) => {
      const [x, y, size] = bushes[i]!;
      return path(`M${x * width - size} ${y * height}a${size} ${size * 1.3} 0 0 1 ${2 * size} 0q${-size} 14 ${-2 * size} 0z`, {
        fill: green,
      });
    })
  );
}

/** Loose earth over something, with a blade of grass now and then. */
export const mound = (): Svg =>
  solid([
    { d: 'M14 190Q30 96 92 84Q120 50 164 78Q226 92 242 190Q200 222 128 222Q52 222 14 190z', c: earth, round: [0.4, 0.25, 0.8], soft: 8 },
  ]) +
  each(6, (i) => path(oval(60 + i * 27, 128 + ((i * 47) % 60), 9, 6), { fill: i % 2 ? '#e8b478' : '#6c3614' })) +
  line('M176 92Q180 60 200 50M184 94Q196 72 216 72', '#5cb83c', 8);

export const hole = (): Svg =>
  solid([{ d: oval(128, 150, 118, 72), c: earth, soft: 6 }]) +
  path(oval(128, 152, 92, 50), { fill: rad(['#1c0a08', '#3c1a0c', '#6c3818'], [0.5, 0.65, 0.7]), stroke: INK, 'stroke-width': 5 });

/** A beam of the detector over what lies below. */
export const signal = (): Svg =>
  halo(128, 128, 124, '#7affc0', 0.7) +
  each(3, (i) => line(oval(128, 128, 40 + i * 30), '#c8ffe4', 9 - i * 2, { opacity: 0.9 - i * 0.25 }));

/** The wooden bed of the garden, `width` × `height`. */
export const bed = (width: number, height: number): Svg => {
  const chance = random(5);
  const crumbs = () =>
    path(oval(30 + chance() * (width - 60), 30 + chance() * (height - 60), 4 + chance() * 8, 3 + chance() * 5), {
      fill: chance() > 0.5 ? '#b87438' : '#4c2410',
      opacity: 0.6,
    });
  const tuft = (x: number, y: number) =>
    line(`M${x} ${y}q-10 -18 -20 -22M${x} ${y}q0 -22 2 -32M${x} ${y}q10 -16 22 -20`, chance() > 0.5 ? '#8ae04a' : '#3c9c34', 8);
  return (
    solid([{ d: box(6, 6, width - 12, height - 12, 34), c: ['#ffc878', '#c87a30', '#7c4014'], soft: 7 }]) +
    path(box(26, 26, width - 52, height - 52, 22), { fill: lin(['#7c4420', '#9c5c2c', '#6c3818']), stroke: INK, 'stroke-width': 6 }) +
    each(70, crumbs) +
    each(Math.round(width / 66), (i) => tuft(40 + i * 66, 26)) +
    each(Math.round(width / 80), (i) => tuft(52 + i * 80, height + 4))
  );
};

/** The hero: a pup with a red scarf. */
export const dog = (): Svg =>
  at(0, -4, 1, noto('dog-face')) +
  solid(
    [
      { d: 'M48 196Q128 236 208 196L216 222Q128 262 40 222z', c: ['#ff9c8c', '#f2344a', '#a00c34'], soft: 4 },
      { d: 'M172 214L214 206L204 252z', c: ['#ff9c8c', '#f2344a', '#a00c34'], soft: 3, seam: 5 },
    ],
    { line: 9 },
  );

export const kennel = (): Svg =>
  solid([
    { d: 'M36 128L128 46L220 128V236H36z', c: ['#ffd08a', '#d8843c', '#8c4414'], soft: 6 },
    { d: 'M10 122L128 18L246 122L226 144L128 60L30 144z', c: ['#ff9a8a', '#e03c4c', '#8c1030'], soft: 6, seam: 6 },
  ]) +
  path('M86 236V176Q86 132 128 132Q170 132 170 176V236z', { fill: lin(['#2c0c10', '#4c1c14']), stroke: INK, 'stroke-width': 7 }) +
  at(100, 66, 0.22, flatNoto('bone', 256));

export const whistle = (): Svg =>
  solid([
    { d: 'M30 96H196V138H150Q160 152 160 170A62 62 0 1 1 40 146Q30 136 30 122z', c: ['#ffc0a8', '#f2483c', '#9c1028'], soft: 6 },
    { d: 'M196 96H236V138H196z', c: ['#fff6b8', '#ffcf3f', '#a84c02'], soft: 4, seam: 6 },
  ]) + path(oval(98, 168, 26), { fill: '#4c0c1c', stroke: INK, 'stroke-width': 6 });
export const detector = (): Svg =>
  solid([
    { d: 'M196 14L224 30L126 186L98 170z', c: ['#f4f0ff', '#a8a0c8', '#4c4478'], soft: 4 },
    { d: oval(96, 194, 84, 42), c: ['#c8ffd8', '#38c878', '#0c6c44'], soft: 6, seam: 6 },
  ]) +
  path(oval(96, 192, 46, 20), { fill: '#0c3c30', stroke: INK, 'stroke-width': 6 }) +
  each(2, (i) =>
    line(`M${18 - i * 6} ${140 - i * 26}Q96 ${104 - i * 30} ${174 + i * 6} ${140 - i * 26}`, '#8affc0', 8, { opacity: 0.8 - i * 0.3 }),
  );
