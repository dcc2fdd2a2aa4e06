import { background, type SceneryName } from '../../../../assets/draw/background.ts';
import { COLOURS, INK } from '../../../../assets/draw/colours.ts';
import { halo } from '../../../../assets/draw/light.ts';
import { noto } from '../../../../assets/draw/noto.ts';
import { random } from '../../../../assets/draw/random.ts';
import { box, oval, poly, star } from '../../../../assets/draw/shapes.ts';
import { solid } from '../../../../assets/draw/solid.ts';
import { at, each, lin, line, path, type Svg, turn, within } from '../../../../assets/draw/svg.ts';
import { chest, METAL } from '../../../../assets/draw/treasure.ts';
import type { LightName } from '../../../../assets/faces/lights.ts';
import { themeOf } from '../../../../assets/faces/theme.ts';

const wood = ['#f0a860', '#b8642c', '#6c2c14'];
const cloth = ['#ffffff', '#fff2d8', '#e8c8a0'];

/** A sail that the wind fills, from its upper left corner. */
const sail = (x: number, y: number, width: number, height: number) =>
  `M${x} ${y}Q${x + width / 2} ${y + 12} ${x + width} ${y}Q${x + width + 22} ${y + height / 2} ${x + width + 6} ${y + height}Q${x + width / 2} ${y + height - 14} ${x - 6} ${y + height}Q${x + 14} ${y + height / 2} ${x} ${y}z`;

/** A small ship under full sail, on a field of 256. */
export function ship(): Svg {
  const [main, top] = [sail(66, 66, 112, 84), sail(84, 20, 76, 44)];
  const stripes = (d: string, x: number, y: number, width: number, height: number) =>
    within(
      d,
      each(4, (i) => path(box(x + (i * width) / 4, y - 6, width / 8, height + 20), { fill: '#f2344a', opacity: 0.85 })),
    );
  return (
    solid([
      { d: box(116, 4, 12, 170, 4), c: wood, dir: [0, 0, 1, 0] },
      { d: 'M128 8Q150 -4 172 10Q152 18 172 30Q150 28 128 34z', c: COLOURS.red.slice(0, 3), soft: 2 },
      { d: top, c: cloth, seam: 5, soft: 3 },
      { d: main, c: cloth, seam: 6, soft: 4 },
      { d: 'M22 158Q44 172 66 168H190Q214 166 238 146Q236 196 206 218H58Q28 200 22 158z', c: wood, soft: 6, seam: 7 },
      { d: 'M18 152Q44 168 68 164H190Q216 162 242 140L238 158Q214 176 190 178H66Q40 180 22 166z', c: METAL, soft: 3, seam: 4 },
    ]) +
    stripes(main, 62, 66, 124, 84) +
    stripes(top, 82, 20, 84, 44) +
    path(star(122, 108, 5, 24, 11), { fill: lin(METAL), stroke: INK, 'stroke-width': 5, 'stroke-linejoin': 'round' }) +
    each(4, (i) => path(oval(82 + i * 32, 194, 8), { fill: '#ffe27a', stroke: INK, 'stroke-width': 4 })) +
    line('M6 224Q28 208 50 222T94 222T138 222T182 222T226 222T250 214', '#c8f8ff', 9, { opacity: 0.95 }) +
    line('M24 240Q46 226 68 238T112 238T156 238T200 238T232 236', '#5cc8f0', 8, { opacity: 0.9 })
  );
}

/** Where the path leads: each island has a world and an hour of its own. */
const worlds: readonly (readonly [SceneryName, LightName])[] = [
  ['beach', 'azure morning'],
  ['jungle', 'emerald morning'],
  ['volcano', 'orange sunset'],
  ['ruins', 'violet dusk'],
];
export const islandWorld = (island: number, width: number, height: number): Svg => {
  const [scenery, light] = worlds[island]!;
  return background(themeOf({ machine: 2 * island + 2, scenery, light, frame: 'bulbs' }), width, height);
};
export const islandCount = worlds.length;

const chestTones = {
  easy: ['#d9823a', '#a44d18', '#5e230b'],
  medium: ['#8fd4ff', '#2f86e0', '#12388c'],
  hard: ['#ff9cc0', '#d02468', '#640c44'],
};
export type ChestName = keyof typeof chestTones;
export const chestNames = Object.keys(chestTones) as ChestName[];
export const difficultyChest = (name: ChestName, isOpen = false): Svg => chest(isOpen, chestTones[name]);

/** Planks with a thing of the sea, behind a mission. */
export function missionPlank(width: number, height: number, tones: readonly string[], thing: string): Svg {
  const all = box(2, 2, width - 4, height - 4, 16);
  return (
    path(all, { fill: lin(tones), stroke: INK, 'stroke-width': 4 }) +
    within(
      all,
      each(3, (i) => line(`M0 ${((i + 1) * height) / 4}H${width}`, '#2b0a3d', 2, { opacity: 0.22 })),
      halo(54, height / 2, 80, '#fff2b0', 0.5),
      at(8, 2, 0.35, noto(thing)),
      path(box(2, 2, width - 4, 10, 6), { fill: '#ffffff', opacity: 0.25 }),
    )
  );
}

/** The sea as on an old chart: paper, wind lines and a dotted course. */
export function seaChart(width: number, height: number): Svg {
  const chance = random(11);
  const rose = (x: number, y: number, r: number) =>
    each(8, (i) =>
      turn(
        i * 45,
        x,
        y,
        path(
          poly([
            [x, y - r],
            [x + r * 0.12, y - r * 0.2],
            [x - r * 0.12, y - r * 0.2],
          ]),
          { fill: '#7a3c14', opacity: i % 2 ? 0.18 : 0.34 },
        ),
      ),
    );
  return (
    path(box(0, 0, width, height), { fill: lin(['#ffe8b0', '#f0bc70', '#c87c34']) }) +
    each(16, (i) =>
      turn(i * 22.5, width * 0.3, height * 0.4, line(`M${width * 0.3} ${height * 0.4}h${width}`, '#7a3c14', 1.5, { opacity: 0.16 })),
    ) +
    rose(width * 0.3, height * 0.4, 90) +
    each(40, () => {
      const [x, y] = [chance() * width, chance() * height];
      return line(`M${x} ${y}q7 -8 14 0t14 0`, '#7a3c14', 2.5, { opacity: 0.22 });
    })
  );
}

/** Over the prizes of a machine, 620 × 104. */
export const winHeader = (): Svg =>
  halo(310, 52, 150, '#ffe9a0', 0.7, 60) +
  line('M40 74Q70 52 100 72T160 72T220 72', '#5cd8f0', 10) +
  line('M400 72Q430 52 460 72T520 72T580 72', '#5cd8f0', 10) +
  at(258, -2, 0.42, ship()) +
  at(118, 16, 0.26, noto('spiral-shell')) +
  at(430, 16, 0.26, noto('anchor'));
