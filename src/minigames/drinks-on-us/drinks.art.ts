import { darker, INK, lighter } from '../../../assets/draw/colours.ts';
import { glint, halo } from '../../../assets/draw/light.ts';
import { flatNoto, noto } from '../../../assets/draw/noto.ts';
import { box, oval } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { at, each, group, lin, line, path, rad, type Svg, turn, within } from '../../../assets/draw/svg.ts';
import type { DrinkLook } from './model.ts';

const bowl = 'M58 66H198Q212 118 176 156Q150 180 142 204H114Q106 180 80 156Q44 118 58 66z';
const inside = 'M68 82H188Q196 118 168 148Q144 172 138 194H118Q112 172 88 148Q60 118 68 82z';
const bands = [
  [82, 32],
  [114, 34],
  [148, 48],
] as const;

/** One of three layers in the glass, white: each drink tints it. */
export const liquid = (layer: number): Svg => {
  const [top, height] = bands[layer]!;
  return within(
    inside,
    path(box(40, top, 176, height), { fill: lin(['#ffffff', '#c8c8d4']) }),
    layer === 0 ? path(oval(128, 84, 62, 7), { fill: '#ffffff' }) : '',
  );
};

const garnishes: Readonly<Record<DrinkLook, string>> = {
  MOJITO: 'herb',
  PINA_COLADA: 'pineapple',
  COSMOPOLITAN: 'cherries',
  BLUE_LAGOON: 'lemon',
};
/** The glass in front of its drink, with a straw and what hangs on its edge. */
export const glass = (drink: DrinkLook): Svg =>
  turn(
    14,
    150,
    70,
    line('M150 6V78', INK, 16) + line('M150 6V78', '#ffffff', 8) + each(4, (i) => line(`M150 ${12 + i * 18}V${20 + i * 18}`, '#f2344a', 8)),
  ) +
  path(bowl, { fill: '#e8f8ff', opacity: 0.22 }) +
  path(bowl, { fill: 'none', stroke: INK, 'stroke-width': 9 }) +
  path(bowl, { fill: 'none', stroke: '#e8f8ff', 'stroke-width': 3.5 }) +
  path('M76 90Q70 122 94 148Q84 120 90 90z', { fill: '#ffffff', opacity: 0.7 }) +
  solid([
    { d: 'M120 200H136V224H120z', c: ['#ffffff', '#b8dcf0'], soft: 3 },
    { d: oval(128, 230, 44, 11), c: ['#ffffff', '#b8dcf0', '#7aa0c8'], soft: 3, seam: 5 },
  ]) +
  at(22, 14, 1, flatNoto(garnishes[drink], 88));

/** A shaker in this metal, closed. */
export const shaker = (metal: string): Svg =>
  solid([
    {
      d: 'M62 104H194L178 236Q176 248 162 248H94Q80 248 78 236z',
      c: [lighter(metal, 0.75), metal, darker(metal, 0.45)],
      dir: [0, 0, 1, 0.2],
      soft: 8,
      gloss: ['M82 118H98L104 230H94z'],
    },
    {
      d: 'M72 104Q74 56 104 50H152Q182 56 184 104z',
      c: [lighter(metal, 0.8), metal, darker(metal, 0.35)],
      dir: [0, 0, 1, 0.2],
      soft: 7,
      seam: 6,
    },
    { d: box(98, 12, 60, 42, 14), c: [lighter(metal, 0.8), metal, darker(metal, 0.4)], dir: [0, 0, 1, 0.2], soft: 5, seam: 6 },
    { d: box(58, 96, 140, 18, 9), c: ['#fff6b8', '#ffcf3f', '#a84c02'], soft: 3, seam: 5 },
  ]) + glint(176, 72, 18);

/** The counter under the shakers, as wide as the screen. */
export const counter = (width: number, height: number, wood: string): Svg =>
  path(box(0, 0, width, height), { fill: lin([wood, darker(wood, 0.65)]) }) +
  group(
    { opacity: 0.3 },
    each(Math.ceil(width / 90), (i) => line(`M${i * 90} 26V${height}`, INK, 4)),
  ) +
  path(box(0, 0, width, 26), { fill: lin([lighter(wood, 0.6), wood]) }) +
  path(box(0, 0, width, 6), { fill: '#ffffff', opacity: 0.45 }) +
  halo(width / 2, 0, width / 3, '#fff0b0', 0.4, 60);

/** Carries the shelves; it stretches from its foot to its cap. */
export const post = (wood: string): Svg =>
  path(box(3, 10, 24, 60, 3), { fill: lin([lighter(wood, 0.45), wood, darker(wood, 0.5)], [0, 0, 1, 0]), stroke: INK, 'stroke-width': 4 }) +
  path(box(2, 2, 26, 16, 7), { fill: lin(['#fff6b8', '#ffcf3f', '#a84c02']), stroke: INK, 'stroke-width': 4 });

/** What is squeezed here: 300 × 170. */
export const fruitBowl = (wood: string): Svg =>
  at(92, -14, 0.52, noto('pineapple')) +
  at(22, 26, 0.42, noto('coconut')) +
  at(196, 30, 0.38, noto('mango')) +
  at(152, 54, 0.32, noto('lemon')) +
  at(82, 58, 0.3, noto('kiwi-fruit')) +
  solid(
    [
      {
        d: 'M12 98H288Q282 164 206 166H94Q18 164 12 98z',
        c: [lighter(wood, 0.45), wood, darker(wood, 0.5)],
        soft: 6,
        gloss: ['M30 108H64Q68 138 92 152Q48 146 30 108z'],
      },
    ],
    { line: 8 },
  ) +
  path(box(18, 98, 264, 9, 4), { fill: lighter(wood, 0.7), opacity: 0.7 });

const bulbs = ['#ff5a7a', '#ffd23c', '#4ae0a0', '#5ab8ff', '#c88aff'];
/** A string of lamps over the whole width, from post to post. */
export const lampString = (width: number): Svg => {
  const [posts, lampsBetween, sag] = [4, 7, 54];
  const span = width / posts;
  const heightAt = (part: number) => 6 + 4 * sag * part * (1 - part);
  return (
    each(posts, (i) => line(`M${i * span} 6Q${(i + 0.5) * span} ${6 + 2 * sag} ${(i + 1) * span} 6`, '#2a1030', 5)) +
    each(posts * lampsBetween, (i) => {
      const part = ((i % lampsBetween) + 0.5) / lampsBetween;
      const [x, y, colour] = [(Math.floor(i / lampsBetween) + part) * span, heightAt(part), bulbs[i % bulbs.length]!];
      return (
        halo(x, y + 20, 34, colour, 0.75) +
        path(box(x - 5, y, 10, 11, 3), { fill: INK }) +
        path(oval(x, y + 21, 10, 13), {
          fill: rad(['#ffffff', lighter(colour, 0.4), colour], [0.4, 0.35, 0.8]),
          stroke: INK,
          'stroke-width': 3,
        })
      );
    })
  );
};
