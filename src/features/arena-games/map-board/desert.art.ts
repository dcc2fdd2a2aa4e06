import { darker, INK, lighter } from '../../../../assets/draw/colours.ts';
import { glint, halo } from '../../../../assets/draw/light.ts';
import { flatNoto, noto } from '../../../../assets/draw/noto.ts';
import { random } from '../../../../assets/draw/random.ts';
import { hills } from '../../../../assets/draw/scenery/land.ts';
import { box, oval } from '../../../../assets/draw/shapes.ts';
import { solid } from '../../../../assets/draw/solid.ts';
import { at, each, lin, line, path, type Svg } from '../../../../assets/draw/svg.ts';
import { desertSymbols } from '../../../../assets/draw/symbols/desert.ts';
import type { Theme } from '../../../../assets/draw/theme.ts';

export const { camel } = desertSymbols;

/** Before the palms of an upright desert, whose crowns would be behind the tent. */
export const dunes = ({ mid, near, seed }: Theme, width: number, height: number): Svg =>
  height < width
    ? ''
    : path(hills(width, height, height * 0.668, 14, seed + 7), { fill: lin([lighter(mid, 0.3), mid]) }) +
      path(hills(width, height, height * 0.85, 24, seed + 8, 4), { fill: lin([lighter(mid, 0.12), darker(near, 0.1)]) });

const tile = (colours: readonly string[], ...on: Svg[]): Svg =>
  path(box(6, 6, 244, 244, 40), { fill: lin(colours), stroke: '#8a4a1c', 'stroke-width': 8 }) +
  path(box(16, 14, 224, 60, 30), { fill: '#fff', opacity: 0.22 }) +
  on.join('');

export const sand = (): Svg =>
  tile(
    ['#ffe0a0', '#f4b860', '#e09a44'],
    line('M40 110Q90 76 136 108T222 106M34 176Q84 142 130 174T218 170', '#c87c34', 9, { opacity: 0.55 }),
  );
/** Trodden, and already green. */
export const way = (): Svg =>
  tile(
    ['#c8ec7a', '#7cc048', '#4a9434'],
    each(4, (i) =>
      path(oval(74 + (i % 2) * 108, 82 + Math.floor(i / 2) * 96, 22, 16), { fill: '#e8d8a0', stroke: '#6c7c34', 'stroke-width': 6 }),
    ),
    at(96, 96, 1, flatNoto('blossom', 64)),
  );
export const oasis = (): Svg =>
  tile(
    ['#8af0e8', '#2cb8d0', '#1478b0'],
    path(oval(128, 190, 96, 34), { fill: '#c8fff8', opacity: 0.5 }),
    at(34, 8, 0.78, noto('palm-tree')),
  );
export const gift = (): Svg =>
  halo(128, 128, 120, '#fff4b0', 0.7) +
  solid([
    { d: 'M50 116Q128 86 206 116L188 226H68z', c: ['#ffd08a', '#d8843c', '#8c4414'], soft: 6 },
    { d: 'M40 96Q128 44 216 96L208 130Q128 96 48 130z', c: ['#ff9a8a', '#e03c4c', '#8c1030'], soft: 5, seam: 7 },
  ]) +
  glint(190, 70, 26);

/** To the right; it is turned where it must point. */
export const arrow = (): Svg =>
  solid([{ d: 'M24 92H128V44L234 128L128 212V164H24z', c: ['#fff6a8', '#ffb81f', '#d05a08'], soft: 7, dir: [0, 0, 0, 1] }]);
/** What runs past while a reel turns. */
export const blur = (): Svg =>
  each(3, (i) => path(box(24, 14 + i * 86, 208, 56, 28), { fill: i % 2 ? '#ffcf5a' : '#fff0b0', opacity: 0.75 }));

/** A map on old leather, `width` × `height`, with a rope round it. */
export function chart(width: number, height: number): Svg {
  const chance = random(9);
  return (
    solid([{ d: box(4, 4, width - 8, height - 8, 36), c: ['#c86c34', '#8c3c1c', '#5c2010'], soft: 7 }]) +
    path(box(18, 18, width - 36, height - 36, 26), { fill: lin(['#ffeec0', '#f0c880', '#e0a860']), stroke: INK, 'stroke-width': 5 }) +
    each(30, () =>
      path(oval(40 + chance() * (width - 80), 40 + chance() * (height - 80), 5 + chance() * 14, 3 + chance() * 6), {
        fill: '#c88844',
        opacity: 0.3,
      }),
    ) +
    each(
      Math.floor(width / 44),
      (i) => path(oval(30 + i * 44, 11, 9, 5), { fill: '#ffd890' }) + path(oval(30 + i * 44, height - 11, 9, 5), { fill: '#ffd890' }),
    )
  );
}

/** The machine stands in a tent. */
export const tent = (width: number, height: number): Svg =>
  solid([
    { d: `M20 90H${width - 20}V${height - 10}H20z`, c: ['#ffe8b8', '#e8b070', '#a8602c'], soft: 6 },
    {
      d: `M${width / 2} 4Q${width * 0.72} 62 ${width - 4} 84V118H4V84Q${width * 0.28} 62 ${width / 2} 4z`,
      c: ['#ff9a7a', '#e04030', '#8c1428'],
      soft: 7,
      seam: 6,
    },
  ]) +
  each(7, (i) =>
    path(`M${10 + (i * (width - 20)) / 7} 112h${(width - 20) / 7}q-${(width - 20) / 14} 46 -${(width - 20) / 7} 0z`, {
      fill: i % 2 ? '#ffe08a' : '#12a08c',
      stroke: INK,
      'stroke-width': 5,
    }),
  );
