/*
 * Turns one tone of a tune or a beat into the one, two or three tones that make up its timbre, and
 * hands each to play with the track. The order of a spread decides who has the last word: what
 * stands before ...tone is a default that a caller may replace, what stands after it is fixed by
 * the instrument. Nothing is kept between calls: time, pitch and place come in with the tone, and
 * run, chord and sparkle set them for many notes.
 */
import { random } from '../draw/random.ts';
import { play, type Tone, type Track } from './track.ts';

export type Instrument = (into: Track, tone: Tone) => void;
/**
 * Has to follow ...tone in a spread, for its level replaces the caller's: 0.5 with a part of 0.25
 * becomes 0.125. A tone without a level counts as 1.
 */
const quieter = ({ level = 1 }: Tone, part: number) => ({ level: level * part });

export const bell: Instrument = (into, tone) => {
  play(into, { length: 0.9, fall: 6, bend: [3.5, 1.4], ...tone });
  play(into, { length: 0.5, fall: 7, ...tone, note: (tone.note ?? 60) + 12, ...quieter(tone, 0.25) });
};
export const mallet: Instrument = (into, tone) => {
  play(into, { length: 0.5, fall: 7, ...tone });
  // Here length stands after ...tone, so the knock two octaves up stays at 0.12 seconds however
  // long the note is.
  play(into, { fall: 9, ...tone, length: 0.12, note: (tone.note ?? 60) + 24, ...quieter(tone, 0.3) });
};
export const keys: Instrument = (into, tone) => {
  play(into, { length: 1.2, fall: 4, bend: [1, 0.9], ...tone });
  play(into, { fall: 8, bend: [7, 0.5], ...tone, length: 0.3, ...quieter(tone, 0.14) });
};
export const pluck: Instrument = (into, tone) =>
  play(into, { wave: 'saw', length: 0.4, fall: 5, cut: 3200, cutTo: 500, ...tone, ...quieter(tone, 0.7) });
export const reed: Instrument = (into, tone) =>
  play(into, { wave: 'square', length: 0.45, attack: 0.02, fall: 2.5, cut: 1800, cutTo: 900, ...tone, ...quieter(tone, 0.5) });
export const brass: Instrument = (into, tone) => {
  for (const off of [-0.07, 0.07]) {
    // The two waves lie 0.14 of a semitone apart and beat against each other. Each also ends on
    // its own pitch: a caller's to would draw both to the same one.
    const note = (tone.note ?? 60) + off;
    play(into, {
      wave: 'saw',
      length: 0.5,
      attack: 0.03,
      fall: 1.5,
      cut: 900,
      cutTo: 2600,
      ...tone,
      note,
      to: note,
      ...quieter(tone, 0.4),
    });
  }
};
export const steel: Instrument = (into, tone) => {
  play(into, { length: 0.6, fall: 5, bend: [2, 1.1], ...tone });
  play(into, { fall: 6, ...tone, length: 0.35, note: (tone.note ?? 60) + 12.06, ...quieter(tone, 0.35) });
};
export const celesta: Instrument = (into, tone) => {
  play(into, { length: 1, fall: 6, ...tone });
  play(into, { fall: 7, bend: [4, 0.6], ...tone, length: 0.5, note: (tone.note ?? 60) + 12, ...quieter(tone, 0.4) });
};
/** A plucked string that is bent a little as it begins. */
export const koto: Instrument = (into, tone) => {
  const { note = 60 } = tone;
  // Starts a quarter of a semitone high and settles on the note. That is less than one semitone,
  // so hasPitch in measure.ts still counts it as a note.
  play(into, { wave: 'saw', length: 0.9, fall: 7, cut: 5200, cutTo: 600, ...tone, note: note + 0.25, to: note, ...quieter(tone, 0.8) });
};
export const banjo: Instrument = (into, tone) =>
  play(into, { wave: 'saw', length: 0.22, fall: 8, cut: 6000, cutTo: 1600, ...tone, ...quieter(tone, 0.7) });
export const flute: Instrument = (into, tone) => {
  play(into, { wave: 'triangle', length: 0.4, attack: 0.05, fall: 1.2, tremolo: [5.5, 0.25], ...tone, ...quieter(tone, 0.9) });
  play(into, { ...tone, wave: 'noise', length: 0.12, attack: 0.02, band: 3200, ...quieter(tone, 0.12) });
};
export const accordion: Instrument = (into, tone) => {
  for (const off of [-0.06, 0.08])
    play(into, {
      wave: 'square',
      length: 0.3,
      attack: 0.02,
      fall: 1,
      cut: 3000,
      cutTo: 2200,
      ...tone,
      note: (tone.note ?? 60) + off,
      ...quieter(tone, 0.3),
    });
};
export const synth: Instrument = (into, tone) =>
  play(into, { wave: 'saw', length: 0.2, fall: 4, cut: 4500, cutTo: 900, ...tone, ...quieter(tone, 0.5) });
/**
 * These defaults win over those of brass, which spreads its tone after its own. The level is
 * lowered twice: 1 becomes 0.8 here, then 0.32 for each of the two waves.
 */
export const horn: Instrument = (into, tone) => brass(into, { length: 0.35, cut: 1200, cutTo: 3000, ...tone, ...quieter(tone, 0.8) });

/** What can play a tune or its chords. */
export const voices = { bell, mallet, pluck, reed, keys, steel, celesta, koto, banjo, flute, accordion, synth, horn };
/** These hold a note for as long as it is written; the others die away by themselves. */
export const held: ReadonlySet<keyof typeof voices> = new Set(['reed', 'horn', 'flute', 'accordion'] as const);

/**
 * The drums that aren't noise slide by two semitones or more unless a caller changes that. With
 * less than one, hasPitch would let them count as notes that can clash.
 */
export const thump: Instrument = (into, tone) => play(into, { note: 50, to: 28, length: 0.16, ...tone });
/**
 * The level is a default and no factor: a caller's level of 1 replaces 0.4 and doesn't scale it.
 */
export const hat: Instrument = (into, tone) => play(into, { wave: 'noise', length: 0.05, band: 8000, sharpness: 1.2, level: 0.4, ...tone });
export const crash: Instrument = (into, tone) =>
  play(into, { wave: 'noise', length: 1.6, band: 6500, cutTo: 4200, sharpness: 0.8, level: 0.5, ...tone });

export const snare: Instrument = (into, tone) => {
  play(into, { wave: 'noise', length: 0.13, band: 2200, sharpness: 0.7, fall: 5, ...tone });
  play(into, { ...tone, note: 58, to: 52, length: 0.08, ...quieter(tone, 0.5) });
};
export const block: Instrument = (into, tone) => play(into, { note: 87, to: 85, length: 0.06, fall: 7, ...tone, ...quieter(tone, 0.6) });
export const conga: Instrument = (into, tone) => play(into, { note: 69, to: 64, length: 0.16, fall: 5, ...tone });
export const shaker: Instrument = (into, tone) =>
  play(into, { wave: 'noise', length: 0.07, attack: 0.02, band: 6500, sharpness: 1, ...tone });
export const sleigh: Instrument = (into, tone) => {
  hat(into, { length: 0.12, ...tone });
  play(into, { ...tone, note: 109, to: 107, length: 0.1, ...quieter(tone, 0.12) });
};
export const drums = { thump, snare, block, conga, shaker, sleigh, hat };

/** One coin. */
export const clink: Instrument = (into, tone) => {
  // Each row holds semitones up, share of the level and seconds. From 92 the tones lie at 92, 97.3
  // and 103.8, the higher ones softer and shorter.
  for (const [up, part, length] of [
    [0, 1, 0.22],
    [5.3, 0.6, 0.16],
    [11.8, 0.4, 0.1],
  ] as const)
    play(into, { ...tone, note: (tone.note ?? 92) + up, length, ...quieter(tone, part) });
};
/** Many coins within a time. */
export function sparkle(into: Track, at: number, length: number, count: number, level = 0.3): void {
  const chance = random(count);
  // Four coins within 1 second from 2 start at 2, 2.25, 2.5 and 2.75, and their level sinks from
  // 0.3 to 0.165. With a count of 0 nothing is played or divided.
  for (let i = 0; i < count; i++)
    clink(into, {
      at: at + (length * i) / count,
      note: 88 + Math.floor(chance() * 5) * 2.4,
      level: level * (1 - (0.6 * i) / count),
      pan: chance() * 1.6 - 0.8,
    });
}

/** Notes one after the other. */
export const run = (into: Track, notes: readonly number[], apart: number, voice: Instrument, tone: Tone = {}) =>
  notes.forEach((note, i) => voice(into, { ...tone, note, at: (tone.at ?? 0) + i * apart, pan: Math.sin(i * 2) * 0.4 }));
/** Notes at once, from left to right. */
export const chord = (into: Track, notes: readonly number[], voice: Instrument, tone: Tone = {}) =>
  notes.forEach((note, i) => voice(into, { ...tone, note, pan: ((i / (notes.length - 1 || 1)) * 2 - 1) * 0.45 }));
