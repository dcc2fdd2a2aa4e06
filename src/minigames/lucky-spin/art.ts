import { art, drawing, icon } from '../../../assets/package.ts';
import { bell, brass, chord, clink, crash, mallet, run, sparkle, thump } from '../../../assets/sounds/instruments.ts';
import { effect, play } from '../../../assets/sounds/track.ts';
import { wrappings } from './look.ts';
import { bow, party, present, presentHeight, presentWidth, spinKnob } from './present.art.ts';

export default Object.entries(wrappings).map(([tag, { theme, icons }]) =>
  art(tag, {
    pictures: {
      party: drawing(1600, 720, () => party(theme, 1600, 720), { over: 0, maxScale: 1 }),
      'party-upright': drawing(720, 1600, () => party(theme, 720, 1600), { over: 0, maxScale: 1 }),
      present: drawing(presentWidth, presentHeight, () => present(theme), { over: 14 }),
      bow: drawing(320, 184, () => bow(theme), { over: 12 }),
      knob: drawing(220, 220, () => spinKnob(theme), { over: 10 }),
      ...Object.fromEntries(icons.map((name, i) => [`icon-${i}`, icon(name, 116)])),
    },
    sounds: {
      spin: effect(2, -24, (into) => run(into, [60, 64, 67, 72, 67, 64, 60, 64, 67, 72, 67, 64, 60, 64, 67, 72], 0.11, mallet)),
      stop: effect(0.4, -20, (into) => {
        thump(into, { level: 0.4 });
        play(into, { wave: 'noise', length: 0.1, band: 1800, fall: 3, level: 1 });
        clink(into, { note: 76, level: 0.7 });
      }),
      win: effect(1.6, -18, (into) => {
        chord(into, [60, 64, 67, 72], brass);
        run(into, [72, 76, 79, 84], 0.09, bell, { at: 0.3 });
        sparkle(into, 0.5, 0.8, 12);
      }),
      jackpot: effect(2, -16, (into) => {
        crash(into, { level: 0.4 });
        run(into, [72, 74, 76, 79, 84, 88, 91, 96], 0.1, bell);
      }),
    },
  }),
);
