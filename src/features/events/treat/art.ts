/*
 * Draws the pictures and the bell sound of the treats and lists them by asset package. Packages
 * without pictures of their own are listed, too, with empty contents.
 */
import { noto } from '../../../../assets/draw/noto.ts';
import { box } from '../../../../assets/draw/shapes.ts';
import { at, each, lin, path, type Svg } from '../../../../assets/draw/svg.ts';
import { art, drawing, icon, symbolDrawing } from '../../../../assets/package.ts';
import { bell, run } from '../../../../assets/sounds/instruments.ts';
import { effect } from '../../../../assets/sounds/track.ts';

/** A bear who has baked a cake. */
const baker = (): Svg => at(0, 0, 1, noto('teddy-bear')) + at(74, 142, 0.43, noto('birthday-cake'));

const pastries = ['croissant', 'cupcake', 'doughnut', 'cookie', 'shortcake', 'pretzel', 'pie', 'custard'];
const shelves = (): Svg =>
  path(box(0, 0, 960, 600), { fill: lin(['#ffd0c0', '#ff9aa8', '#d8486c']) }) +
  each(3, (line) => {
    // The lines start at y 40, 230 and 420, each with its board 100 below. The pastries shift by
    // three from line to line, so the first line begins with the croissant, the second with the
    // cookie and the third with the pie.
    const y = 40 + line * 190;
    return (
      each(8, (i) => at(14 + i * 118, y, 0.4, noto(pastries[(i + line * 3) % pastries.length]!))) +
      path(box(0, y + 100, 960, 20, 6), { fill: lin(['#fff0dc', '#c87c5a']) })
    );
  });

export default [
  art('XTreat/Arena', {
    pictures: { baker: symbolDrawing(320, baker), shelves: drawing(960, 600, shelves, { over: 0, maxScale: 1.2 }) },
    sounds: { bell: effect(0.7, -22, (into) => run(into, [79, 84, 88], 0.1, bell, { length: 0.3 })) },
  }),
  art('XTreat/Icon', { pictures: { cake: icon('birthday-cake', 200) } }),
  art('XTreat/Lost', {}),
  art('x_treat', {}),
];
