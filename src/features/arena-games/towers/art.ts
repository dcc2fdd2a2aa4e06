import { landscape } from '../../../../assets/faces/landscape.ts';
import { songIn } from '../../../../assets/faces/song.ts';
import { art, drawEach, drawing, icon, symbolDrawing } from '../../../../assets/package.ts';
import { bell, brass, clink, mallet, pluck, run, sparkle, thump } from '../../../../assets/sounds/instruments.ts';
import { effect, play } from '../../../../assets/sounds/track.ts';
import { flag, floor, green, hedgehog, type Owner, plot, roof } from './meadow.art.ts';

const owners: Readonly<Record<Owner, Owner>> = { blue: 'blue', green: 'green', pink: 'pink' };

export default [
  art('Towers', {
    pictures: {
      ...landscape('meadow', { machine: 19, scenery: 'tourney', light: 'fresh green noon' }),
      green: drawing(800, 430, () => green(800, 430), { over: 12, maxScale: 1 }),
      'green-upright': drawing(668, 750, () => green(668, 750), { over: 12, maxScale: 1 }),
      plot: drawing(150, 64, plot, { over: 10 }),
      floor: drawing(104, 62, floor, { over: 10 }),
      ...drawEach(owners, 'roof-', (owner) => drawing(124, 112, () => roof(owner), { over: 10 })),
      ...drawEach(owners, 'flag-', (owner) => symbolDrawing(80, () => flag(owner))),
      hedgehog: symbolDrawing(230, hedgehog),
      castle: icon('castle', 150),
    },
    songs: { music: songIn('tourney', 61, 104) },
    sounds: {
      grow: effect(0.9, -20, (into) => {
        for (const [i, at] of [0, 0.18, 0.34].entries()) {
          thump(into, { at, level: 0.7 });
          mallet(into, { at, note: 60 + i * 5, length: 0.12, level: 0.8 });
        }
        run(into, [72, 76, 79], 0.06, pluck, { at: 0.5 });
      }),
      snatch: effect(0.9, -20, (into) => {
        play(into, { wave: 'triangle', note: 84, to: 58, length: 0.3, fall: 1, level: 0.7 });
        clink(into, { at: 0.28, note: 70 });
        run(into, [67, 71, 74, 79], 0.06, brass, { at: 0.4, length: 0.14 });
      }),
      won: effect(1.9, -18, (into) => {
        run(into, [55, 60, 64, 67, 72, 76, 79], 0.1, brass, { length: 0.26 });
        run(into, [84, 88, 91], 0.1, bell, { at: 0.8 });
        sparkle(into, 0.8, 0.9, 12);
      }),
    },
  }),
  // Apart, since panels and missions show them without the meadow.
  art('Towers/FeatureWidget', { pictures: { hedgehog: symbolDrawing(150, hedgehog) } }),
  art('Towers/Plugins', {
    pictures: { hedgehog: symbolDrawing(120, hedgehog), flag: symbolDrawing(56, () => flag('blue')), castle: icon('castle', 120) },
  }),
];
