import { art, drawing, icon, symbolDrawing } from '../../../../assets/package.ts';
import { bell, brass, hat, mallet, pluck, run, sparkle, thump } from '../../../../assets/sounds/instruments.ts';
import { effect, play } from '../../../../assets/sounds/track.ts';
import { blankDie, cell, connector, die, goalCell, ladder, snake } from './snakes.art.ts';
import { cellSize } from './theme.ts';

const square = (draw: () => string) => drawing(cellSize - 2, cellSize - 2, draw, { over: 3 });

export default [
  art('SlotSnakesModule', {
    pictures: {
      ladder: drawing(...connector, ladder, { over: 6 }),
      snake: drawing(...connector, snake, { over: 10 }),
      'snake-head': icon('snake', 96),
      'cell-0': square(() => cell('#d8f49a', '#8ccc4a', '#3c8a34')),
      'cell-1': square(() => cell('#f4f0b0', '#d4c45c', '#8a7c28')),
      'cell-goal': square(goalCell),
      pawn: icon('monkey-face', 46),
      bag: icon('money-bag', 110),
      box: icon('wrapped-gift', 110),
      dice: symbolDrawing(110, die),
      'blank-die': symbolDrawing(110, blankDie),
    },
    sounds: {
      dice: effect(0.5, -25, (into) => {
        for (const at of [0, 0.09, 0.16, 0.27, 0.4]) hat(into, { at, level: 0.8, band: 3000 });
      }),
      hop: effect(0.16, -29, (into) => play(into, { wave: 'sine', note: 67, to: 79, length: 0.12, level: 0.8 })),
      slide: effect(0.8, -25, (into) => run(into, [60, 62, 64, 67, 69, 72], 0.08, mallet)),
      level: effect(0.8, -22, (into) => run(into, [72, 76, 79, 84], 0.08, bell)),
      won: effect(1.4, -19, (into) => {
        run(into, [60, 64, 67, 72], 0.1, brass, { length: 0.3 });
        run(into, [72, 79, 84], 0.12, pluck, { at: 0.4 });
        thump(into, { at: 0.4 });
        sparkle(into, 0.4, 0.8, 9);
      }),
    },
  }),
  art('slot_snakes_rewards', {}),
];
