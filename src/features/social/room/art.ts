/*
 * Gathers the pictures, music and sounds of the rooms into packages: the room itself, its entrance
 * in the lobby, and the frame of a progress bar. The drawing functions come from the neighbouring
 * art modules, and this one gives them sizes and names. Families such as cabinets, arrows and
 * emojis are made from small tables, so a new entry there adds a picture.
 */
import { at, path } from '../../../../assets/draw/svg.ts';
import { landscape } from '../../../../assets/faces/landscape.ts';
import { songIn } from '../../../../assets/faces/song.ts';
import { art, drawing, icon } from '../../../../assets/package.ts';
import { bell, chord, pluck, run } from '../../../../assets/sounds/instruments.ts';
import { effect } from '../../../../assets/sounds/track.ts';
import { figure } from './people/people.art.ts';
import { worldSize } from './plan.ts';
import {
  cabinet,
  fountain,
  liftDoor,
  liftFrame,
  palm,
  pointer,
  progressFrame,
  screenFrame,
  signArrow,
  stool,
  terrace,
} from './room.art.ts';

/**
 * The keys become picture names, so `heart` is `emoji-heart`. The characters controller builds the
 * same name from an emoji's id when it finds no picture of its own for it, so a renamed key has to
 * match those ids.
 */
const emojiIcons = {
  heart: 'red-heart',
  laugh: 'face-with-tears-of-joy',
  clap: 'clapping-hands',
  wow: 'star-struck',
  luck: 'four-leaf-clover',
  wave: 'waving-hand',
};
/**
 * Each colour becomes a picture named after its key, such as `cabinet-red`; the shape and size are
 * the same for all.
 */
const cabinets = { red: '#e8284c', blue: '#2468e0', green: '#22a84a', gold: '#f0a010', pink: '#f0489c', teal: '#10a0a8' };

/**
 * The terrace takes its size from `worldSize`, so the drawn floor and the plan of the room share
 * one measure. Drawings that need a colour are wrapped in a function, because `drawing` is given
 * something to call and not a finished picture. In `trigger` the comma lets the run and the chord
 * write into the same sound. The lift in the entrance is the big frame at 0.3: 560 by 620 becomes
 * exactly 168 by 186, so these numbers have to change together.
 */
export default [
  art('SocialLiftModule', {
    pictures: {
      ...landscape('day', { machine: 3, scenery: 'harbour', light: 'bright blue noon' }),
      ...landscape('dusk', { machine: 5, scenery: 'harbour', light: 'rose sunset' }),
      ...landscape('night', { machine: 9, scenery: 'city', light: 'violet night' }),
      terrace: drawing(...worldSize, terrace, { over: 0, maxScale: 1.5 }),
      fountain: drawing(300, 230, fountain, { over: 8 }),
      palm: drawing(190, 240, palm, { over: 8 }),
      stool: drawing(68, 72, stool, { over: 4 }),
      pointer: drawing(128, 64, pointer, { over: 6 }),
      screen: drawing(300, 190, screenFrame, { over: 8 }),
      'lift-frame': drawing(560, 620, liftFrame, { over: 10 }),
      'lift-door': drawing(200, 470, liftDoor, { over: 4 }),
      ...Object.fromEntries(
        Object.entries(cabinets).map(([name, colour]) => [`cabinet-${name}`, drawing(134, 246, () => cabinet(colour), { over: 8 })]),
      ),
      ...Object.fromEntries(
        Object.entries({ JOIN: '#3ec42a', HOT: '#f2344a', BONUS: '#ffbe1c' }).map(([name, colour]) => [
          `arrow-${name}`,
          drawing(64, 72, () => signArrow(colour), { over: 6 }),
        ]),
      ),
      ...Object.fromEntries(Object.entries(emojiIcons).map(([name, drawn]) => [`emoji-${name}`, icon(drawn, 72)])),
    },
    songs: { music: songIn('harbour', 64, 96) },
    sounds: {
      'lift-ding': effect(1.4, -18, (into) => run(into, [79, 84], 0.18, bell, { level: 0.5 })),
      step: effect(0.2, -30, (into) => pluck(into, { note: 64, level: 0.3 })),
      trigger: effect(
        1.8,
        -16,
        (into) => (run(into, [60, 64, 67, 72, 76], 0.09, bell, { level: 0.4 }), chord(into, [60, 67, 76], pluck, { at: 0.5 })),
      ),
    },
  }),
  // What the lobby shows of it, so that the rest stays on the server until somebody takes the lift.
  art('SocialLiftEntrance', {
    pictures: {
      lift: drawing(168, 186, () => at(0, 0, 0.3, liftFrame() + path('M280 42L306 78H254z', { fill: '#ffb02c' })), { over: 4 }),
      left: drawing(90, 112, () => at(0, 0, 0.6, figure(5)), { over: 4 }),
      right: drawing(90, 112, () => at(0, 0, 0.6, figure(1)), { over: 4 }),
    },
  }),
  art('social_room_progress_harbour', { pictures: { frame: drawing(420, 64, progressFrame, { over: 6 }) } }),
];
