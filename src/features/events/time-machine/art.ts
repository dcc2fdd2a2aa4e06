import { art, symbolDrawing } from '../../../../assets/package.ts';
import { bell, brass, clink, hat, run, sparkle } from '../../../../assets/sounds/instruments.ts';
import { effect, play } from '../../../../assets/sounds/track.ts';
import { dial, hand } from './clockwork.art.ts';

export default [
  art('TimeTravel', {
    pictures: {
      dial: symbolDrawing(330, dial),
      hand: symbolDrawing(330, hand),
      'dial-small': symbolDrawing(84, dial),
      'hand-small': symbolDrawing(84, hand),
    },
    sounds: {
      charge: effect(0.8, -24, (into) => {
        play(into, { wave: 'saw', note: 40, to: 64, length: 0.7, cut: 700, cutTo: 2400, tremolo: [18, 0.5], level: 0.5 });
        for (const at of [0.1, 0.25, 0.4, 0.55]) clink(into, { at, level: 0.3 });
      }),
      travel: effect(2, -18, (into) => {
        for (let i = 0; i < 16; i++) hat(into, { at: i * 0.05 * (1 - i / 40), level: 0.5 });
        play(into, { wave: 'saw', note: 76, to: 40, length: 1, cut: 3000, cutTo: 500, tremolo: [12, 0.7], level: 0.5 });
        run(into, [60, 67, 72, 79], 0.11, brass, { at: 1, length: 0.3 });
        run(into, [84, 91], 0.14, bell, { at: 1.3 });
        sparkle(into, 1.1, 0.8, 10);
      }),
    },
  }),
  art('time_machine', {}),
];
