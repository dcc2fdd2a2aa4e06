import { darker, INK, lighter } from '../../../assets/draw/colours.ts';
import { blur, glint, halo } from '../../../assets/draw/light.ts';
import { flatNoto } from '../../../assets/draw/noto.ts';
import { box, oval, star } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { at, each, group, lin, line, path, rad, type Svg } from '../../../assets/draw/svg.ts';

export const colours = ['#ff5a8a', '#ffb01c', '#2ac8a0', '#3c9cff', '#a05aff'] as const;
const glass = ['#ffffff', '#d8f4ff', '#8ac0e8'];

/** A ball of two halves: clear above, coloured below, with a star on its belt. */
export const capsule = (colour: string): Svg =>
  solid([
    { d: 'M14 128A114 114 0 0 1 242 128z', c: glass, soft: 8, gloss: ['M56 84A82 82 0 0 1 150 34Q96 50 74 100z'] },
    { d: 'M14 128H242A114 114 0 0 1 14 128z', c: [lighter(colour, 0.45), colour, darker(colour, 0.4)], soft: 8, seam: 6 },
    { d: box(6, 112, 244, 30, 15), c: ['#ffffff', lighter(colour, 0.5), colour], soft: 4, seam: 6 },
  ]) +
  path(star(128, 190, 5, 38, 17), { fill: '#ffffff', opacity: 0.85 }) +
  glint(190, 62, 20);

/** The halves of an open one, seen from above, with light between them. */
export const openCapsule = (colour: string): Svg =>
  halo(128, 120, 126, '#fff6c0', 0.95) +
  solid([{ d: 'M24 150H232A104 104 0 0 1 24 150z', c: [lighter(colour, 0.45), colour, darker(colour, 0.4)], soft: 7 }]) +
  path(oval(128, 152, 100, 22), { fill: rad(['#fffbe0', colour, darker(colour, 0.5)], [0.5, 0.4, 0.7]), stroke: INK, 'stroke-width': 6 });

const neon = ['#ff4aa8', '#2ae0ff', '#ffe04a', '#8a5aff'];
const toys = [
  'teddy-bear',
  'rocket',
  't-rex',
  'yo-yo',
  'robot',
  'duck',
  'octopus',
  'racing-car',
  'panda',
  'kite',
  'flying-saucer',
  'locomotive',
];

/** Toys and capsules in turn, a little out of focus, in the light of their own board. */
function shelf(width: number, y: number, row: number): Svg {
  const step = 104;
  const thing = (i: number) => {
    const x = i * step + (row % 2) * (step / 2);
    const n = i + row * 5;
    return i % 2
      ? at(x - 36, y - 70, 72 / 256, capsule(colours[n % colours.length]!))
      : at(x - 44, y - 88, 1, flatNoto(toys[n % toys.length]!, 88));
  };
  return (
    path(box(0, y - 128, width, 128), { fill: lin(['#5c2ca8', '#a044b8', '#e878b0']), opacity: 0.55 }) +
    group({ filter: blur(1.8) }, each(Math.ceil(width / step) + 1, thing)) +
    path(box(0, y, width, 16), { fill: lin(['#c07aff', '#4c1c9c']) }) +
    path(box(0, y + 16, width, 5), { fill: neon[row % neon.length], opacity: 0.9 })
  );
}

/** A toy shop at closing time: full shelves, and a floor that shines. */
export function shop(width: number, height: number): Svg {
  const floor = height * 0.8;
  const firstShelf = height * 0.18;
  return (
    path(box(0, 0, width, height), { fill: lin(['#24105c', '#4c1c94', '#7a2c9c']) }) +
    each(Math.ceil((floor - firstShelf) / 150), (row) => shelf(width, firstShelf + row * 150, row)) +
    path(box(0, 0, width, floor), {
      fill: rad(
        [
          ['#1c0850', 0, 0.25],
          ['#1c0850', 1, 0.7],
        ],
        [0.5, 0.45, 0.75],
      ),
    }) +
    path(box(0, floor, width, height - floor), { fill: lin(['#4c1c8c', '#1c0a44']) }) +
    each(9, (i) =>
      line(`M${(width * i) / 8} ${floor + 8}L${width * (i / 4 - 0.5)} ${height}`, neon[i % neon.length]!, 4, { opacity: 0.45 }),
    ) +
    path(box(0, floor - 8, width, 16), { fill: lin(['#ffe9a0', '#d87a1c']) })
  );
}
/** The glass shelf under a capsule, or under a row of them. */
export const plate = (width: number): Svg =>
  solid([{ d: box(0, 10, width, 22, 11), c: ['#ffffff', '#a8d8ff', '#4c6ac8'], soft: 4 }], { line: 6 }) +
  path(box(14, 14, width - 28, 5, 3), { fill: '#ffffff', opacity: 0.8 });
