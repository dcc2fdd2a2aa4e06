import { darker, INK, lighter } from '../../../assets/draw/colours.ts';
import { glint, halo } from '../../../assets/draw/light.ts';
import { box, oval, star } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { each, lin, line, path, rad, type Svg } from '../../../assets/draw/svg.ts';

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
/** A toy shop at closing time: shelves of capsules behind glass, and a floor that shines. */
export function shop(width: number, height: number): Svg {
  const floor = height * 0.8;
  const shelf = (row: number) => {
    const y = height * 0.16 + row * 150;
    const count = Math.ceil(width / 92);
    return (
      each(count, (i) => {
        const [x, colour] = [i * 92 + (row % 2) * 46, colours[(i * 3 + row) % colours.length]!];
        return (
          path(oval(x, y - 34, 34), { fill: lin([lighter(colour, 0.6), colour]), opacity: 0.42 }) +
          path(`M${x - 34} ${y - 34}A34 34 0 0 1 ${x + 34} ${y - 34}z`, { fill: '#e8f6ff', opacity: 0.3 })
        );
      }) +
      path(box(0, y, width, 14), { fill: lin(['#c07aff', '#4c1c9c']) }) +
      path(box(0, y + 14, width, 5), { fill: neon[row % neon.length], opacity: 0.9 })
    );
  };
  return (
    path(box(0, 0, width, height), { fill: lin(['#24105c', '#4c1c94', '#8c2c9c']) }) +
    each(Math.ceil((floor - height * 0.16) / 150) + 1, shelf) +
    path(box(0, floor, width, height - floor), { fill: lin(['#341470', '#12062c']) }) +
    path(box(0, floor - 8, width, 16), { fill: lin(['#ffe9a0', '#d87a1c']) }) +
    each(9, (i) => line(`M${(width * i) / 8} ${floor + 8}L${width * (i / 4 - 0.5)} ${height}`, neon[i % neon.length]!, 4, { opacity: 0.35 })) +
    halo(width / 2, height * 0.45, Math.min(width, height) * 0.75, '#ff8ae0', 0.55) +
    path(box(0, 0, width, height), { fill: rad([['#12042c', 0, 0], ['#12042c', 0.6, 0.1], ['#12042c', 1, 0.7]], [0.5, 0.45, 0.75]) }) // prettier-ignore
  );
}
/** Glass shelf under two capsules, or under one. */
export const plate = (width: number): Svg =>
  solid([{ d: box(0, 10, width, 22, 11), c: ['#ffffff', '#a8d8ff', '#4c6ac8'], soft: 4 }], { line: 6 }) + path(box(14, 14, width - 28, 5, 3), { fill: '#ffffff', opacity: 0.8 }); // prettier-ignore
