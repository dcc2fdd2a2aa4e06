import { INK } from '../../../../assets/draw/colours.ts';
import { noto } from '../../../../assets/draw/noto.ts';
import { box } from '../../../../assets/draw/shapes.ts';
import { at, each, lin, path, type Svg } from '../../../../assets/draw/svg.ts';
import { landscape } from '../../../../assets/faces/landscape.ts';
import { art, drawing, icon, symbolDrawing } from '../../../../assets/package.ts';
import { brass, run } from '../../../../assets/sounds/instruments.ts';
import { effect } from '../../../../assets/sounds/track.ts';

/** A penguin on a scooter, and the ice cream van that it wants to catch. */
const rider = (): Svg => at(48, 16, 0.66, noto('penguin')) + at(10, 84, 0.66, noto('motor-scooter'));
const van = (): Svg => at(6, 60, 0.76, noto('minibus')) + at(84, 0, 0.44, noto('soft-ice-cream'));

/** The stretch of road on which they drive, with sand at its sides. */
const street = (): Svg =>
  path(box(6, 6, 338, 88, 44), { fill: lin(['#fff0b8', '#f0c070', '#c8843c']), stroke: INK, 'stroke-width': 6 }) +
  path(box(22, 20, 306, 52, 26), { fill: lin(['#5c6480', '#3c4258']) }) +
  each(5, (i) => path(box(50 + i * 54, 43, 32, 7, 3), { fill: '#f4f0e0' }));

export default [
  art('XHunt/Arena', {
    pictures: {
      ...landscape('coast', { machine: 26, scenery: 'beach', light: 'clear blue morning' }),
      penguin: symbolDrawing(260, rider),
      van: symbolDrawing(260, van),
      street: drawing(350, 100, street),
      line: drawing(48, 8, () => path(box(6, 0, 30, 8, 3), { fill: '#f4f0e0' }), { over: 0 }),
    },
  }),
  // Apart, since machines and the lower bar show it without the road.
  art('XHunt/Widget', {
    pictures: { scooter: symbolDrawing(128, rider) },
    sounds: { honk: effect(0.4, -24, (into) => run(into, [72, 72], 0.14, brass, { length: 0.1 })) },
  }),
  art('XHunt/Triggers', {
    pictures: {
      spin: icon('slot-machine'),
      win: icon('trophy'),
      level: icon('glowing-star'),
      day: icon('sun'),
      shop: icon('shopping-bags'),
    },
  }),
  art('XHunt/Pass', {}),
  art('xhunt_arena', {}),
];
