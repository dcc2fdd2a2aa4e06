import { INK } from '../../../../assets/draw/colours.ts';
import { glint, halo } from '../../../../assets/draw/light.ts';
import { flatNoto, noto } from '../../../../assets/draw/noto.ts';
import { random } from '../../../../assets/draw/random.ts';
import { box, oval, poly } from '../../../../assets/draw/shapes.ts';
import { solid } from '../../../../assets/draw/solid.ts';
import { at, each, group, lin, line, path, rad, type Svg, turn, within } from '../../../../assets/draw/svg.ts';

const greens = ['#d2f58a', '#5cc046', '#1c7a3c'];

/** A lily pad from above, on a field of 256. */
export const pad = (): Svg => {
  const leaf = 'M128 128L246 92A124 124 0 1 0 250 150z';
  return (
    solid([{ d: leaf, c: greens, round: [0.36, 0.3, 0.8], soft: 6 }], { line: 10 }) +
    within(
      leaf,
      each(8, (i) => turn(i * 40 + 24, 128, 128, line('M128 128L236 128', '#145c34', 5, { opacity: 0.4 }))),
    )
  );
};
export const blossom = (): Svg => pad() + at(70, 46, 0.5, noto('lotus'));

/** Rings run out from where a stone has sunk. */
export const ripple = (): Svg =>
  path(oval(128, 128, 112, 106), {
    fill: rad([
      ['#0a4a78', 0, 0.55],
      ['#0a4a78', 0.8, 0.35],
      ['#0a4a78', 1, 0],
    ]),
  }) + each(3, (i) => line(oval(128, 128, 100 - i * 34, 94 - i * 32), '#c8fff4', 7 - i, { opacity: 0.4 + i * 0.18 }));

const papers = {
  2: ['#fff4f0', '#ff8a7a', '#c8344a'],
  3: ['#fffbe0', '#ffcc3e', '#d87a10'],
  4: ['#f0f4ff', '#7ab0ff', '#2a58c8'],
} as const;
export type Length = keyof typeof papers;

/** A folded boat from above, its bow to the right, `length` fields of 100 long. */
export const boat = (length: Length): Svg => {
  const [width, [light, full, dark]] = [length * 100, papers[length]];
  const hull = poly([
    [6, 50],
    [52, 10],
    [width - 60, 10],
    [width - 6, 50],
    [width - 60, 90],
    [52, 90],
  ]);
  const [middle, sail] = [width / 2 - 6, 26 + length * 5];
  return (
    solid([{ d: hull, c: [light, full, dark], soft: 4 }], { line: 9 }) +
    within(
      hull,
      path(
        poly([
          [6, 50],
          [52, 10],
          [52, 90],
        ]),
        { fill: '#ffffff', opacity: 0.4 },
      ),
      path(
        poly([
          [width - 6, 50],
          [width - 60, 10],
          [width - 60, 90],
        ]),
        { fill: dark, opacity: 0.45 },
      ),
      line(`M0 50H${width}`, dark, 4, { opacity: 0.7 }),
    ) +
    solid(
      [
        {
          d: poly([
            [middle - sail, 50],
            [middle, 18],
            [middle + sail, 50],
          ]),
          c: ['#ffffff', light, full],
          soft: 3,
        },
        {
          d: poly([
            [middle - sail, 50],
            [middle, 82],
            [middle + sail, 50],
          ]),
          c: [full, full, dark],
          soft: 3,
        },
      ],
      { line: 6, drop: false },
    )
  );
};

/** A piece of a boat that a stone has hit: wet paper, seen through the leaves. */
export const scrap = (): Svg =>
  halo(128, 128, 126, '#fff2a8', 0.9) +
  solid([
    { d: poly([[40, 132], [112, 52], [220, 96], [196, 196], [88, 208]]), c: ['#ffffff', '#ffe4d8', '#f09a8a'], soft: 5 }, // prettier-ignore
    {
      d: poly([
        [112, 52],
        [220, 96],
        [128, 132],
      ]),
      c: ['#ffffff', '#ffd0c0', '#e87a6a'],
      soft: 4,
      seam: 5,
    },
  ]) +
  line('M96 150L150 184M148 144L104 190', '#d8203c', 15) +
  glint(200, 70, 20);

export const stone = (): Svg =>
  solid([
    {
      d: 'M40 150Q26 92 84 62Q150 32 202 78Q240 122 214 170Q176 222 104 210Q54 200 40 150z',
      c: ['#eef4ff', '#98a8c8', '#4a5480'],
      round: true,
      soft: 7,
    },
  ]) + path(oval(104, 96, 34, 15), { fill: '#ffffff', opacity: 0.7 });

/** The admiral: a frog under a paper hat, on a leaf of its own. */
export const frog = (): Svg =>
  at(0, 148, 1, group3()) +
  at(26, 44, 0.8, noto('frog')) +
  solid(
    [
      {
        d: poly([
          [58, 76],
          [128, 4],
          [198, 76],
        ]),
        c: ['#ffffff', '#f4f0ff', '#b4a8d8'],
        soft: 4,
      },
      { d: 'M44 74Q128 50 212 74L204 98Q128 76 52 98z', c: ['#ffffff', '#e8e0ff', '#9c8cc8'], soft: 4, seam: 5 },
    ],
    { line: 9 },
  ) +
  path(oval(128, 52, 11), { fill: '#ff3a58', stroke: INK, 'stroke-width': 4 });
const group3 = (): Svg =>
  solid([{ d: oval(128, 62, 124, 40), c: greens, soft: 6 }], { line: 10 }) + line('M20 62H236', '#145c34', 4, { opacity: 0.35 });

/** Butterflies that carry stones. */
export const squadron = (): Svg =>
  at(76, 0, 0.52, noto('butterfly')) + at(0, 84, 0.48, noto('monarch-butterfly')) + at(128, 104, 0.48, noto('butterfly', 60));

/** Evening water from above, with reeds and leaves along its shore. */
export const water = (width: number, height: number): Svg => {
  const chance = random(11);
  const [across, down] = [width / 1600, height / 1600];
  const shine = () => {
    const [x, y, r] = [chance() * width, chance() * height, 40 + chance() * 90];
    return line(`M${x - r} ${y}Q${x} ${y - r * 0.28} ${x + r} ${y}`, '#d8fff0', 3 + chance() * 4, { opacity: 0.1 + chance() * 0.16 });
  };
  const leaf = (x: number, y: number, size: number) =>
    turn(chance() * 360, x, y, at(x - size / 2, y - size / 2, size / 256, chance() > 0.74 ? blossom() : pad()));
  const edge = (count: number, place: (part: number) => readonly [number, number]) =>
    each(count, (i) => leaf(...place((i + chance() * 0.7) / count), 74 + chance() * 84));
  return (
    path(box(0, 0, width, height), { fill: lin(['#58d8c0', '#1a9cb0', '#155a98', '#24307c']) }) +
    halo(width * 0.22, height * 0.06, Math.max(width, height) * 0.5, '#ffe8a0', 0.55) +
    each(Math.round(90 * Math.max(across, down)), shine) +
    // Pale, so that nobody takes them for leaves of the board.
    group(
      { opacity: '0.4' },
      edge(Math.round(width / 110), (part) => [part * width, 10 - chance() * 30]),
      edge(Math.round(width / 90), (part) => [part * width, height - 14 + chance() * 40]),
      edge(Math.round(height / 110), (part) => [-4 - chance() * 20, part * height]),
      edge(Math.round(height / 110), (part) => [width + 4 + chance() * 20, part * height]),
    )
  );
};

/** What greets a player with a new season. */
export const welcome = (): Svg =>
  water(560, 300) +
  at(60, 150, 0.9, boat(3)) +
  at(330, 60, 0.8, boat(2)) +
  at(338, 128, 0.66, frog()) +
  at(40, 28, 0.44, flatNoto('lotus', 200));
