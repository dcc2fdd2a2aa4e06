import { art, icon, symbolDrawing } from '../../../../assets/package.ts';
import { clink, run } from '../../../../assets/sounds/instruments.ts';
import { effect } from '../../../../assets/sounds/track.ts';
import { hedgehog } from '../towers/meadow.art.ts';

// Small, since every machine shows them.
export default [
  art('Seasonal/Widget', {
    pictures: {
      frog: icon('frog', 90),
      stone: icon('rock', 40),
      dog: icon('dog-face', 90),
      cookie: icon('cookie', 40),
    },
    sounds: { token: effect(0.5, -25, (into) => run(into, [72, 79, 84], 0.07, clink, { length: 0.15 })) },
  }),
  art('SeasonalWidget/Towers', { pictures: { hedgehog: symbolDrawing(90, hedgehog), flag: icon('triangular-flag', 40) } }),
];
