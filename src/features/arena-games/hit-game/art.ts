import { landscape } from '../../../../assets/faces/landscape.ts';
import { songIn } from '../../../../assets/faces/song.ts';
import { art, drawing, symbolDrawing } from '../../../../assets/package.ts';
import { bell as ring, brass, crash, mallet, run, sparkle, thump } from '../../../../assets/sounds/instruments.ts';
import { effect, play } from '../../../../assets/sounds/track.ts';
import { bell, hammer, kangaroo, pad, puck, tower } from './fair.art.ts';

export default art('HitGame/Main', {
  pictures: {
    ...landscape('fair', { machine: 31, scenery: 'fair', light: 'orange dusk' }),
    tower: drawing(300, 540, () => tower(300, 540), { over: 12 }),
    pad: symbolDrawing(200, pad),
    puck: symbolDrawing(110, puck),
    bell: symbolDrawing(130, bell),
    kangaroo: symbolDrawing(270, kangaroo),
    hammer: symbolDrawing(180, hammer),
  },
  songs: { music: songIn('fair', 23, 132) },
  sounds: {
    strike: effect(0.6, -17, (into) => {
      thump(into, { level: 1 });
      play(into, { wave: 'noise', length: 0.12, fall: 6, band: 2400, level: 0.9 });
      play(into, { at: 0.04, note: 60, to: 88, length: 0.5, fall: 1.5, level: 0.4 });
    }),
    row: effect(0.2, -24, (into) => mallet(into, { note: 79 })),
    'row-2': effect(0.2, -24, (into) => mallet(into, { note: 84 })),
    bell: effect(1.6, -17, (into) => {
      for (const at of [0, 0.16, 0.32]) ring(into, { at, note: 88, length: 1.1 });
    }),
    won: effect(1.6, -19, (into) => {
      run(into, [60, 64, 67, 72], 0.1, brass, { length: 0.32 });
      crash(into, { at: 0.4, level: 0.25 });
      sparkle(into, 0.4, 0.9, 12);
    }),
  },
});
