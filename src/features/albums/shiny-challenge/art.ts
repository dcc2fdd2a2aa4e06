import { FRAME, INK } from '../../../../assets/draw/colours.ts';
import { glint, halo, rays, shadow } from '../../../../assets/draw/light.ts';
import { box, star } from '../../../../assets/draw/shapes.ts';
import { each, ink, lin, line, path, type Svg, turn, within } from '../../../../assets/draw/svg.ts';
import { landscape } from '../../../../assets/faces/landscape.ts';
import { songIn } from '../../../../assets/faces/song.ts';
import { art, drawing, symbolDrawing } from '../../../../assets/package.ts';

const rainbow = ['#ff8ad0', '#ffd86a', '#8affc0', '#6ac8ff', '#b88aff'];
const sheet = box(58, 22, 140, 196, 18);
/** A card on foil, of all colours at once. */
const foil = (): Svg =>
  turn(
    -9,
    128,
    120,
    ink(sheet, 13, { filter: shadow(8, 7, 0.5) }) +
      path(sheet, { fill: lin(rainbow, [0, 0, 1, 1]) }) +
      within(sheet, rays(128, 120, 170, 14, '#ffffff', 0.55), halo(128, 120, 80, '#ffffff', 0.9)) +
      line(sheet, '#ffffff', 7, { opacity: 0.85 }) +
      path(star(128, 122, 5, 52, 24), { fill: lin(FRAME.slice(0, 3)), stroke: INK, 'stroke-width': 8 }),
  ) +
  glint(200, 46, 34) +
  glint(58, 196, 22, 0.9);

/** A shelf of glass that is lit from below. */
const shelf = (): Svg =>
  path(box(0, 6, 120, 18, 8), { fill: '#0a0430', opacity: 0.55 }) +
  path(box(0, 0, 120, 18, 8), { fill: lin(['#e8fcff', '#6ad8ff', '#5a54e8']), opacity: 0.85 }) +
  path(box(6, 2, 108, 5, 3), { fill: '#ffffff', opacity: 0.85 });

/** The shelves stand on two of these. */
const post = (): Svg =>
  ink(box(3, 3, 18, 114, 7), 6) + path(box(3, 3, 18, 114, 7), { fill: lin(['#6a5ac8', '#d8d0ff', '#7a6ad8', '#2c1c7c'], [0, 0, 1, 0]) });

/** Where a card is still missing: a frame of light. */
const empty = (): Svg =>
  path(box(3, 3, 112, 138, 14), { fill: '#1c0e5c', opacity: 0.55 }) +
  line(box(5, 5, 108, 134, 12), lin(['#b8fff4', '#8a6cff', '#ff8ad0'], [0, 0, 1, 1]), 4, { 'stroke-dasharray': '10 8', opacity: 0.8 }) +
  path(star(59, 72, 5, 26, 12), { fill: '#b8a8ff', opacity: 0.35 });

/** Lamps along the edge of the stage. */
const footlights = (): Svg =>
  each(
    4,
    (i) =>
      halo(30 + i * 60, 30, 46, rainbow[i]!, 0.9) +
      path(box(18 + i * 60, 26, 24, 14, 7), { fill: '#fffbe8', stroke: INK, 'stroke-width': 3 }),
  );

export default art('GlimCards/Shiny', {
  pictures: {
    ...landscape('stage', { machine: 64, scenery: 'disco', light: 'violet nebula' }),
    foil: symbolDrawing(150, foil),
    shelf: drawing(120, 26, shelf, { slice: [20, 0, 20, 0] }),
    post: drawing(24, 120, post, { slice: [0, 20, 0, 20] }),
    empty: drawing(118, 144, empty),
    footlights: drawing(240, 60, footlights, { slice: [0, 0, 0, 0], over: 20 }),
  },
  songs: { music: songIn('disco', 77, 112) },
});
