import { countingMs } from '../../src/machine/kit/counting.ts';
import {
  bell,
  block,
  brass,
  chord,
  clink,
  crash,
  type Instrument,
  keys,
  mallet,
  pluck,
  run,
  snare,
  sparkle,
  thump,
} from './instruments.ts';
import { effect, loop, play, type Sound, type Sounds } from './track.ts';

const numbered = <T>(name: string, list: readonly T[], make: (value: T, i: number) => Sound) =>
  Object.fromEntries(list.map((value, i) => [`${name}-${i + 1}`, make(value, i)]));

const rising = [72, 76, 79, 84, 88, 91, 96]; // C major: several sounds at once still fit

/** Seconds that popups count for: the last chord falls on that moment. */
const counted = countingMs / 1000;

/** The winning chord on brass, higher each time; the last one when the count ends. */
const fanfare = (up: number, lead: Instrument) =>
  effect(counted + 1.2, -15.5, (into) => {
    const calls: readonly (readonly [at: number, note: number, length: number])[] = [
      [0, 60, 0.26],
      [0.3, 60, 0.14],
      [0.45, 60, 0.14],
      [0.6, 64, 0.5],
      [1.2, 67, 0.26],
      [1.5, 67, 0.14],
      [1.65, 67, 0.14],
      [1.8, 72, 0.5],
      [counted, 72, 1.1],
    ];
    for (const [at, first, length] of calls) {
      const notes = [60, 64, 67, 72, 76, 79, 84].filter((note) => note >= first).map((note) => note + up);
      chord(into, notes.slice(0, 4), brass, { at, length, level: 0.5 });
      thump(into, { at, length: 0.3 });
      play(into, { at, note: 36 + up, wave: 'triangle', length, fall: 1.5, level: 0.5 });
    }
    crash(into, { level: 0.35 });
    crash(into, { at: counted, length: 1.1, level: 0.5 });
    const cascade = [72, 76, 79, 84, 88, 91, 96, 91].map((note) => note + up);
    run(into, cascade, 0.3, lead, { level: 0.25 });
    run(into, cascade, 0.08, bell, { at: counted, level: 0.3 });
    sparkle(into, 0.3, counted + 0.6, 24, 0.24);
  });

/** Joins a fanfare where a win is greater still: drums that roll towards the last chord, and a rain of coins. */
const cheer = (greatness: 1 | 2) =>
  effect(counted + 1.2, greatness === 1 ? -20.5 : -19, (into) => {
    const strokes = 24 * greatness;
    for (let i = 0; i < strokes; i++) {
      const part = i / strokes;
      snare(into, { at: counted * part, level: 0.08 + 0.3 * part, pan: i % 2 ? 0.3 : -0.3 });
    }
    // Between the blows of the fanfare: two at once would be louder than a device can play.
    for (const at of [0.9, 1.05, 2.1, 2.25]) thump(into, { at, length: 0.15, level: 0.7 });
    crash(into, { length: 1.2, level: 0.4 });
    crash(into, { at: counted, length: 1.1, level: 0.7 });
    sparkle(into, 0.1, counted + 0.9, 50 * greatness, 0.5);
  });

/** The chord of a win. It climbs with the count: so many times as fast, and as much higher. */
const counting = (key: number, speed: number) =>
  loop(0.8 / speed, -24, (into) => {
    const up = key + 12 * Math.log2(speed);
    for (let i = 0; i < 16; i++)
      clink(into, { at: (i * 0.05) / speed, note: 84 + up + [0, 4, 7, 4][i % 4]!, level: i % 4 ? 0.4 : 0.6, pan: i % 2 ? 0.3 : -0.3 });
  });

/** What has a pitch, so many semitones above C, and on the instrument that leads the music. */
export const pitchedEffects = (up = 0, lead: Instrument = bell): Sounds => {
  const notes = rising.map((note) => note + up);
  return {
    spin: effect(0.6, -21, (into) => {
      thump(into, { level: 0.12 }); // the reels begin at the same moment, and so may a bar of the music
      play(into, { wave: 'noise', length: 0.42, attack: 0.1, fall: 2.5, band: 400, cutTo: 3200, level: 0.9 });
      run(into, [67 + up, 72 + up, 79 + up], 0.05, pluck, { level: 0.5, length: 0.2 });
    }),
    ...numbered('reel-stop', [72, 76, 79, 84, 88], (note) =>
      effect(0.35, -21.5, (into) => {
        thump(into, { note: 58, to: 40, length: 0.12, level: 0.35 });
        play(into, { wave: 'noise', length: 0.06, band: 1500, level: 0.7 });
        mallet(into, { note: note + up, length: 0.3, level: 0.6 });
      }),
    ),
    // It lands with weight, and each one begins higher than the last.
    ...numbered('scatter', [0, 1, 2], (first) =>
      effect(1.1, -19, (into) => {
        thump(into, { length: 0.3, level: 1.1 });
        play(into, { wave: 'noise', length: 0.08, band: 900, level: 1.2 });
        run(into, notes.slice(first, first + 3), 0.06, bell, { at: 0.02, level: 0.7 });
      }),
    ),
    /** Less than the bet has come back. */
    'win-0': effect(0.5, -27, (into) => run(into, notes.slice(0, 2), 0.1, mallet, { level: 0.4 })),
    'win-1': effect(0.8, -20, (into) => run(into, notes.slice(0, 3), 0.08, lead, { level: 0.7 })),
    'win-2': effect(1.1, -19, (into) => {
      run(into, notes.slice(0, 5), 0.08, lead, { level: 0.7 });
      sparkle(into, 0.35, 0.4, 6);
    }),
    'win-3': effect(1.7, -17, (into) => {
      run(into, [...notes.slice(0, 4), ...notes.slice(2, 6)], 0.08, lead, { level: 0.6 });
      chord(into, [60 + up, 64 + up, 67 + up, 72 + up], brass, { at: 0.64, length: 0.8, fall: 3, level: 0.3 });
      sparkle(into, 0.6, 0.8, 14);
    }),
    // The last chord of such a win, when it has been counted.
    'counted-1': effect(0.7, -21, (into) => lead(into, { note: notes[3]!, level: 0.7 })),
    'counted-2': effect(0.9, -19, (into) => {
      chord(into, notes.slice(2, 5), lead, { level: 0.6 });
      sparkle(into, 0, 0.3, 5);
    }),
    'counted-3': effect(1.3, -17, (into) => {
      chord(into, [60 + up, 64 + up, 67 + up, 72 + up], brass, { length: 0.9, fall: 2, level: 0.45 });
      chord(into, notes.slice(3, 6), lead, { level: 0.4 });
      thump(into, { length: 0.3, level: 0.8 });
      sparkle(into, 0, 0.7, 14);
    }),
    /** Free spins or a bonus game: a blow, and what rises out of it. */
    'bonus-won': effect(1.9, -16, (into) => {
      thump(into, { note: 55, to: 28, length: 0.6, level: 1 });
      crash(into, { length: 1.5, level: 0.6 });
      chord(into, [48 + up, 55 + up, 60 + up, 64 + up], brass, { length: 1.3, fall: 2, level: 0.45 });
      run(into, [...notes, notes[6]! + 4], 0.09, lead, { at: 0.3, level: 0.5 });
      sparkle(into, 0.5, 1, 16);
    }),
    /** What a whole series has brought, counted up. */
    'series-won': effect(counted + 1.2, -16, (into) => {
      run(
        into,
        [48, 52, 55, 60, 64, 67, 72, 76, 79, 84, 88, 91].map((note) => note + up),
        0.2,
        keys,
        { level: 0.5 },
      );
      for (let i = 0; i < 20; i++) thump(into, { at: counted - 0.75 + i * 0.0375, level: 0.06 + i * 0.018 });
      chord(into, [60 + up, 64 + up, 67 + up, 72 + up], brass, { at: counted, length: 1.1, fall: 2, level: 0.45 });
      run(into, notes.slice(3), 0.08, lead, { at: counted, level: 0.4 });
      crash(into, { at: counted, length: 1.1, level: 0.35 });
      thump(into, { at: counted, length: 0.3 });
      sparkle(into, 1, 2.2, 30);
    }),
    'big-win': fanfare(up, lead),
    /** They join the fanfare where a win is greater still, and lead into each of its blows. */
    trumpets: effect(counted + 1.2, -22, (into) => {
      [0, 0.6, 1.2, 1.8, counted].forEach((at, i) => {
        const [note, tone] = [notes[Math.min(i, 3) + 1]!, { cut: 1600, cutTo: 4200, level: 0.5 }];
        brass(into, { ...tone, at, note, length: at === counted ? 1.1 : 0.4 });
        if (at < counted) brass(into, { ...tone, at: at + 0.45, note, length: 0.13 });
      });
    }),
    /** It peaks when the reel lands, which stops it; one that runs longer hears it hold its breath. */
    anticipation: effect(2.2, -20, (into) => {
      const peak = 1.25;
      for (const low of [48, 48.1, 55]) {
        const [note, voice] = [low + up, { wave: 'saw', fall: 0, level: 0.35, tremolo: [12, 0.6] } as const];
        play(into, { ...voice, note, to: note + 12, length: peak, attack: 0.7, cut: 500, cutTo: 6000 });
        play(into, { ...voice, at: peak - 0.03, note: note + 12, length: 0.95, attack: 0.03, fall: 1.5, cut: 6000, cutTo: 2500 });
      }
      play(into, { wave: 'noise', length: peak, attack: 1, fall: 0, band: 2000, cutTo: 8000, level: 0.4 });
      for (let i = 0; i < 22; i++) thump(into, { at: i * 0.097, level: 0.1 + Math.min(i, 13) * 0.02 });
    }),
    'level-up': effect(2.6, -17, (into) => {
      const at = 0.56;
      run(
        into,
        [60, 64, 67, 72, 76, 79].map((note) => note + up),
        0.09,
        keys,
        { level: 0.6 },
      );
      chord(into, [60 + up, 64 + up, 67 + up, 72 + up], brass, { at, length: 1.3, fall: 2.5, level: 0.4 });
      thump(into, { at, length: 0.3 });
      crash(into, { at, level: 0.3 });
      run(into, notes.slice(3), 0.1, bell, { at: 0.6, level: 0.45 });
      sparkle(into, 0.7, 1.3, 20);
    }),
    'popup-open': effect(0.7, -23, (into) => {
      play(into, { wave: 'noise', length: 0.28, attack: 0.12, fall: 2, band: 500, cutTo: 3000, level: 0.7 });
      run(into, [67 + up, 72 + up, 76 + up], 0.06, mallet, { at: 0.1, level: 0.7 });
    }),
    'popup-close': effect(0.45, -25, (into) => {
      play(into, { wave: 'noise', length: 0.22, attack: 0.04, fall: 3, band: 2600, cutTo: 500, level: 0.7 });
      run(into, [72 + up, 67 + up], 0.06, mallet, { level: 0.6 });
    }),
    ...numbered('line', [0, 1, 2, 3], (first) =>
      effect(0.6, -24, (into) => run(into, notes.slice(first, first + 3), 0.07, mallet, { level: 0.6 })),
    ),
    'count-loop': counting(up, 1),
    // For phones, which can't play the first one faster.
    'count-loop-2': counting(up, 1.2),
    'count-loop-3': counting(up, 1.4),
  };
};

/** What every screen may play. A feature's own sounds stand in its `art.ts`. */
export const effects: Sounds = {
  ...pitchedEffects(),
  button: effect(0.12, -26, (into) => {
    play(into, { note: 72, to: 79, length: 0.07, fall: 4 });
    play(into, { wave: 'noise', length: 0.02, band: 2600, level: 0.5 });
  }),
  /** A button that is switched off: knocking on wood. */
  refused: effect(0.16, -28, (into) => {
    block(into, { note: 69, to: 67 });
    block(into, { at: 0.07, note: 66, to: 64, level: 0.7 });
  }),
  error: effect(0.5, -23, (into) => {
    play(into, { note: 67, wave: 'triangle', length: 0.24, fall: 4, cut: 2400 });
    play(into, { at: 0.13, note: 63, wave: 'triangle', length: 0.24, fall: 4, cut: 2400 });
  }),
  'reels-loop': loop(1.6, -27, (into) => {
    for (let i = 0; i < 32; i++) {
      const tone = { at: i * 0.05, pan: Math.sin(i) * 0.5 };
      play(into, { ...tone, wave: 'noise', length: 0.045, fall: 3, band: i % 2 ? 900 : 1150, level: i % 4 ? 0.5 : 0.6 });
      if (i % 4 === 2) block(into, { ...tone, level: 0.14 });
    }
  }),
  'speed-up-loop': loop(0.8, -28, (into) => {
    for (let i = 0; i < 24; i++)
      play(into, { at: i / 30, wave: 'noise', length: 0.02, band: i % 2 ? 2300 : 2900, level: 0.5, pan: Math.sin(i) * 0.5 });
    for (let i = 0; i < 16; i++) block(into, { at: i * 0.05, level: i % 4 ? 0.12 : 0.2, pan: i % 2 ? 0.3 : -0.3 });
  }),
  coin: effect(0.35, -24, (into) => {
    clink(into, { note: 90 });
    clink(into, { at: 0.06, note: 95, level: 0.8 });
  }),
  /** They leave, and will arrive one by one. */
  'coins-fly': effect(0.6, -25, (into) => {
    play(into, { wave: 'noise', length: 0.45, attack: 0.12, fall: 2.5, band: 900, cutTo: 4200, level: 0.7 });
    sparkle(into, 0, 0.35, 7, 0.5);
  }),
  coins: effect(1.3, -20, (into) => {
    sparkle(into, 0, 1, 26, 0.9);
    play(into, { wave: 'noise', length: 0.9, attack: 0.1, fall: 3, band: 5200, sharpness: 1, level: 0.12 });
  }),
  'mega-win': cheer(1),
  'epic-win': cheer(2),
};
