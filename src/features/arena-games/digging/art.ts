/*
 * Draws the pictures and composes the sounds of the garden by day, of the night garden and of the
 * mission item, and exports them as packages. Two small helpers, for a bark and for scratching
 * paws, write layers of sound into a track and are shared by several effects. The names are keys
 * that other code puts together from cell states and booster kinds, so renaming one here breaks a
 * lookup there.
 */
import { noto } from '../../../../assets/draw/noto.ts';
import { at } from '../../../../assets/draw/svg.ts';
import { landscape } from '../../../../assets/faces/landscape.ts';
import { songIn } from '../../../../assets/faces/song.ts';
import { art, drawing, icon, symbolDrawing } from '../../../../assets/package.ts';
import { bell, keys, mallet, run, sparkle, thump } from '../../../../assets/sounds/instruments.ts';
import { effect, play, type Track } from '../../../../assets/sounds/track.ts';
import { bed, detector, dog, greenery, hole, kennel, mound, signal, whistle } from './garden.art.ts';

/**
 * One bark is a saw tone that drops by 10 notes, from 55 to 45 by default, with a shorter burst of
 * noise on top. Both begin at the same moment and are over after 0.11.
 */
const bark = (into: Track, at: number, note = 55) => {
  play(into, { at, wave: 'saw', note, to: note - 10, length: 0.11, fall: 3, cut: 1500, cutTo: 600, level: 0.9 });
  play(into, { at, wave: 'noise', length: 0.06, fall: 5, band: 1100, level: 0.5 });
};
const scratch = (into: Track, times: number) => {
  // Strokes begin 0.07 apart and last 0.06, so they stay separate. Five of them end at 0.34. The
  // band steps through 900, 1400 and 1900 and starts over, while the side changes with each
  // stroke.
  for (let i = 0; i < times; i++)
    play(into, {
      at: i * 0.07,
      wave: 'noise',
      length: 0.06,
      fall: 4,
      band: 900 + (i % 3) * 500,
      cutTo: 2600,
      level: 0.8,
      pan: i % 2 ? 0.3 : -0.3,
    });
};

/**
 * The item numbers are cell states: put in cells.ts builds item-31 from state 31. The sounds find,
 * coins, bomb, night and dig are the names that soundOf returns.
 */
export default [
  art('DiggingDog', {
    pictures: {
      ...landscape('garden', { machine: 7, scenery: 'farm', light: 'summer sunbeams' }, greenery),
      bed: drawing(646, 472, () => bed(646, 472), { over: 14 }),
      mound: symbolDrawing(112, mound),
      hole: symbolDrawing(112, hole),
      signal: symbolDrawing(100, signal),
      dog: symbolDrawing(170, dog),
      kennel: symbolDrawing(200, kennel),
      biscuit: icon('cookie', 72),
      whistle: symbolDrawing(84, whistle),
      detector: symbolDrawing(84, detector),
      'item-10': icon('bone', 84),
      'item-11': icon('tennis', 84),
      'item-12': icon('running-shoe', 84),
      'item-13': icon('crown', 84),
      'item-31': icon('coin', 76),
      'item-32': icon('bomb', 84),
      'item-33': icon('four-leaf-clover', 84),
      'item-34': icon('full-moon-face', 84),
      'item-35': icon('treasure-chest', 92),
    },
    songs: { music: songIn('farm', 36, 118) },
    sounds: {
      dig: effect(0.6, -23, (into) => scratch(into, 5)),
      find: effect(0.8, -21, (into) => {
        // The bark ends at 0.11 and the tune is set to 0.1, so the two join without a gap.
        bark(into, 0);
        run(into, [67, 71, 74], 0.08, mallet, { at: 0.1 });
      }),
      coins: effect(0.7, -22, (into) => sparkle(into, 0, 0.5, 9)),
      bomb: effect(1, -17, (into) => {
        thump(into, { level: 0.5 });
        play(into, { wave: 'noise', length: 0.7, fall: 4, band: 1900, cutTo: 500, level: 1.6 });
      }),
      whistle: effect(0.9, -24, (into) => {
        for (const [i, note] of [91, 96].entries())
          play(into, { at: i * 0.2, note, length: 0.24, attack: 0.02, fall: 1, tremolo: [26, 0.5], level: 0.7 });
        // Three barks answer the whistle at 0.5, 0.62 and 0.74, each 4 notes higher: 52, 56, 60.
        // The last ends at 0.85, within the effect's 0.9.
        for (const i of [0, 1, 2]) bark(into, 0.5 + i * 0.12, 52 + i * 4);
      }),
      detector: effect(0.9, -25, (into) => run(into, [76, 76, 83, 83, 88], 0.13, keys, { length: 0.12 })),
      night: effect(1.6, -22, (into) => run(into, [62, 65, 69, 74, 77, 81], 0.16, bell, { level: 0.6 })),
      won: effect(1.4, -19, (into) => {
        // Two barks, the second ending at 0.27, lead into the tune at 0.26.
        for (const i of [0, 1]) bark(into, i * 0.16, 57);
        run(into, [60, 64, 67, 72, 76], 0.09, mallet, { at: 0.26 });
        sparkle(into, 0.6, 0.7, 10);
      }),
    },
  }),
  art('DiggingDog/BonusArena', {
    pictures: {
      ...landscape('night', { machine: 7, scenery: 'farm', light: 'violet night' }, greenery),
      moon: icon('full-moon-face', 200),
    },
    songs: { music: songIn('farm', 8, 76) },
  }),
  art('DiggingDog/MissionItem', {
    pictures: {
      logo: symbolDrawing(150, dog),
      biscuit: icon('cookie', 48),
      chase: drawing(420, 240, () => at(20, 20, 0.86, noto('dog-face')) + at(250, 80, 0.55, noto('bone')), { over: 10 }),
    },
  }),
];
