import { darker } from '../../../assets/draw/colours.ts';
import { oval } from '../../../assets/draw/shapes.ts';
import { line } from '../../../assets/draw/svg.ts';
import { art, drawEach, drawing, icon, symbolDrawing } from '../../../assets/package.ts';
import { bell, chord, clink, run, sparkle, thump } from '../../../assets/sounds/instruments.ts';
import { effect, play } from '../../../assets/sounds/track.ts';
import { caseFile, fern, ivy, laid, lens, moonlight, planks, study } from './study.art.ts';
import { paintedSize, sizeOf, things } from './study.ts';

const collected = effect(0.7, -22, (into) => run(into, [76, 83], 0.09, bell));

export default [
  art('HO', {
    pictures: {
      lens: symbolDrawing(200, lens),
      'case-file': symbolDrawing(190, caseFile),
      planks: drawing(640, 460, () => planks(640, 460), { over: 6, maxScale: 1 }),
      bulb: icon('light-bulb', 96),
      reels: icon('slot-machine', 96),
    },
    sounds: {
      collected,
      stamp: effect(0.7, -18, (into) => {
        thump(into, { level: 0.6 });
        play(into, { wave: 'noise', length: 0.14, band: 1500, fall: 4, level: 1 });
        clink(into, { at: 0.05, note: 72, level: 0.6 });
      }),
    },
  }),
  art('HO/MainScreen', {
    pictures: {
      'study-lying': drawing(...paintedSize('lying'), () => study('lying'), { over: 0, maxScale: 1 }),
      'study-upright': drawing(...paintedSize('upright'), () => study('upright'), { over: 0, maxScale: 1 }),
      ...drawEach(Object.fromEntries(things.map((name) => [name, name])), 'thing-', (name) =>
        symbolDrawing(sizeOf(name), () => laid(name)),
      ),
      fern: drawing(240, 200, fern, { over: 12 }),
      ivy: drawing(164, 110, ivy, { over: 10 }),
      moonlight: drawing(340, 420, moonlight, { over: 20, detail: 0.4, maxScale: 1 }),
      ring: drawing(150, 150, () => line(oval(75, 75, 66), darker('#ffcf3f', 0.4), 12) + line(oval(75, 75, 66), '#fff0a0', 6), { over: 4 }),
    },
    songs: { music: { beatsAMinute: 92, root: 57, scale: 'minor', lead: 'mallet', beat: 'soft', seed: 31, busy: 0.4 } },
    sounds: {
      collected,
      found: effect(0.9, -20, (into) => {
        clink(into, { note: 79 });
        chord(into, [72, 76, 79], bell, { at: 0.06 });
      }),
      hint: effect(1, -22, (into) => sparkle(into, 0, 0.6, 14)),
      miss: effect(0.3, -26, (into) => play(into, { wave: 'triangle', note: 69, to: 62, length: 0.16, fall: 3 })),
      tick: effect(0.2, -24, (into) => clink(into, { note: 88 })),
    },
  }),
];
