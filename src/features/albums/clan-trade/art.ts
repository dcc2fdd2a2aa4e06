import { flatNoto } from '../../../../assets/draw/noto.ts';
import { box } from '../../../../assets/draw/shapes.ts';
import { at, lin, path, turn } from '../../../../assets/draw/svg.ts';
import { art, symbolDrawing } from '../../../../assets/package.ts';

const card = (icon: string, degrees: number, colours: readonly [string, string]) =>
  turn(
    degrees,
    128,
    250,
    path(box(74, 50, 108, 146, 14), { fill: lin(['#ffffff', '#eadcff']), stroke: '#2a0636', 'stroke-width': 6 }),
    path(box(84, 60, 88, 96, 8), { fill: lin(colours) }),
    at(94, 74, 1, flatNoto(icon, 68)),
  );

/** Comes with the cards that are asked for. */
export default art('ask_for_glim_cardsv2', {
  pictures: {
    fan: symbolDrawing(
      150,
      () =>
        card('lighthouse', -24, ['#7ad8ff', '#2a6cd8']) +
        card('four-leaf-clover', 24, ['#c4f79c', '#2c9c4c']) +
        card('crescent-moon', 0, ['#d8a8ff', '#6a2cc8']),
    ),
  },
});
