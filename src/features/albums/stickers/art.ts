/*
 * Draws the sticker pictures as layered SVG strings and registers them under one asset name. On
 * the sheet, three stickers fall on a grid 98 across and 102 down, at (30,26), (128,26) and
 * (30,128), and the turned star takes the fourth place. The scenery and the scissors come from
 * shared helpers.
 */
import { INK } from '../../../../assets/draw/colours.ts';
import { shadow } from '../../../../assets/draw/light.ts';
import { noto } from '../../../../assets/draw/noto.ts';
import { box } from '../../../../assets/draw/shapes.ts';
import { at, ink, lin, line, path, type Svg, turn } from '../../../../assets/draw/svg.ts';
import { landscape } from '../../../../assets/faces/landscape.ts';
import { art, drawing, icon, symbolDrawing } from '../../../../assets/package.ts';

/**
 * Used for the inked layer and for the fill over it, so both keep the same edge.
 */
const page = box(18, 14, 220, 228, 16);
/** A sheet of stickers; one of them is peeling off. */
const sheet = (): Svg =>
  ink(page, 10, { filter: shadow(8, 8, 0.45) }) +
  path(page, { fill: lin(['#ffffff', '#ffe8f4', '#ffc4e0']) }) +
  ['sun-with-face', 'rainbow', 'tropical-fish']
    .map((name, i) => at(30 + (i % 2) * 98, 26 + Math.floor(i / 2) * 102, 92 / 256, noto(name)))
    .join('') +
  turn(14, 180, 180, at(122, 128, 112 / 256, noto('star')));

/** Squared paper, with holes for the rings. */
const paper = (): Svg =>
  path(box(0, 0, 240, 200, 22), { fill: INK, filter: shadow(10, 10, 0.45) }) +
  path(box(4, 4, 232, 192, 18), { fill: lin(['#fffdf4', '#fdf0dc']) }) +
  line('M4 50H236M4 100H236M4 150H236M60 4V196M120 4V196M180 4V196', '#9ad0f0', 1.5, { opacity: 0.45 }) +
  line('M34 4V196', '#ff8aa8', 3, { opacity: 0.6 });

/**
 * Other files ask for these by path, such as GlimCardsVer2/GlimStickers/sheet, so a changed name
 * or key must be changed there too.
 */
export default art('GlimCardsVer2/GlimStickers', {
  pictures: {
    ...landscape('studio', { machine: 64, scenery: 'candy', light: 'pastel spring' }),
    sheet: symbolDrawing(160, sheet),
    paper: drawing(240, 200, paper, { slice: [40, 24, 24, 24], over: 22 }),
    scissors: icon('scissors', 120),
  },
});
