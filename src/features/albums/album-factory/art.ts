import { noto } from '../../../../assets/draw/noto.ts';
import { at } from '../../../../assets/draw/svg.ts';
import { landscape } from '../../../../assets/faces/landscape.ts';
import { art, drawing, symbolDrawing } from '../../../../assets/package.ts';
import { clink, mallet, run, thump } from '../../../../assets/sounds/instruments.ts';
import { effect } from '../../../../assets/sounds/track.ts';
import { belt, dailyPack, gear, press } from './press.art.ts';

export default [
  art('Enhancer/MainProgress', {
    pictures: {
      ...landscape('hall', { machine: 33, scenery: 'workshop', light: 'teal night' }),
      press: drawing(460, 330, press, { over: 14 }),
      gear: symbolDrawing(180, () => gear()),
      belt: drawing(120, 44, belt, { over: 0 }),
    },
    sounds: {
      prints: effect(1.5, -19, (into) => {
        for (let i = 0; i < 6; i++) {
          thump(into, { at: i * 0.16, note: 44 + (i % 2) * 3, level: 0.6 });
          clink(into, { at: i * 0.16 + 0.08, note: 72 + i, level: 0.3 });
        }
        run(into, [72, 76, 79, 84], 0.07, mallet, { at: 1, length: 0.2 });
      }),
    },
  }),
  art('Enhancer/Icon', {
    pictures: { press: symbolDrawing(150, () => at(14, 44, 0.5, press())), 'daily-pack': symbolDrawing(140, dailyPack) },
  }),
  art('DAILY_PACK', { pictures: { gift: symbolDrawing(220, () => noto('wrapped-gift')) } }),
];
