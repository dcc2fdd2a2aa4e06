import { art, drawing, icon, symbolDrawing } from '../../../../assets/package.ts';
import { bell, chord, run } from '../../../../assets/sounds/instruments.ts';
import { effect } from '../../../../assets/sounds/track.ts';
import { banner, rocket, sky } from './rocket.art.ts';

export default art('LevelBar', {
  pictures: {
    rocket: symbolDrawing(320, rocket),
    sky: drawing(1160, 606, () => sky(1160, 606), { over: 0, maxScale: 1 }),
    banner: drawing(720, 96, banner, { over: 0 }),
    target: icon('bullseye', 96),
    rally: icon('chequered-flag', 96),
    coins: icon('money-bag', 128),
  },
  sounds: {
    appear: effect(0.25, -30, (into) => bell(into, { note: 81, length: 0.14 })),
    won: effect(1.3, -20, (into) => {
      run(into, [64, 69, 73, 76], 0.07, bell);
      chord(into, [69, 76, 81], bell, { at: 0.3 });
    }),
  },
});
