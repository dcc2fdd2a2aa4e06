import { COLOURS, darker, FRAME, INK, type Tones, tones } from '../../../../../assets/draw/colours.ts';
import { GOLD } from '../../../../../assets/draw/letters.ts';
import { bevel, shadow } from '../../../../../assets/draw/light.ts';
import { box, oval, ring } from '../../../../../assets/draw/shapes.ts';
import { solid } from '../../../../../assets/draw/solid.ts';
import { at, each, ink, lin, line, path, rad, round2, type Svg, turn, within } from '../../../../../assets/draw/svg.ts';
import { metalEdge } from '../../../../../assets/draw/ui/surfaces.ts';
import { landscape } from '../../../../../assets/faces/landscape.ts';
import { art, drawing } from '../../../../../assets/package.ts';
import { crown, disc } from '../progressive/royal.art.ts';

const ivory: Tones = ['#fffdf0', '#f8e4b8', '#b88a4c'];
const gold: Tones = ['#fff0a0', '#ffbe1c', '#b85a04'];
const onyx: Tones = ['#6a6478', '#2c2638', '#0c0814'];

const circles: readonly (readonly [from: number, to: number, count: number, colours: readonly string[]])[] = [
  [292, 220, 8, ['#2a6cf0', '#163a9c']],
  [216, 146, 6, ['#18a8b4', '#0b5a78']],
  [142, 76, 4, ['#f0609c', '#a01858']],
];

/** One place of a circle, the middle of the first at the top. */
function segment(i: number, count: number, outer: number, inner: number): string {
  const point = (radius: number, share: number) => {
    const angle = ((i + share) / count) * 2 * Math.PI - Math.PI / 2;
    return `${round2(300 + radius * Math.cos(angle))} ${round2(300 + radius * Math.sin(angle))}`;
  };
  return `M${point(outer, -0.5)}A${outer} ${outer} 0 0 1 ${point(outer, 0.5)}L${point(inner, 0.5)}A${inner} ${inner} 0 0 0 ${point(inner, -0.5)}z`;
}

/** Circles within each other, with a crown's seat at the heart. */
const rings = (): Svg =>
  path(oval(300, 300, 296), { fill: lin(['#1a0e4a', '#0a0526']) }) +
  circles
    .map(
      ([outer, inner, count, colours]) =>
        each(count, (i) => path(segment(i, count, outer, inner), { fill: colours[i % 2]!, stroke: '#e8a82c', 'stroke-width': 4 })) +
        line(oval(300, 300, outer), lin(FRAME), 5) +
        line(oval(300, 300, inner), lin(FRAME), 5),
    )
    .join('') +
  path(oval(300, 300, 292), {
    fill: rad([
      ['#fff', 0, 0.2],
      ['#fff', 0.5, 0],
      ['#000', 1, 0.35],
    ]),
  }) +
  path(oval(300, 300, 74), { fill: rad(['#fff6b8', '#ffb91f', '#a85406'], [0.4, 0.3, 0.8]), filter: bevel(5) }) +
  metalEdge(oval(300, 300, 292), 15);

/** Points outwards from the heart of the wheel. */
const cursor = (): Svg => solid([{ d: 'M40 0L70 52H52V84H28V52H10z', c: ['#fffbd0', '#ffc21f', '#b85a04'], soft: 4 }], { line: 9 });
const pointer = (): Svg =>
  solid(
    [
      { d: 'M10 8Q45 -6 80 8L45 96z', c: tones('red'), soft: 5 },
      { d: oval(45, 26, 13), c: gold, round: true, seam: 5 },
    ],
    { line: 10 },
  );

/** From the wheel's axle, which is at their top, down to the fair's meadow: 560 × 520. */
const legs = (): Svg => {
  const leg = (x: number, foot: number) => `M${x} 0h44L${foot + 56} 486H${foot}z`;
  const stripes = (from: number, to: number) =>
    each(9, (i) => {
      const [x, y] = [from + ((to - from) * i) / 9, 54 * i];
      return path(box(x - 12, y, 84, 26), { fill: '#fffdf0' });
    });
  const both = [
    [leg(236, 10), 236, 10],
    [leg(280, 494), 280, 494],
  ] as const;
  return (
    solid([{ d: box(110, 292, 340, 28, 8), c: ['#8fe6ff', '#2794f5', '#0b3290'], soft: 4 }], { line: 9 }) +
    both
      .map(
        ([d, from, to]) => ink(d, 9, { filter: shadow(4, 5, 0.5) }) + path(d, { fill: lin(tones('red')) }) + within(d, stripes(from, to)),
      )
      .join('') +
    solid(
      [0, 484].map((x) => ({ d: box(x, 480, 76, 30, 10), c: gold, soft: 4 })),
      { line: 9 },
    )
  );
};

/** A frame of light bulbs, as round a fairground stall. */
const bulbRim = (): Svg =>
  metalEdge(oval(300, 300, 288), 28) +
  ring(300, 300, 24, 288)
    .map(([x, y], i) => path(oval(x, y, 7.5), { fill: i % 2 ? '#fffdf0' : '#ff9c8c', stroke: INK, 'stroke-width': 2 }))
    .join('');

const chip = (face: Tones): Svg =>
  ink(oval(80, 80, 74), 8, { filter: shadow(5, 6, 0.6) }) +
  path(oval(80, 80, 74), { fill: lin(face) }) +
  each(8, (i) => turn(i * 45, 80, 80, path(box(70, 6, 20, 22, 3), { fill: '#fffdf0' }))) +
  path(oval(80, 80, 52), { fill: lin(GOLD), filter: bevel(4) }) +
  at(36, 42, 0.35, crown());

export default art('JackpotAndWheel', {
  pictures: {
    ...landscape('fair', { machine: 12, scenery: 'fair', light: 'grape twilight' }),
    'disc-fair': drawing(600, 600, () => disc(10, [tones('green'), ivory]), { maxScale: 1.5 }),
    'disc-premium': drawing(600, 600, () => disc(10, [tones('purple'), gold]), { maxScale: 1.5 }),
    'disc-casino': drawing(600, 600, () => disc(22, [onyx, [COLOURS.red[0], darker(COLOURS.red[1], 0.1), COLOURS.red[2]]]), {
      maxScale: 1.5,
    }),
    rings: drawing(600, 600, rings, { maxScale: 1.5 }),
    legs: drawing(560, 520, legs, { over: 12, maxScale: 1 }),
    'bulb-rim': drawing(600, 600, bulbRim, { over: 24, maxScale: 1.5 }),
    cursor: drawing(80, 88, cursor),
    pointer: drawing(90, 104, pointer),
    'chip-green': drawing(160, 160, () => chip(tones('green'))),
    'chip-black': drawing(160, 160, () => chip(onyx)),
  },
});
