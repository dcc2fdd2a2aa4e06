import { art, drawEach, drawing, symbolDrawing } from '../../../../assets/package.ts';
import { bell, brass, mallet, pluck, reed, run, sparkle, thump } from '../../../../assets/sounds/instruments.ts';
import { effect, play, type Track } from '../../../../assets/sounds/track.ts';
import { blossom, boat, frog, type Length, pad, ripple, scrap, squadron, stone, water, welcome } from './pond.art.ts';

const lengths: Readonly<Record<Length, Length>> = { 2: 2, 3: 3, 4: 4 };
const ribbit = (into: Track, at: number, note: number) => {
  for (const part of [0, 0.07])
    play(into, { at: at + part, wave: 'square', note, to: note + 9, length: 0.07, fall: 2, cut: 1300, tremolo: [44, 0.8], level: 0.5 });
};
const plop = (into: Track, at = 0) => {
  play(into, { at, note: 58, to: 82, length: 0.11, fall: 4, level: 0.9 });
  play(into, { at: at + 0.05, wave: 'noise', length: 0.22, fall: 5, band: 1400, cutTo: 500, level: 0.6 });
};

export default [
  art('Tumblefold', {
    pictures: {
      water: drawing(1600, 720, () => water(1600, 720), { over: 0, maxScale: 1 }),
      'water-upright': drawing(720, 1600, () => water(720, 1600), { over: 0, maxScale: 1 }),
      pad: symbolDrawing(104, pad),
      blossom: symbolDrawing(104, blossom),
      ripple: symbolDrawing(112, ripple),
      scrap: symbolDrawing(96, scrap),
      stone: symbolDrawing(72, stone),
      frog: symbolDrawing(250, frog),
      squadron: symbolDrawing(150, squadron),
      ...drawEach(lengths, 'boat-', (length) => drawing(length * 100, 100, () => boat(length), { over: 10 })),
    },
    songs: { music: { beatsAMinute: 92, root: 55, scale: 'major', lead: 'mallet', beat: 'hand', seed: 14, busy: 0.5 } },
    sounds: {
      throw: effect(0.4, -25, (into) => {
        ribbit(into, 0, 67);
        play(into, { at: 0.1, wave: 'noise', length: 0.24, attack: 0.06, fall: 3, band: 700, cutTo: 2600, level: 0.5 });
      }),
      miss: effect(0.5, -24, (into) => plop(into)),
      hit: effect(0.6, -21, (into) => {
        thump(into, { level: 0.8 });
        play(into, { wave: 'noise', length: 0.16, fall: 6, band: 3400, level: 0.9 }); // paper
        plop(into, 0.08);
        run(into, [67, 74], 0.08, mallet, { at: 0.06 });
      }),
      captured: effect(1.3, -19, (into) => {
        run(into, [60, 67, 72, 76], 0.09, brass, { length: 0.3 });
        ribbit(into, 0.5, 55);
        ribbit(into, 0.72, 60);
        sparkle(into, 0.4, 0.6, 8);
      }),
      squadron: effect(1.1, -23, (into) => {
        for (const [i, note] of [57, 61, 64].entries())
          play(into, {
            at: i * 0.08,
            wave: 'saw',
            note,
            to: note + 5,
            length: 0.8,
            attack: 0.2,
            fall: 1,
            cut: 900,
            tremolo: [30, 0.7],
            level: 0.4,
          });
        run(into, [76, 79, 83, 88], 0.11, pluck, { level: 0.4 });
      }),
      evening: effect(1.4, -26, (into) => {
        run(into, [62, 69, 74], 0.2, reed, { level: 0.5 });
        ribbit(into, 0.7, 64);
      }),
      charm: effect(1, -22, (into) => run(into, [74, 78, 81, 86, 90], 0.07, bell)),
    },
  }),
  // Apart, since lobby and machines show them without the arena.
  art('Tumblefold/FeatureWidget', { pictures: { logo: symbolDrawing(150, frog) } }),
  art('Tumblefold/MissionItem', { pictures: { stone: symbolDrawing(48, stone) } }),
  art('Tumblefold/WelcomePopup', { pictures: { pond: drawing(560, 300, welcome, { over: 0, maxScale: 1.5 }) } }),
];
