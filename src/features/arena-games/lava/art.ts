import { landscape } from '../../../../assets/faces/landscape.ts';
import { songIn } from '../../../../assets/faces/song.ts';
import { art, drawing, icon, symbolDrawing } from '../../../../assets/package.ts';
import { brass, crash, run, sparkle } from '../../../../assets/sounds/instruments.ts';
import { effect, play } from '../../../../assets/sounds/track.ts';
import { bubble, crater, flame, hint, island, llama, racer, sea, stone } from './lava.art.ts';

const [width, height] = [196, 84];

export default [
  art('LavaQuest', {
    pictures: {
      ...landscape('volcano', { machine: 44, scenery: 'volcano', light: 'lava night' }),
      sea: drawing(1600, 620, () => sea(1600, 620), { over: 0, maxScale: 1 }),
      crater: drawing(560, 244, () => crater(560, 244), { over: 10 }),
      stone: drawing(width, height, () => stone(width, height), { over: 18 }),
      'stone-done': drawing(width, height, () => stone(width, height, ['#ffe08a', '#c8841c', '#5c3010']), { over: 18 }),
      island: symbolDrawing(230, island),
      llama: symbolDrawing(300, llama),
      bubble: symbolDrawing(44, bubble),
      flame: symbolDrawing(84, flame),
      hint: drawing(620, 330, () => hint(620, 330), { over: 14 }),
      flag: icon('chequered-flag', 90),
    },
    songs: { music: songIn('volcano', 12, 138) },
    sounds: {
      jump: effect(0.7, -21, (into) => {
        play(into, { wave: 'triangle', note: 62, to: 86, length: 0.28, fall: 1.5, level: 0.9 });
        play(into, { at: 0.62, wave: 'noise', length: 0.09, fall: 5, band: 1400, level: 0.7 });
      }),
      falls: effect(1.2, -19, (into) => {
        play(into, { note: 78, to: 46, length: 0.4, fall: 1, level: 0.6 });
        play(into, { at: 0.36, wave: 'noise', length: 0.8, attack: 0.02, fall: 2.5, band: 5200, cutTo: 1800, level: 1 });
        for (const at of [0.5, 0.64, 0.74]) play(into, { at, note: 40, to: 60, length: 0.08, fall: 3, level: 0.6 });
      }),
      won: effect(1.9, -18, (into) => {
        run(into, [57, 60, 64, 69, 72, 76], 0.1, brass, { length: 0.3 });
        crash(into, { at: 0.6, level: 0.3 });
        sparkle(into, 0.6, 1, 14);
      }),
    },
  }),
  // Apart, since machines and the hall show them without the arena.
  art('LavaQuest/FeatureWidget', { pictures: { llama: symbolDrawing(150, racer) } }),
  art('LavaQuest/List', {
    pictures: {
      stone: drawing(110, 54, () => stone(110, 54), { over: 14 }),
      island: symbolDrawing(110, island),
      llama: symbolDrawing(120, racer),
    },
  }),
];
