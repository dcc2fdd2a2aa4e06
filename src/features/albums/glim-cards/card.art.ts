/** What cards are printed on. Grounds are white, so that scenes can tint them in the card's colour. */

import { FRAME, INK } from '../../../../assets/draw/colours.ts';
import { halo, rays, shadow } from '../../../../assets/draw/light.ts';
import { box, oval, star } from '../../../../assets/draw/shapes.ts';
import { lin, line, path, type Stop, type Svg, turn, within } from '../../../../assets/draw/svg.ts';
import { metalEdge } from '../../../../assets/draw/ui/surfaces.ts';

export const [width, height] = [328, 400];
const sheet = box(0, 0, width, height, 32);
const face = box(16, 16, width - 32, height - 32, 20);

const paper = (fill: string, edge: () => Svg = () => ''): Svg =>
  path(sheet, { fill: INK, stroke: INK, 'stroke-width': 8, filter: shadow(8, 7, 0.45) }) + path(sheet, { fill }) + edge();

const spectrum: readonly Stop[] = ['#ff9ad0', '#ffe28a', '#9af0b8', '#8ad8ff', '#c8a0ff', '#ff9ad0'];

export const papers = {
  SIMPLE: () => paper('#ffffff'),
  GOLD: () => paper(lin(FRAME), () => metalEdge(sheet, 9) + line(face, '#8a4206', 5)),
  SHINY: () => paper(lin(spectrum, [0, 0, 1, 1]), () => line(sheet, '#ffffff', 5, { opacity: 0.8 }) + line(face, '#ffffff', 5)),
  ACE: () => paper(lin(['#b8f0ff', '#2a86f0', '#1238a8', '#3aa0ff']), () => line(sheet, '#e4fbff', 5, { opacity: 0.9 })),
};
/** The soft line keeps its edge smooth when it lies aslant. */
export const missing = (): Svg =>
  line(sheet, '#5a3418', 9, { opacity: 0.4 }) + path(sheet, { fill: '#f3e0bd' }) + path(face, { fill: lin(['#e4cfa8', '#cfae7c']) });
const plateTop = height - 92;
/** With the plate for the name, in a deeper tone of the same colour. */
export const ground = (): Svg =>
  path(face, { fill: lin(['#ffffff', '#ffffff', '#d4d0dc']) }) +
  within(face, path(box(16, plateTop, width - 32, 120, 14), { fill: lin(['#918899', '#80778a']) }));
export const beams = (): Svg =>
  within(
    face,
    within(box(0, 0, width, plateTop, 0), rays(width / 2, 176, 290, 16, '#ffffff', 0.6) + halo(width / 2, 176, 170, '#ffffff', 0.85)),
  );
/** A strip of light that runs over what shines. */
export const shine = (): Svg =>
  path(`M60 0H150L90 ${height}H0z`, {
    fill: lin(
      [
        ['#fff', 0, 0],
        ['#fff', 0.5, 0.85],
        ['#fff', 1, 0],
      ],
      [0, 0, 1, 0.15],
    ),
  }) + path(`M172 0H196L136 ${height}H112z`, { fill: '#ffffff', opacity: 0.35 });
/** Thin rainbows, which only move when the card does. */
export const foil = (): Svg =>
  within(
    face,
    Array.from({ length: 9 }, (_, i) => line(`M${i * 70 - 240} 400L${i * 70} 0`, lin(spectrum, [0, 0, 1, 0]), 26, { opacity: 0.5 })).join(
      '',
    ),
  );

const compass = (x: number, y: number, r: number, look: Readonly<Record<string, string | number>>): Svg =>
  turn(45, x, y, path(star(x, y, 4, r * 0.62, r * 0.2), look)) + path(star(x, y, 4, r, r * 0.26), look);
/** Stands on a card until its own picture has come. */
export const emblem = (): Svg =>
  path(`${oval(58, 58, 46)}${oval(58, 58, 38)}`, { fill: '#ffffff', 'fill-rule': 'evenodd' }) + compass(58, 58, 56, { fill: '#ffffff' });

/** The back: a compass star on waves. */
export const back = (): Svg =>
  paper(lin(['#4a2ab8', '#1c0c60']), () => metalEdge(sheet, 9)) +
  within(
    box(24, 24, width - 48, height - 48, 16),
    path(box(24, 24, width - 48, height - 48, 16), { fill: lin(['#3aa4f0', '#3a34c8', '#5a1a9c']) }) +
      rays(width / 2, height / 2, 330, 24, '#ffffff', 0.28) +
      Array.from({ length: 7 }, (_, i) =>
        line(`M-20 ${290 + i * 20}q24 -18 48 0t48 0t48 0t48 0t48 0t48 0t48 0t48 0`, '#ffffff', 4, { opacity: 0.3 - i * 0.03 }),
      ).join(''),
    halo(width / 2, 186, 130, '#ffffff', 0.7),
    compass(width / 2, 186, 112, { fill: lin(FRAME), stroke: INK, 'stroke-width': 6, 'stroke-linejoin': 'round' }),
  );
