import { COLOURS, INK } from '../../../../assets/draw/colours.ts';
import { label } from '../../../../assets/draw/letters.ts';
import { glint, halo } from '../../../../assets/draw/light.ts';
import { noto } from '../../../../assets/draw/noto.ts';
import { random } from '../../../../assets/draw/random.ts';
import { box, oval, type Point, poly } from '../../../../assets/draw/shapes.ts';
import { solid } from '../../../../assets/draw/solid.ts';
import { at, group, lin, line, path, round2 as n, type Svg } from '../../../../assets/draw/svg.ts';
import { coin, METAL } from '../../../../assets/draw/treasure.ts';
import { things } from '../../../../assets/draw/ui/things.ts';
import { bends, land, meadow, type MilestoneArt, step } from './theme.ts';

const period = bends * step;

const tree = (x: number, y: number, scale: number, tones: readonly string[]): Svg =>
  at(
    x,
    y,
    scale,
    path(oval(0, 2, 30, 9), { fill: '#0a4a2c', opacity: 0.35 }),
    solid(
      [
        { d: box(-6, -26, 12, 30, 4), c: ['#b87c40', '#6c3c18'] },
        { d: `${oval(0, -54, 30, 32)}${oval(-20, -36, 18)}${oval(20, -36, 18)}`, c: tones, soft: 5 },
      ],
      { line: 7, drop: false },
    ),
  );
const greens = [
  ['#b8f070', '#4cb83a', '#1c7a34'],
  ['#d8f078', '#8cc83a', '#3c8a2c'],
  ['#ffd0e8', '#ff8ac0', '#c04888'],
] as const;
const thing = (name: string, x: number, y: number, size: number): Svg => at(x - size / 2, y - size * 0.9, size / 256, noto(name));

/** Along the road, across it, and how large. */
const props = [
  ['house-with-garden', 0.27, 0.24, 100],
  ['castle', 0.8, 0.84, 104],
  ['cow', 0.46, 0.9, 54],
  ['ewe', 0.24, 0.94, 46],
] as const;

/**
 * One round of the bends, for a road that leads to the right or down. What stands beside it keeps away from the ends,
 * so that the rounds join.
 */
function country(isUpright: boolean, slice: number): Svg {
  const { width, swing } = isUpright ? land.upright : land.lying;
  const chance = random(31);
  const place = (along: number, across: number): Point => (isUpright ? [across, along] : [along, across]);
  const middle = (along: number) => width / 2 + swing * Math.sin((2 * Math.PI * along) / period);
  const road = `M${Array.from({ length: 71 }, (_, i) =>
    place((i - 10) * (period / 50), middle((i - 10) * (period / 50)))
      .map(n)
      .join(' '),
  ).join('L')}`;
  const top = isUpright ? 24 : 84; // no crown is cut off
  const scattered = (count: number, apart: number) =>
    Array.from({ length: count }, () => [46 + chance() * (period - 92), top + chance() * (width - 16 - top)] as const)
      .filter(([along, across]) => Math.abs(across - middle(along)) > apart)
      .map(([along, across]) => place(along, across));
  const tuft = ([x, y]: Point) =>
    line(`M${n(x)} ${n(y)}l-4 -9M${n(x)} ${n(y)}l1 -11M${n(x)} ${n(y)}l6 -8`, '#2c8a34', 2.5, { opacity: 0.5 });
  const trees = scattered(26, 104)
    .sort(([, a], [, b]) => a - b)
    .map((at, i) => ({ at, draw: () => tree(...at, 0.64 + 0.08 * (i % 4), greens[i % greens.length]!) }));
  const things = props.map(([name, along, across, size]) => {
    const at = place(along * period, across * width);
    return { at, draw: () => thing(name, ...at, size) };
  });
  // The renderer can't draw what lies far outside its picture.
  const isNear = ({ at }: { readonly at: Point }) => Math.abs(at[isUpright ? 1 : 0] - (slice + 0.5) * step) < step;
  const [right, down] = place(period, width);
  return [
    path(box(-4, -4, right + 8, down + 8), {
      fill: isUpright ? lin([meadow.side, '#a0e45c', meadow.side], [0, 0, 1, 0]) : lin([meadow.far, '#6cc844', meadow.near]),
    }),
    ...scattered(120, 60).map(tuft),
    line(road, INK, 70, { opacity: 0.35 }),
    line(road, '#8a5a2c', 62),
    line(road, '#f0cc8a', 52),
    line(road, '#ffe8b8', 5, { 'stroke-dasharray': '16 18', opacity: 0.9 }),
    ...[...trees, ...things].filter(isNear).map(({ draw }) => draw()),
  ].join('');
}

/** The land between two levels, and one unit more on each side so that no seam shows. */
export const countrySlice = (i: number, isUpright: boolean): Svg =>
  group({ transform: isUpright ? `translate(0 ${1 - i * step})` : `translate(${1 - i * step} 0)` }, country(isUpright, i));

const own = (name: string) => () => at(0, 0, 2, things[name]!());
/** What milestones bring, each on a field of 256. */
export const figures: Readonly<Record<MilestoneArt, () => Svg>> = {
  openMachines: () => noto('slot-machine'),
  didorovo: () => noto('crystal-ball'),
  coins: () => coin(92, 150, 74) + coin(164, 112, 82),
  openPiggy: own('pig'),
  freePiggy: () => own('pig')() + at(4, 136, 0.44, noto('wrapped-gift')),
  openAlbum: own('cards'),
  gameCraze: () => noto('joystick'),
  doubleXp: () => at(0, -6, 1, noto('glowing-star')) + label('×2', 128, 168, 92),
  openClans: own('shield'),
  gems: own('gem'),
  clubPoints: () => noto('crown'),
  surpriseGift: own('gift'),
  finishMap: own('trophy'),
};

/** A folded map with a flag on it, on a field of 256. */
export const mapLogo = (): Svg =>
  solid([
    {
      d: poly([
        [20, 74],
        [88, 46],
        [88, 210],
        [20, 238],
      ]),
      c: ['#d8f078', '#7cc83a', '#2c8a34'],
      soft: 4,
    },
    {
      d: poly([
        [88, 46],
        [168, 74],
        [168, 238],
        [88, 210],
      ]),
      c: ['#fff6d0', '#ffdc8a', '#d09a3c'],
      soft: 4,
      seam: 5,
    },
    {
      d: poly([
        [168, 74],
        [236, 46],
        [236, 210],
        [168, 238],
      ]),
      c: ['#b8f0ff', '#4cb8e8', '#1c68b0'],
      soft: 4,
      seam: 5,
    },
  ]) +
  line('M40 196Q76 150 110 168T206 110', '#f0483c', 11, { 'stroke-dasharray': '18 16' }) +
  solid([
    { d: box(164, 20, 10, 104, 4), c: METAL, soft: 2 },
    { d: 'M174 22Q206 8 238 28Q218 44 238 62Q206 48 174 66z', c: COLOURS.red.slice(0, 3), soft: 3 },
  ]) +
  glint(70, 84, 18);

/** The way out of the city: two towers and an arch, 260 × 260. */
export const cityGate = (): Svg => {
  const stone = ['#fff2e0', '#d8b8c8', '#8a6a9c'];
  const roof = ['#ff9c8c', '#f2344a', '#8c0834'];
  const tower = (x: number) => [
    { d: box(x, 90, 62, 160, 6), c: stone, dir: [0, 0, 1, 0] as const, soft: 4 },
    {
      d: poly([
        [x - 10, 94],
        [x + 31, 26],
        [x + 72, 94],
      ]),
      c: roof,
      soft: 4,
      seam: 5,
    },
  ];
  return (
    halo(130, 170, 110, '#fff6c0', 0.8) +
    solid([{ d: 'M70 250V150Q130 84 190 150V250H168V176Q130 128 92 176V250z', c: stone, soft: 4 }, ...tower(14), ...tower(184)]) +
    [45, 215].map((x) => path(box(x - 8, 120, 16, 28, 8), { fill: '#ffe27a', stroke: INK, 'stroke-width': 4 })).join('') +
    glint(216, 60, 16)
  );
};
