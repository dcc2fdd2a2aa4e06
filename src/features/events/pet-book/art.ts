import { box } from '../../../../assets/draw/shapes.ts';
import { lin, line, path, type Svg } from '../../../../assets/draw/svg.ts';
import { art, drawing } from '../../../../assets/package.ts';
import { bell, run, sparkle } from '../../../../assets/sounds/instruments.ts';
import { effect } from '../../../../assets/sounds/track.ts';

const leaf = (): Svg =>
  path(box(0, 0, 240, 240, 22), { fill: lin(['#fff6dc', '#f6e2b4', '#e4c48c']) }) + line(box(10, 10, 220, 220, 16), '#c89a5a', 3);

export default [
  art('PetBook', {
    pictures: { leaf: drawing(240, 240, leaf, { over: 0, slice: [40, 40, 40, 40] }) },
    sounds: {
      page: effect(0.3, -26, (into) => run(into, [62, 66], 0.05, bell, { length: 0.08 })),
      new: effect(0.8, -22, (into) => sparkle(into, 0, 0.6, 9)),
    },
  }),
  art('pet_book', {}),
];
