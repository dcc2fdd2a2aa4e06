import { landscape } from '../../../../assets/faces/landscape.ts';
import { songIn } from '../../../../assets/faces/song.ts';
import { art, drawEach, drawing, symbolDrawing } from '../../../../assets/package.ts';
import { bell, brass, clink, hat, mallet, run, sparkle, thump } from '../../../../assets/sounds/instruments.ts';
import { effect, play } from '../../../../assets/sounds/track.ts';
import { die, flamingo, floor, gap, neon, skate, tile, tileNames } from './rink.art.ts';

const faces = Object.fromEntries([1, 2, 3, 4, 5, 6].map((face) => [String(face), face]));

export default [
  art('RollerWins', {
    pictures: {
      ...landscape('diner', { machine: 52, scenery: 'diner', light: 'mint afternoon' }),
      floor: drawing(806, 536, () => floor(806, 536), { over: 10, maxScale: 1.5 }),
      'floor-upright': drawing(640, 880, () => floor(640, 880), { over: 10, maxScale: 1.5 }),
      ...drawEach(Object.fromEntries(tileNames.map((name) => [name, name])), 'tile-', (name) =>
        drawing(126, 112, () => tile(name), { over: 10 }),
      ),
      gap: drawing(126, 112, gap),
      neon: drawing(400, 136, neon, { over: 10 }),
      ...drawEach(faces, 'die-', (face) => symbolDrawing(190, () => die(face))),
      dice: symbolDrawing(110, () => die(5)),
      skate: symbolDrawing(104, skate),
      flamingo: symbolDrawing(300, flamingo),
    },
    songs: { music: songIn('diner', 58, 152) },
    sounds: {
      roll: effect(0.28, -27, (into) => {
        play(into, { wave: 'noise', length: 0.26, attack: 0.05, fall: 1.5, band: 900, cutTo: 2200, level: 0.7 });
        mallet(into, { at: 0.2, note: 76, length: 0.08, level: 0.6 });
      }),
      dice: effect(1.1, -20, (into) => {
        for (const [i, at] of [0, 0.09, 0.2, 0.34, 0.5, 0.7].entries()) {
          clink(into, { at, note: 62 + ((i * 7) % 12), level: 0.9 - i * 0.1 });
          thump(into, { at: at + 0.02, level: 0.5 - i * 0.05 });
        }
      }),
      lit: effect(0.5, -22, (into) => run(into, [76, 83, 88], 0.05, bell, { length: 0.2 })),
      won: effect(1.7, -18, (into) => {
        run(into, [60, 64, 67, 70, 72, 76], 0.09, brass, { length: 0.22 });
        for (let i = 0; i < 6; i++) hat(into, { at: i * 0.09 });
        sparkle(into, 0.5, 0.9, 12);
      }),
    },
  }),
  // Apart, since the panels show it without the rink.
  art('RollerWins/FeatureWidget', { pictures: { flamingo: symbolDrawing(150, flamingo), skate: symbolDrawing(56, skate) } }),
  art('RollerWins/Notification', { pictures: { flamingo: symbolDrawing(130, flamingo) } }),
];
