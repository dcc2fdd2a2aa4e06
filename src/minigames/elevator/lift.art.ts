/** An old grand hotel in a castle: velvet, brass and warm lamps. */

import { background } from '../../../assets/draw/background.ts';
import { darker, INK, lighter, mix } from '../../../assets/draw/colours.ts';
import { glint, halo } from '../../../assets/draw/light.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { box, oval, ring, star } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { at, each, group, lin, line, path, rad, type Svg, within } from '../../../assets/draw/svg.ts';
import { themeOf } from '../../../assets/faces/theme.ts';

const brass = ['#fff3b0', '#f0b43c', '#8a4a0c'];

/** Wall, panelling and carpet, light to dark. */
interface Hall {
  readonly wall: readonly [string, string];
  readonly wood: readonly [string, string];
  readonly carpet: readonly [string, string];
  readonly lamp: string;
}
export const halls = {
  REGULAR: { wall: ['#b83a52', '#5c1238'], wood: ['#8c4a28', '#3c1418'], carpet: ['#1c8c8c', '#0a3a50'], lamp: '#ffd890' },
  GOLD: { wall: ['#f0a830', '#9c480c'], wood: ['#a8541c', '#4c1808'], carpet: ['#c82848', '#5c0828'], lamp: '#fff3b0' },
  SHINY: { wall: ['#7a5cf0', '#2c1478'], wood: ['#4c6ae0', '#141c6c'], carpet: ['#e04ab0', '#5c1078'], lamp: '#b8f4ff' },
} as const satisfies Record<string, Hall>;
export type HallName = keyof typeof halls;

/** The wall of a corridor, seen from the lift. */
export function corridor({ wall, wood, lamp }: Hall, width: number, height: number): Svg {
  const stripe = (i: number) =>
    path(box(i * 64, 0, 32, height), { fill: lighter(wall[0], 0.12), opacity: 0.4 }) +
    each(Math.ceil(height / 96), (j) => {
      const [x, y] = [i * 64 + 16, j * 96 + (i % 2) * 48 + 24];
      return path(`M${x} ${y - 20}Q${x + 16} ${y - 4} ${x} ${y + 20}Q${x - 16} ${y - 4} ${x} ${y - 20}z`, { fill: lamp, opacity: 0.22 });
    });
  return (
    path(box(0, 0, width, height), { fill: lin([wall[1], wall[0], mix(wall[0], wall[1], 0.5)]) }) +
    each(Math.ceil(width / 64), stripe) +
    path(box(0, 0, width, height * 0.05), { fill: lin([darker(wood[1], 0.3), wood[0]]) }) +
    path(box(0, height * 0.05, width, 7), { fill: lin(brass) })
  );
}
/** A lamp on the wall in its own light, 320 × 320. */
export const sconce = ({ lamp }: Hall): Svg =>
  halo(160, 160, 160, lamp, 0.5) +
  line('M160 166V190', INK, 14) +
  line('M160 166V190', '#c8842c', 8) +
  path(box(144, 184, 32, 40, 10), { fill: lin(brass), stroke: INK, 'stroke-width': 3 }) + // it holds the lamp on the wall
  path('M134 160L144 116H176L186 160z', { fill: rad(['#ffffff', lamp], [0.5, 0.7, 0.7]), stroke: INK, 'stroke-width': 4 }) +
  path(box(130, 157, 60, 9, 4), { fill: lin(brass), stroke: INK, 'stroke-width': 3 });

/** Panelling, and the carpet before it: the doors stand where they meet. */
export const [floorWidth, floorHeight, panelling] = [1900, 530, 130];
export function floor({ wood, carpet, lamp }: Hall): Svg {
  const middle = floorWidth / 2;
  const panel = (i: number) =>
    path(box(i * 158 + 16, 26, 126, panelling - 56, 8), {
      fill: lin([darker(wood[0], 0.3), wood[0]]),
      stroke: mix(wood[0], lamp, 0.4),
      'stroke-width': 3,
    });
  return (
    path(box(0, 0, floorWidth, panelling), { fill: lin([wood[0], wood[1]]) }) +
    each(12, panel) +
    path(box(0, 0, floorWidth, 12), { fill: lin(brass) }) +
    path(box(0, panelling - 16, floorWidth, 16), { fill: lin([wood[0], darker(wood[1], 0.4)]) }) +
    path(box(0, panelling, floorWidth, floorHeight - panelling), { fill: lin([carpet[1], carpet[0], darker(carpet[0], 0.35)]) }) +
    each(25, (i) => {
      const x = (i - 12) * 100;
      return line(`M${middle + x} ${panelling}L${middle + x * 3} ${floorHeight}`, carpet[1], 5, { opacity: 0.45 });
    }) +
    path(box(0, panelling, floorWidth, 4), { fill: lin(brass), opacity: 0.8 })
  );
}

/** Upright, the doors stand in storeys. Each has this below it: brass and lacquer, and their shadow on the wall. */
export const beam = (): Svg =>
  path(box(0, 28, 64, 16), {
    fill: lin([
      ['#1a0418', 0, 0.5],
      ['#1a0418', 1, 0],
    ]),
  }) +
  path(box(0, 0, 64, 30), { fill: INK }) +
  path(box(0, 2, 64, 7), { fill: lin(brass) }) +
  path(box(0, 11, 64, 12), { fill: lin(['#7c2c50', '#3c0c30']) }) +
  path(box(0, 24, 64, 4), { fill: lin(brass) });

const leaves = {
  REGULAR: ['#d88a48', '#94481c', '#4c180c'],
  GOLD: ['#fff0a0', '#f0a420', '#944408'],
  SHINY: ['#d8c8ff', '#8a5cf0', '#341488'],
  PAID: ['#b8ffd0', '#1ca868', '#064c38'],
} as const;
export type DoorName = keyof typeof leaves;
export const doorNames = Object.keys(leaves) as readonly DoorName[];
export const [doorWidth, doorHeight] = [138, 262];

/** The leaf alone: two panels, a fan window above them, and a knob. */
export function leaf(name: DoorName): Svg {
  const [light, full, dark] = leaves[name];
  const inset = (y: number, height: number) =>
    path(box(22, y, 94, height, 8), { fill: lin([dark, full]), stroke: INK, 'stroke-width': 3 }) +
    path(box(28, y + 6, 82, height - 12, 5), { fill: lin([full, light], [0, 0, 1, 1]), opacity: 0.75 });
  const fan = ring(69, 70, 12, 40, 180).slice(0, 7);
  return (
    path(box(0, 0, doorWidth, doorHeight, 4), { fill: lin([light, full, dark], [0, 0, 1, 1]), stroke: INK, 'stroke-width': 5 }) +
    path('M29 72A40 40 0 0 1 109 72z', { fill: rad(['#fffdf0', '#ffe07a', '#f0922c'], [0.5, 0.9, 0.9]), stroke: INK, 'stroke-width': 4 }) +
    fan.map(([x, y]) => line(`M69 72L${x} ${y}`, dark, 4)).join('') +
    inset(88, 74) +
    inset(176, 70) +
    path(oval(118, 170, 9), { fill: rad(brass, [0.35, 0.3, 0.8]), stroke: INK, 'stroke-width': 4 }) +
    (name === 'REGULAR' ? '' : glint(100, 26, 18))
  );
}

/** Posts and lintel round it, with a plate for the number. */
export function frame(name: DoorName): Svg {
  const [light, full, dark] = leaves[name];
  const [wide, high] = [doorWidth + 40, doorHeight + 48];
  return solid(
    [
      {
        d: `M0 ${high}V36Q0 14 22 14H${wide - 22}Q${wide} 14 ${wide} 36V${high}H${wide - 20}V48H20V${high}z`,
        c: name === 'REGULAR' ? brass : [light, full, dark],
        soft: 4,
      },
      {
        d: `M${wide / 2 - 40} 34Q${wide / 2 - 44} -6 ${wide / 2} -10Q${wide / 2 + 44} -6 ${wide / 2 + 40} 34z`,
        c: ['#5c2038', '#2c0820'],
        soft: 3,
        seam: 5,
      },
    ],
    { line: 7 },
  );
}

/** Behind the doors lies what no hotel has. */
const worlds = [
  ['vault', 'warm gold'],
  ['ocean', 'bright azure'],
  ['candy', 'pastel spring'],
  ['space', 'violet nebula'],
  ['jungle', 'emerald morning'],
  ['ice', 'polar night'],
  ['beach', 'golden sunset'],
  ['clouds', 'pink dawn'],
] as const;
export const roomCount = worlds.length;
export function room(i: number): Svg {
  const [scenery, light] = worlds[i]!;
  const theme = themeOf({ machine: 40 + i, scenery, light, frame: 'brass' });
  const scale = 0.42;
  return within(box(0, 0, doorWidth, doorHeight), at(0, 0, scale, background(theme, doorWidth / scale, doorHeight / scale)));
}

/** Half of the lift's gate: rays of brass on lacquer. Its mirror image is the other half. */
export function gate(isRight: boolean): Svg {
  const [wide, high] = [800, 800];
  const half =
    path(box(0, 0, wide, high), { fill: lin(['#54183c', '#2c0828', '#18041c']) }) +
    each(13, (i) => {
      const angle = ((90 + i * 15) * Math.PI) / 180;
      return line(`M${wide} ${high / 2}L${wide + Math.cos(angle) * 1300} ${high / 2 - Math.sin(angle) * 1300}`, '#d8942c', 7, {
        opacity: 0.85,
      });
    }) +
    each(4, (i) => line(oval(wide, high / 2, 130 + i * 150), i % 2 ? '#8a4a0c' : '#f0b43c', 9)) +
    path(oval(wide, high / 2, 104), { fill: rad(['#fff3b0', '#f0b43c', '#8a4a0c'], [0.4, 0.35, 0.7]), stroke: INK, 'stroke-width': 8 }) +
    path(star(wide, high / 2, 8, 84, 38), { fill: '#7a1c44', stroke: INK, 'stroke-width': 6 }) +
    path(box(wide - 12, 0, 12, high), { fill: lin(brass, [0, 0, 1, 0]) });
  return within(box(0, 0, wide, high), isRight ? group({ transform: `translate(${wide} 0) scale(-1 1)` }, half) : half);
}

/** Shows the floor above the gate. */
export const dial = (): Svg =>
  solid(
    [
      { d: 'M0 116V76Q10 4 150 0Q290 4 300 76V116z', c: brass, soft: 6 },
      { d: 'M16 102V78Q26 20 150 16Q274 20 284 78V102z', c: ['#2c0820', '#5c1838'], soft: 3, seam: 5 },
    ],
    { line: 8 },
  ) + each(9, (i) => path(oval(30 + i * 30, 72 - Math.sin((i / 8) * Math.PI) * 42, 4), { fill: '#ffd86a' }));

const storeys = { REGULAR: ['#c86a58', '#7a2840'], GOLD: ['#ffd04a', '#b8600c'], SHINY: ['#b89cff', '#4c24a8'] } as const;
/** One floor of the tower with its two windows; dark ones are lit by the scene. */
export const storey = (name: HallName): Svg =>
  path(box(2, 0, 76, 36), { fill: lin(storeys[name], [0, 0, 1, 0]), stroke: INK, 'stroke-width': 4 }) +
  path(box(0, 30, 80, 6), { fill: storeys[name][0], stroke: INK, 'stroke-width': 2 }) +
  each(2, (i) => path(`M${14 + i * 32} 26V14a9 9 0 0 1 18 0V26z`, { fill: '#fff0a8', stroke: INK, 'stroke-width': 3 }));
export const roof = (): Svg =>
  solid([{ d: 'M0 62L44 4L88 62z', c: ['#5ce0d0', '#1c8c8c', '#0a4458'], soft: 4 }], { line: 6 }) +
  line('M44 4V-16', INK, 4) +
  path('M45 -18L70 -10L45 -2z', { fill: '#f2344a', stroke: INK, 'stroke-width': 3 });

/** The hero of the first picture: a tower with many lit windows, under the moon. */
export const castle = (): Svg =>
  halo(210, 190, 210, '#ffd890', 0.8) +
  path(oval(318, 84, 46), { fill: rad(['#ffffff', '#fff0b8', '#ffd070'], [0.4, 0.35, 0.8]) }) +
  at(10, 40, 1.5, noto('castle')) +
  glint(300, 150, 26);

export const burst = (): Svg => at(0, 0, 1, noto('collision')) + at(64, 60, 0.5, noto('bomb'));

/** The lift itself, about to open: lacquered doors with light between them, and the needle of its dial, on a field of 256. */
export const cabin = (): Svg =>
  solid([
    { d: 'M26 246V76Q30 14 128 12Q226 14 230 76V246z', c: brass, soft: 8 },
    { d: box(50, 96, 156, 150, 6), c: ['#fffdf0', '#ffe07a', '#f0922c'], round: [0.5, 0.4, 0.7], soft: 3, seam: 7 },
    { d: box(50, 96, 56, 150), c: ['#c8385c', '#6c1240'], soft: 4, seam: 6 },
    { d: box(150, 96, 56, 150), c: ['#c8385c', '#6c1240'], soft: 4, seam: 6 },
  ]) +
  each(2, (i) => path(box(62 + i * 100, 114, 32, 112, 5), { fill: 'none', stroke: '#f0b43c', 'stroke-width': 5 })) +
  path('M78 80A50 50 0 0 1 178 80z', { fill: '#3c0c30', stroke: INK, 'stroke-width': 6 }) +
  each(5, (i) => path(oval(128 - Math.cos((i * Math.PI) / 4) * 38, 76 - Math.sin((i * Math.PI) / 4) * 34, 4), { fill: '#ffd86a' })) +
  line('M128 76L154 52', '#ff4a5a', 7) +
  glint(204, 44, 22);
