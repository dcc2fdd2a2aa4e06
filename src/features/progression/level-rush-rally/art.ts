import { art, drawing, icon, symbolDrawing } from '../../../../assets/package.ts';
import { bell, chord, run } from '../../../../assets/sounds/instruments.ts';
import { effect } from '../../../../assets/sounds/track.ts';
import { board, circuit, finishLine, podium, racer, timesUp, wheel } from './rally.art.ts';

export default [
  art('LevelRushRallyIcon', { pictures: { logo: symbolDrawing(110, racer), car: icon('racing-car', 110) } }),
  art('LevelRushRally', {
    pictures: {
      hero: symbolDrawing(332, racer),
      circuit: drawing(1160, 606, () => circuit(1160, 606), { over: 0, maxScale: 1 }),
      podium: drawing(236, 154, () => podium(false)),
      'podium-gold': drawing(236, 154, () => podium(true)),
      'finish-line': drawing(560, 28, () => finishLine(560), { over: 0 }),
      'board-1': symbolDrawing(170, () => board(1)),
      'board-2': symbolDrawing(170, () => board(2)),
      'board-3': symbolDrawing(170, () => board(3)),
      wheel: symbolDrawing(96, wheel),
      'times-up': symbolDrawing(220, timesUp),
    },
    sounds: {
      podium: effect(1, -22, (into) => run(into, [60, 64, 67, 72, 76], 0.06, bell)),
      winner: effect(1.8, -18, (into) => {
        run(into, [67, 71, 74, 79, 83], 0.07, bell);
        chord(into, [67, 74, 79, 86], bell, { at: 0.42 });
      }),
    },
  }),
];
