/*
 * Draws the pictures and composes the sounds of the claw machine, split into three packages so
 * that the preview and the mission item carry their own small sets. The arcade's package also
 * holds the music and the effects, which are played by package and key, as in SkuMachine/rope. The
 * scenes name the pictures the same way, so a renamed key has to change there too. Toys and badges
 * follow the lists of the theme.
 */
import { background } from '../../../../assets/draw/background.ts';
import { round } from '../../../../assets/draw/ui/buttons.ts';
import { landscape } from '../../../../assets/faces/landscape.ts';
import { themeOf } from '../../../../assets/faces/theme.ts';
import { art, drawEach, drawing, icon, symbolDrawing } from '../../../../assets/package.ts';
import { bell, clink, crash, keys, mallet, run, sparkle, thump } from '../../../../assets/sounds/instruments.ts';
import { effect, play } from '../../../../assets/sounds/track.ts';
import { cabinet, capsules, crab, glass, knuckle, pincer, shell } from './pier.art.ts';
import { levelColours, type toys as names } from './theme.ts';

/**
 * The type demands an icon for every toy of the theme. Pictures are named after the key and not
 * after the icon: dino is drawn with t-rex.
 */
const toys: Readonly<Record<(typeof names)[number], string>> = {
  bear: 'teddy-bear',
  duck: 'duck',
  robot: 'robot',
  rocket: 'rocket',
  unicorn: 'unicorn',
  dino: 't-rex',
  ball: 'volleyball',
  car: 'racing-car',
  octopus: 'octopus',
  crown: 'crown',
};

/**
 * Shared by the arcade and the preview, which adds a brass frame, so that both show the same
 * beach.
 */
const pier = { machine: 27, scenery: 'beach', light: 'magenta dusk' } as const;

export default [
  art('SkuMachine', {
    pictures: {
      ...landscape('pier', pier),
      cabinet: drawing(540, 590, () => cabinet(540, 590), { over: 14 }),
      capsules: drawing(466, 130, () => capsules(466, 130), { over: 0 }),
      glass: drawing(470, 340, () => glass(470, 340), { over: 12 }),
      pincer: symbolDrawing(92, pincer),
      knuckle: symbolDrawing(64, knuckle),
      crab: symbolDrawing(220, crab),
      shell: symbolDrawing(76, shell),
      ...drawEach(toys, 'toy-', (name) => icon(name, 96)),
      ...Object.fromEntries(levelColours.map((colour) => [`badge-${colour}`, drawing(84, 84, () => round(84, colour))])),
    },
    songs: { music: { beatsAMinute: 124, root: 65, scale: 'major', lead: 'mallet', beat: 'club', seed: 41, busy: 0.7 } },
    sounds: {
      rope: effect(0.7, -25, (into) => {
        for (let i = 0; i < 8; i++)
          play(into, { at: i * 0.075, wave: 'square', note: 64 - i, length: 0.05, fall: 3, cut: 2600, level: 0.6 });
      }),
      snap: effect(0.3, -20, (into) => {
        clink(into, { note: 80 });
        thump(into, { at: 0.03, level: 0.8 });
      }),
      drop: effect(0.6, -21, (into) => {
        // The toy bounces to rest: the gaps shrink from 0.2 through 0.12 to 0.08, the thumps fade
        // from 0.6 to 0.24 and the mallet falls from 67 to 61.
        for (const [i, at] of [0, 0.2, 0.32, 0.4].entries()) {
          thump(into, { at, level: 0.6 - i * 0.12 });
          mallet(into, { at, note: 67 - i * 2, level: 0.9 - i * 0.2 });
        }
      }),
      shuffle: effect(0.9, -24, (into) => {
        // Steps of 5 within 12 jumble the nine notes without repeating one: 64, 69, 74, 67, 72 and
        // so on.
        for (let i = 0; i < 9; i++) mallet(into, { at: i * 0.085, note: 64 + ((i * 5) % 12), length: 0.1, level: 0.5 });
      }),
      won: effect(0.8, -21, (into) => run(into, [72, 76, 79, 84], 0.07, keys, { length: 0.12 })),
      jackpot: effect(1.8, -18, (into) => {
        run(into, [60, 64, 67, 72, 76, 79, 84], 0.08, keys, { length: 0.14 });
        // The bells wait until 0.6 because the seventh note of the run before them starts at 0.48.
        run(into, [84, 88, 91], 0.12, bell, { at: 0.6 });
        crash(into, { at: 0.6, level: 0.25 });
        sparkle(into, 0.7, 0.9, 14);
      }),
    },
  }),
  // Apart, since the hall and the missions show them without the arcade.
  art('SkuMachine/Preview', {
    pictures: {
      crab: symbolDrawing(190, crab),
      pier: drawing(688, 484, () => background(themeOf({ ...pier, frame: 'brass' }), 688, 484), { over: 0, maxScale: 1 }),
    },
  }),
  art('SkuMachine/MissionItem', { pictures: { crab: symbolDrawing(150, crab), shell: symbolDrawing(48, shell) } }),
];
