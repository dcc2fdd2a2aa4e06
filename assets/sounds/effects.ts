import { bell, brass, chord, clink, crash, keys, mallet, pluck, run, sparkle, thump } from './instruments.ts';
import { effect, loop, play, type Sound, type Sounds } from './track.ts';

const numbered = <T>(name: string, list: readonly T[], make: (value: T, i: number) => Sound) =>
  Object.fromEntries(list.map((value, i) => [`${name}-${i + 1}`, make(value, i)]));

const rising = [72, 76, 79, 84, 88, 91, 96]; // C major: several sounds at once still fit

const reelStop = (note: number) =>
  effect(0.35, -21, (into) => {
    thump(into, { note: 58, to: 38, length: 0.1, level: 0.6 });
    play(into, { wave: 'noise', length: 0.045, band: 1500, level: 1.6 });
    mallet(into, { note: note + 12, length: 0.25, level: 0.5 });
  });
const scatter = (first: number) =>
  effect(1.1, -19, (into) => {
    thump(into, { level: 0.6 });
    run(into, rising.slice(first, first + 3), 0.06, bell, { level: 0.7 });
  });

/** What every screen may play. A feature's own sounds stand in its `art.ts`. */
export const effects: Sounds = {
  button: effect(0.12, -26, (into) => {
    play(into, { note: 72, to: 79, length: 0.07, fall: 4 });
    play(into, { wave: 'noise', length: 0.02, band: 2600, level: 0.5 });
  }),
  'popup-open': effect(0.7, -23, (into) => {
    play(into, { wave: 'noise', length: 0.28, attack: 0.12, fall: 2, band: 500, cutTo: 3000, level: 0.7 });
    run(into, [67, 72, 76], 0.06, mallet, { at: 0.1, level: 0.7 });
  }),
  'popup-close': effect(0.45, -25, (into) => {
    play(into, { wave: 'noise', length: 0.22, attack: 0.04, fall: 3, band: 2600, cutTo: 500, level: 0.7 });
    run(into, [72, 67], 0.06, mallet, { level: 0.6 });
  }),
  error: effect(0.5, -23, (into) => {
    play(into, { note: 67, wave: 'triangle', length: 0.24, fall: 4, cut: 2400 });
    play(into, { at: 0.13, note: 63, wave: 'triangle', length: 0.24, fall: 4, cut: 2400 });
  }),
  spin: effect(0.6, -22, (into) => {
    thump(into, { level: 0.5 });
    play(into, { wave: 'noise', length: 0.42, attack: 0.1, fall: 2.5, band: 400, cutTo: 3200, level: 0.9 });
    run(into, [67, 74, 79], 0.05, pluck, { level: 0.5, length: 0.2 });
  }),
  'reels-loop': loop(1.6, -27, (into) => {
    for (let i = 0; i < 32; i++)
      play(into, { at: i * 0.05, wave: 'noise', length: 0.025, band: i % 2 ? 1500 : 1900, level: 0.5, pan: Math.sin(i) * 0.5 });
    run(into, [60, 67, 72, 67, 62, 67, 74, 67, 64, 67, 76, 67, 62, 67, 74, 67], 0.1, pluck, { length: 0.16, level: 0.3 });
  }),
  ...numbered('reel-stop', [60, 62, 64, 67, 72], reelStop),
  ...numbered('scatter', [0, 1, 2], scatter),
  anticipation: effect(2, -20, (into) => {
    for (const off of [0, 0.1, 7])
      play(into, {
        wave: 'saw',
        note: 57 + off,
        to: 69 + off,
        length: 1.95,
        attack: 0.7,
        fall: 0,
        cut: 500,
        cutTo: 6000,
        level: 0.35,
        tremolo: [12, 0.6],
      });
    play(into, { wave: 'noise', length: 1.95, attack: 1.6, fall: 0, band: 2000, cutTo: 8000, level: 0.4 });
    for (let i = 0; i < 20; i++) thump(into, { at: i * 0.097, level: 0.1 + i * 0.015 });
  }),
  'speed-up-loop': effect(0.8, -28, (into) => {
    for (let i = 0; i < 24; i++)
      play(into, { at: i / 30, wave: 'noise', length: 0.02, band: i % 2 ? 2300 : 2900, level: 0.5, pan: Math.sin(i) * 0.5 });
    run(into, [72, 79, 84, 79, 74, 79, 86, 79], 0.1, pluck, { length: 0.14, level: 0.3 });
  }),
  ...numbered('line', [0, 1, 2, 3], (first) =>
    effect(0.6, -24, (into) => run(into, rising.slice(first, first + 3), 0.07, mallet, { level: 0.6 })),
  ),
  'win-1': effect(0.8, -21, (into) => run(into, rising.slice(0, 3), 0.08, bell, { level: 0.7 })),
  'win-2': effect(1.1, -20, (into) => {
    run(into, rising.slice(0, 5), 0.08, bell, { level: 0.7 });
    sparkle(into, 0.35, 0.4, 6);
  }),
  'win-3': effect(1.7, -19, (into) => {
    run(into, [72, 76, 79, 84, 79, 84, 88, 91], 0.08, bell, { level: 0.6 });
    chord(into, [60, 64, 67, 72], play, { at: 0.64, wave: 'saw', length: 0.8, fall: 3, cut: 2200, cutTo: 700, level: 0.2 });
    sparkle(into, 0.6, 0.8, 14);
  }),
  'big-win': effect(5, -15, (into) => {
    const fanfare: readonly (readonly [at: number, root: number, length: number])[] = [
      [0, 60, 0.26],
      [0.3, 60, 0.14],
      [0.45, 60, 0.14],
      [0.6, 65, 0.5],
      [1.2, 67, 0.5],
      [1.8, 72, 2],
    ];
    for (const [at, root, length] of fanfare) {
      chord(into, [root, root + 4, root + 7, root + 12], brass, { at, length, level: 0.5 });
      thump(into, { at, length: 0.3 });
      play(into, { at, note: root - 24, wave: 'triangle', length, fall: 1.5, level: 0.5 });
    }
    crash(into, { level: 0.35 });
    crash(into, { at: 1.8, length: 2.4 });
    run(into, [72, 76, 79, 84, 88, 91, 96, 91, 88, 91, 96, 100], 0.1, bell, { at: 1.9, level: 0.35 });
    sparkle(into, 1.9, 2.4, 40, 0.28);
  }),
  'count-loop': loop(0.8, -26, (into) => {
    for (let i = 0; i < 16; i++)
      clink(into, { at: i * 0.05, note: 86 + [0, 3, 5, 3][i % 4]!, level: i % 4 ? 0.4 : 0.6, pan: i % 2 ? 0.3 : -0.3 });
  }),
  coin: effect(0.35, -24, (into) => {
    clink(into, { note: 90 });
    clink(into, { at: 0.06, note: 95, level: 0.8 });
  }),
  coins: effect(1.3, -20, (into) => {
    sparkle(into, 0, 1, 26, 0.9);
    play(into, { wave: 'noise', length: 0.9, attack: 0.1, fall: 3, band: 5200, sharpness: 1, level: 0.12 });
  }),
  'level-up': effect(2.6, -17, (into) => {
    run(into, [60, 64, 67, 72, 76, 79], 0.09, keys, { level: 0.6 });
    for (const note of [60, 64, 67, 72]) brass(into, { at: 0.56, note, length: 1.3, fall: 2.5, level: 0.4 });
    thump(into, { at: 0.56, length: 0.3 });
    crash(into, { at: 0.56, level: 0.3 });
    run(into, [84, 88, 91, 96], 0.1, bell, { at: 0.6, level: 0.45 });
    sparkle(into, 0.7, 1.3, 20);
  }),
};
