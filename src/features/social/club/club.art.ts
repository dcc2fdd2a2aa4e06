import { COLOURS, type Tones } from '../../../../assets/draw/colours.ts';
import { glint } from '../../../../assets/draw/light.ts';
import { box, oval, star } from '../../../../assets/draw/shapes.ts';
import { type Piece, solid } from '../../../../assets/draw/solid.ts';
import { at, each, lin, line, path, type Stop, type Svg } from '../../../../assets/draw/svg.ts';
import { METAL } from '../../../../assets/draw/treasure.ts';

const silver: readonly Stop[] = ['#ffffff', '#b8c8de', ['#6f84a6', 0.6], '#3c4c6c'];
const wood: readonly Stop[] = ['#e89a54', '#a8501c', '#5e230b'];

/** Of those outside and of the three classes: rim, face, spokes. */
const looks: readonly { rim: readonly Stop[]; face: readonly Stop[]; spokes: readonly Stop[]; crown?: true }[] = [
  { rim: ['#c8b4a0', '#8c6a50', '#4a2c1c'], face: ['#8aa0b8', '#50627c', '#283448'], spokes: ['#b88a60', '#7a4c2a', '#44240e'] },
  { rim: silver, face: ['#8fe6ff', '#2794f5', '#0b3290'], spokes: wood },
  { rim: METAL, face: ['#8affc0', '#12b47c', '#045048'], spokes: wood },
  { rim: METAL, face: ['#ff9cc0', '#e01c5c', '#6a0438'], spokes: METAL, crown: true },
];

const crown = (y: number): Piece[] => [
  { d: `M84 ${y + 46}L74 ${y}L102 ${y + 22}L128 ${y - 12}L154 ${y + 22}L182 ${y}L172 ${y + 46}z`, c: METAL, soft: 3 },
  ...[74, 128, 182].map((x) => ({
    d: oval(x, x === 128 ? y - 14 : y - 2, 8),
    c: COLOURS.red.slice(0, 3),
    round: true as const,
    soft: 2,
    seam: 3,
  })),
];

/** The wheel of a ship with the club's star, on a field of 256. */
export function crest(level: number): Svg {
  const { rim, face, spokes, crown: hasCrown } = looks[level]!;
  const [cy, star5] = [hasCrown ? 142 : 128, hasCrown ? 40 : 44];
  const size = hasCrown ? 0.92 : 1;
  const handles = Array.from({ length: 8 }, (_, i): Piece => ({
    d: box(120, cy - 116 * size, 16, 60, 7) + oval(128, cy - 110 * size, 12, 14),
    c: spokes,
    soft: 3,
    transform: `rotate(${i * 45} 128 ${cy})`,
  }));
  return (
    solid(
      [
        ...handles,
        { d: oval(128, cy, 86 * size), c: rim, seam: 6, soft: 6 },
        { d: oval(128, cy, 62 * size), c: face, round: [0.4, 0.3, 0.8], seam: 5, high: 0.3 },
        { d: star(128, cy + 2, 5, star5, star5 * 0.46), c: ['#ffffff', '#fff0b0', '#ffc83a'], seam: 5, soft: 3 },
        ...(hasCrown ? crown(22) : []),
      ],
      { line: 11 },
    ) +
    each(8, (i) =>
      path(oval(128 + 74 * size * Math.cos((i + 0.5) * 0.7854), cy + 74 * size * Math.sin((i + 0.5) * 0.7854), 5), {
        fill: lin(['#fff8d0', '#a85406']),
      }),
    ) +
    glint(178, cy - 52, 20)
  );
}

/** The club's wall: fans of thin gold lines, one over the other. */
export function fans(width: number, height: number): Svg {
  const r = 86;
  const rows = Math.ceil(height / (r / 2)) + 2;
  return each(rows, (row) =>
    each(Math.ceil(width / (2 * r)) + 2, (i) => {
      const [x, y] = [(i - (row % 2 ? 0.5 : 0)) * 2 * r, row * (r / 2)];
      const tone = ['#0e8c7c', '#0a6a70', '#08506a'][Math.min(2, Math.floor((row / rows) * 3))]!;
      return (
        path(oval(x, y, r), { fill: lin([tone, '#06384e']), stroke: '#e8c060', 'stroke-width': 2.5, opacity: 0.85 }) +
        each(3, (ring) => path(oval(x, y, r - 16 - ring * 17), { fill: 'none', stroke: '#ffe9a0', 'stroke-width': 1.4, opacity: 0.4 }))
      );
    }),
  );
}

/** A chest bound in the club's colours: what waits at the end of the bar. */
export const bagOf = (tones: Tones): Svg =>
  solid([
    { d: 'M92 74C70 60 84 40 100 46L128 34L156 46C172 40 186 60 164 74z', c: tones, soft: 3 },
    { d: 'M92 78C40 120 22 222 78 230H178C234 222 216 120 164 78z', c: tones, soft: 7 },
    { d: box(84, 68, 88, 18, 9), c: METAL, soft: 3, seam: 5 },
    { d: oval(128, 158, 42), c: METAL, soft: 4, seam: 6 },
    { d: star(128, 159, 5, 25, 11), c: ['#fff8d8', '#ffe070'], soft: 2, seam: 4 },
  ]) + glint(190, 96, 18);

export const bagTones: readonly Tones[] = [
  ['#8fe6ff', '#2794f5', '#0b3290'],
  ['#8affc0', '#12b47c', '#045048'],
  ['#ff9cc0', '#e01c5c', '#6a0438'],
];

export const twoBags = (behind: number, before: number): Svg =>
  at(-6, -4, 0.72, bagOf(bagTones[behind]!)) + at(78, 62, 0.74, bagOf(bagTones[before]!));

/** A flag on a buoy. */
export const buoy = (isReached: boolean): Svg =>
  solid(
    [
      { d: box(122, 22, 12, 110, 5), c: wood, soft: 2 },
      { d: 'M134 26L214 56L134 88z', c: isReached ? COLOURS.green.slice(0, 3) : COLOURS.red.slice(0, 3), soft: 4, seam: 4 },
      { d: 'M88 126H168L196 214Q128 246 60 214z', c: isReached ? COLOURS.green.slice(0, 3) : COLOURS.red.slice(0, 3), soft: 6, seam: 5 },
      { d: 'M78 158H178L188 188H68z', c: ['#ffffff', '#d8e4f4'], soft: 2 },
    ],
    { line: 13 },
  ) + line('M40 232Q70 218 100 232T160 232T216 232', '#8fe6ff', 8, { 'stroke-linecap': 'round' });
