/*
 * Packs the league's pictures and sounds into separate parts, so that each place loads only what
 * it shows. The same drawing, top, is made at 320, 120 and 210 for the board, the widget and the
 * banner. The last four parts are declared empty.
 */
import { landscape } from '../../../../assets/faces/landscape.ts';
import { art, symbolDrawing } from '../../../../assets/package.ts';
import { brass, pluck, run, sparkle } from '../../../../assets/sounds/instruments.ts';
import { effect, play } from '../../../../assets/sounds/track.ts';
import { top } from './top.art.ts';

export default [
  art('SpinnersLeague', {
    pictures: { ...landscape('stadium', { machine: 435, scenery: 'stadium', light: 'orange sunset' }), top: symbolDrawing(320, top) },
  }),
  // Apart, since machines and the lobby show them without the board.
  art('SpinnersLeague/Widget', {
    pictures: { top: symbolDrawing(120, top) },
    sounds: {
      up: effect(0.9, -21, (into) => {
        // The notes climb here and fall in the sound for down, so the two can be told apart by
        // ear.
        run(into, [67, 71, 74, 79], 0.07, brass, { length: 0.2 });
        sparkle(into, 0.25, 0.5, 6);
      }),
      down: effect(0.6, -25, (into) => run(into, [71, 67, 62], 0.12, pluck)),
      points: effect(0.4, -26, (into) => play(into, { wave: 'sine', note: 72, to: 84, length: 0.3, tremolo: [24, 0.6], level: 0.7 })),
    },
  }),
  art('SpinnersLeague/Banner', { pictures: { top: symbolDrawing(210, top) } }),
  art('spinners_league_welcome', {}),
  art('spinners_league_threshold', {}),
  art('spinners_league_no_rewards', {}),
  art('spinners_league_leader_board', {}),
];
