import { art, drawEach, drawing, type Drawings, symbolDrawing } from '../../../assets/package.ts';
import { bell, chord, clink, pluck, run, sparkle, thump } from '../../../assets/sounds/instruments.ts';
import type { Song } from '../../../assets/sounds/music.ts';
import { effect, play, type Sound } from '../../../assets/sounds/track.ts';
import { cuttings } from './cuts.ts';
import { blast, bubble, cardOf, frame, ground, hero, hidden, set, snow, trail } from './puzzles.art.ts';
import { puzzles } from './puzzles.ts';

type Skin = keyof typeof cuttings;
const large = { over: 0, maxScale: 1 };

/** Each puzzle is a package of its own: who plays one needn't load the others. */
function ofSkin(skin: Skin, cards: Drawings, music: Song, opens: Sound) {
  const [width, height] = cuttings[skin].size;
  const pictures = {
    ground: drawing(1600, 720, () => ground(skin, 1600, 720), large),
    'ground-upright': drawing(720, 1600, () => ground(skin, 720, 1600), large),
    hidden: drawing(width, height, () => hidden(skin), { over: 0 }),
    frame: drawing(width + 48, height + 48, () => frame(skin), { over: 0 }),
    hero: symbolDrawing(230, () => hero(skin)),
    ...cards,
  };
  return art(`puzzle_game/${skin}`, { pictures, songs: { music }, sounds: { opens } });
}
const cardsOf = (skin: 'SHINY_GLIM_CITY' | 'CELEBRATIONS'): Drawings =>
  Object.fromEntries(
    cuttings[skin].cuts.map(({ box: [, , width, height] }, i) => [`card-${i}`, drawing(width, height, () => cardOf(skin, i), { over: 0 })]),
  );
const sets = Object.fromEntries(
  [150, 222].flatMap((width) => [
    [`snow-${width}`, drawing(width, 172, () => snow(width, 172), { over: 0 })],
    [`set-${width}`, drawing(width, 172, () => set(width, 172), { over: 0 })],
  ]),
);
const skins = Object.fromEntries(puzzles.map(({ skinType }) => [skinType, skinType]));

export default [
  art('puzzle_game', { pictures: { bubble: drawing(200, 132, bubble, { over: 10 }), blast: symbolDrawing(128, blast) } }),
  ofSkin(
    'SHINY_GLIM_CITY',
    cardsOf('SHINY_GLIM_CITY'),
    { beatsAMinute: 96, root: 57, scale: 'dorian', lead: 'mallet', beat: 'soft', seed: 31, busy: 0.4 },
    effect(0.7, -22, (into) => {
      play(into, { wave: 'noise', length: 0.16, fall: 2, band: 2400, cutTo: 900, level: 0.8 });
      clink(into, { at: 0.1, note: 74 });
      run(into, [72, 76, 79], 0.07, pluck, { at: 0.14 });
    }),
  ),
  ofSkin(
    'SHINYTV',
    sets,
    { beatsAMinute: 118, root: 60, scale: 'major', lead: 'pluck', beat: 'club', seed: 17, busy: 0.6 },
    effect(0.8, -24, (into) => {
      thump(into, { level: 0.5 });
      play(into, { wave: 'saw', note: 40, to: 88, length: 0.22, fall: 2, cut: 3000, level: 0.35 });
      chord(into, [76, 80, 83], bell, { at: 0.2 });
    }),
  ),
  ofSkin(
    'CELEBRATIONS',
    cardsOf('CELEBRATIONS'),
    { beatsAMinute: 126, root: 62, scale: 'lydian', lead: 'bell', beat: 'hand', seed: 8, busy: 0.65 },
    effect(0.8, -22, (into) => {
      play(into, { wave: 'noise', length: 0.06, fall: 3, band: 1200, level: 1.6 });
      run(into, [79, 83, 86], 0.06, bell, { at: 0.06 });
      sparkle(into, 0.14, 0.4, 9);
    }),
  ),
  art('puzzlegame_widget', { pictures: drawEach(skins, 'hero-', (skin) => symbolDrawing(190, () => hero(skin))) }),
  art('premade_fly_animation', { pictures: { trail: drawing(128, 128, trail, { over: 0 }) } }),
];
