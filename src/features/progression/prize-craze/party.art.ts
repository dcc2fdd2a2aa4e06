/*
 * Draws the party shapes as SVG text: the star, what spills from it, the flags, and the night
 * backgrounds. The larger pictures are built from the smaller ones, as the night sky lays lights
 * and then the flags over a gradient. One list of paper tones colours nearly everything, picked by
 * a running index, and what is added later in a string lies on top.
 */
import { COLOURS } from '../../../../assets/draw/colours.ts';
import { glint, halo } from '../../../../assets/draw/light.ts';
import { random } from '../../../../assets/draw/random.ts';
import { box, oval, poly, star } from '../../../../assets/draw/shapes.ts';
import { solid } from '../../../../assets/draw/solid.ts';
import { each, lin, line, path, rad, type Svg, turn, within } from '../../../../assets/draw/svg.ts';
import { coin, lying, METAL } from '../../../../assets/draw/treasure.ts';

const pink = ['#ffb0d8', '#ff3d8b', '#b8125c'];
const paper = [pink, COLOURS.gold, COLOURS.blue, COLOURS.green, COLOURS.purple, COLOURS.red].map((tones) => tones.slice(0, 3));
/**
 * The index wraps around the six papers, so 7 gives the same as 1. The `!` holds for whole numbers
 * from 0 up.
 */
const paperOf = (i: number) => paper[i % paper.length]!;

/** A paper star on a field of 256, its middle at 128, 116. */
export function pinata(): Svg {
  const ball = oval(128, 116, 60);
  // Five cones, 72 degrees apart, make the full circle around the middle of the ball.
  const cones = [0, 1, 2, 3, 4].map((i) => ({ c: paperOf(i), transform: `rotate(${i * 72} 128 116)` }));
  // Three tassels fan out at each tip. The rightmost transform applies first: a tassel swings
  // around the upright tip at 128, 22, then turns with its cone. The shift by 2 gives it another
  // paper than the cone's.
  const tassels = cones.flatMap(({ transform }, i) =>
    [-38, 0, 38].map((angle) => ({
      d: oval(128, 9, 4.5, 10),
      c: paperOf(i + 2),
      soft: 2,
      transform: `${transform} rotate(${angle} 128 22)`,
    })),
  );
  // Nine scallops of 16 span the 144 from 56 to 200. Row 0 is the lowest, and its scallops reach
  // 177, just past the ball's bottom at 176. Rows are 26 high but 21 apart, so each overlaps the
  // one below.
  const fringe = (row: number) => {
    const y = 168 - row * 21;
    return path(`M56 ${y - 26}H200V${y}${'a8 9 0 0 1-16 0'.repeat(9)}z`, {
      fill: lin(paperOf(row + 4)),
      stroke: '#2b0a3d',
      'stroke-width': 2,
    });
  };
  const shade = rad(
    [
      ['#fff', 0, 0.5],
      ['#fff', 0.4, 0],
      ['#2b0a3d', 0.7, 0],
      ['#2b0a3d', 1, 0.55],
    ],
    [0.38, 0.3, 0.75],
  );
  return (
    solid(
      [
        ...tassels,
        ...cones.map((cone) => ({ ...cone, d: 'M98 72L123 20Q128 12 133 20L158 72z', seam: 4, soft: 3 })),
        { d: ball, c: pink, seam: 8 },
      ],
      { line: 9 },
    ) +
    within(ball, each(6, fringe), path(ball, { fill: shade })) +
    solid([{ d: star(128, 118, 5, 36, 18), c: METAL, soft: 3 }], { line: 7 }) +
    glint(166, 78, 18)
  );
}

/** What falls out of it. */
export const spill = (): Svg =>
  turn(-24, 106, 214, lying(106, 214, 19)) + turn(28, 152, 222, lying(152, 222, 18)) + coin(130, 192, 17) + coin(126, 234, 14);

const confetti = (width: number, height: number, count: number, opacity: number): Svg => {
  // A fixed seed gives the same picture each time. Each piece draws x, y and its turn in this
  // order, so one more draw would move all that follow.
  const chance = random(7);
  return each(count, (i) => {
    const [x, y] = [chance() * width, chance() * height];
    return turn(chance() * 180, x, y, path(i % 3 ? box(x, y, 11, 5, 2) : oval(x, y, 3.5), { fill: paperOf(i)[1], opacity }));
  });
};

/** Strings of flags over confetti. */
export function bunting(width: number, height: number): Svg {
  // The string hangs in three arcs. On a width of 860 it is at 4 at the left edge, at 24 near 143,
  // and back at 4 near 287.
  const sag = (x: number) => 4 + 20 * Math.abs(Math.sin((x / width) * 3 * Math.PI));
  const flags = Math.round(width / 29);
  return (
    confetti(width, height, 90, 0.55) +
    each(flags, (i) => {
      // Flags are 25 wide and 29 apart; the piece of string drawn with each bridges the gap to the
      // next. A width of 860 gives 30 flags, the last running from 841 to 866, past the edge.
      const [left, right] = [i * 29, i * 29 + 25];
      const d = poly([
        [left, sag(left)],
        [right, sag(right)],
        [left + 12.5, sag(left + 12) + 24],
      ]);
      return (
        path(d, { fill: lin(paperOf(i)), opacity: 0.9 }) + line(`M${left} ${sag(left)}L${left + 29} ${sag(left + 29)}`, '#fff2c8', 1.5)
      );
    })
  );
}

/**
 * Steps of 173 and 97, wrapped at the edges, scatter the lights without chance: on 860 by 450 the
 * one with index 5 lies at 5, 35.
 */
export const nightSky = (width: number, height: number): Svg =>
  path(box(0, 0, width, height), { fill: lin(['#7a2cc8', '#34127c', '#140a48']) }) +
  each(7, (i) => halo((i * 173) % width, (i * 97) % height, 90, paperOf(i)[1]!, 0.35)) +
  bunting(width, height);

/**
 * The inset of 1.5 is half the stroke, so the outline isn't cut off at the edge.
 */
export const nightPanel = (size: number, tones: readonly string[]): Svg =>
  path(box(1.5, 1.5, size - 3, size - 3, 18), { fill: lin(tones), stroke: '#2b0a3d', 'stroke-width': 3 });
