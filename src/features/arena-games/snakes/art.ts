import { landscape } from '../../../../assets/faces/landscape.ts';
import { songIn } from '../../../../assets/faces/song.ts';
import { art, drawEach, drawing, icon, symbolDrawing } from '../../../../assets/package.ts';
import { brass, hat, mallet, pluck, reed, run, sparkle, thump } from '../../../../assets/sounds/instruments.ts';
import { effect, play } from '../../../../assets/sounds/track.ts';
import { connectorLength } from '../board-games/look.ts';
import { basket, border, cobra, die, fan, goalSquare, parasol, peacock, preview, rope, ropeBasket, snake, square } from './palace.art.ts';
import { cellSize } from './theme.ts';

const grounds = { 0: ['#c8345c', '#98184c'], 1: ['#28809c', '#14547c'], 2: ['#4c9c4c', '#1c6c50'], 3: ['#9c54c0', '#602c94'] } as const;
const woven = (draw: () => string) => drawing(cellSize, cellSize, draw, { over: 0 });

export default [
  art('SnlGame', {
    pictures: {
      ...landscape('court', { machine: 26, scenery: 'courtyard', light: 'golden afternoon' }),
      'cell-0': woven(() => square(grounds[0], '#ffd86a')),
      'cell-1': woven(() => square(grounds[1], '#ffe9a8')),
      'cell-goal': woven(goalSquare),
      border: drawing(120, 120, border, { over: 8, slice: [30, 30, 30, 30] }),
      rope: drawing(48, connectorLength, rope, { over: 8 }),
      'rope-start': drawing(76, 76, ropeBasket, { over: 8 }),
      snake: drawing(48, connectorLength, snake, { over: 8 }),
      'snake-start': drawing(76, 76, cobra, { over: 8 }),
      fan: symbolDrawing(120, fan),
      peacock: symbolDrawing(240, peacock),
      die: symbolDrawing(140, () => die()),
      'die-5': symbolDrawing(90, () => die(5)),
      basket: symbolDrawing(110, basket),
      parasol: symbolDrawing(150, parasol),
      treasure: icon('treasure-chest', 110),
    },
    songs: { music: songIn('courtyard', 47, 108) },
    sounds: {
      step: effect(0.18, -27, (into) => pluck(into, { note: 74, length: 0.14 })),
      dice: effect(0.6, -23, (into) => {
        for (const at of [0, 0.08, 0.15, 0.25, 0.38, 0.5]) hat(into, { at, level: 0.9, band: 2200 });
      }),
      rope: effect(1.2, -20, (into) => run(into, [62, 63, 66, 67, 69, 70, 73, 74], 0.09, reed, { length: 0.12 })),
      snake: effect(1, -21, (into) => {
        play(into, { wave: 'noise', length: 0.8, attack: 0.05, fall: 1.1, band: 6500, level: 0.5 });
        run(into, [74, 73, 70, 69, 66, 62], 0.1, reed, { at: 0.1, length: 0.1 });
      }),
      won: effect(2, -18, (into) => {
        run(into, [50, 57, 62, 66, 69, 74], 0.11, brass, { length: 0.28 });
        for (const at of [0, 0.22, 0.33, 0.55, 0.77, 0.88]) thump(into, { at, level: 0.7 });
        run(into, [74, 78, 81, 86], 0.1, mallet, { at: 0.7 });
        sparkle(into, 0.8, 1, 12);
      }),
    },
  }),
  // The lower bar fetches these before it opens the game.
  art('snakes_all', {
    pictures: drawEach(grounds, 'carpet-', (ground) => drawing(190, 120, () => preview(ground, '#ffe08a'), { over: 6 })),
  }),
  // Apart, since machines and the lower bar show them without the carpet.
  art('SnlGame/FeatureWidget', { pictures: { peacock: symbolDrawing(120, peacock), die: symbolDrawing(60, () => die(5)) } }),
];
