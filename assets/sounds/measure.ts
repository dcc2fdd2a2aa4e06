/** What can be said of music by reading it. */

import type { Tone, Track } from './track.ts';

interface Note {
  readonly note: number;
  /** In seconds. */
  readonly from: number;
  readonly to: number;
}

/** Drums slide, and have no pitch that could clash. */
export const hasPitch = ({ wave, note = 60, to = note }: Tone) => wave !== 'noise' && Math.abs(to - note) < 1;

/** Notes for as long as they are clearly heard: until they have lost 12 dB. */
const notesOf = ({ tones }: Track): Note[] =>
  tones.filter(hasPitch).map(({ at = 0, note = 60, to = note, length = 0.3, fall = 5 }) => ({
    note: Math.round(to),
    from: at,
    to: at + length * Math.min(1, 1.38 / (fall || 1e-9)),
  }));

/** The share of the beats on which two notes a semitone or a minor ninth apart sound together, for a sixteenth at least. */
export function rubbingBeats(track: Track): number {
  const { seconds, beat = 0.5 } = track;
  const notes = notesOf(track).sort((a, b) => a.from - b.from);
  const rubbing = new Set<number>();
  notes.forEach((one, i) => {
    for (let j = i + 1; j < notes.length && notes[j]!.from < one.to; j++) {
      const other = notes[j]!;
      const together = Math.min(one.to, other.to) - other.from;
      if (together >= beat / 4 && [1, 13].includes(Math.abs(one.note - other.note))) rubbing.add(Math.floor(other.from / beat));
    }
  });
  return rubbing.size / Math.round(seconds / beat);
}

/** Seconds until what one hums comes again: the highest note of each sixteenth. */
export function repeatsAfter(track: Track): number {
  const { seconds, beat = 0.5 } = track;
  const sixteenth = beat / 4;
  const size = Math.round(seconds / sixteenth);
  const highest = Array<number>(size).fill(0);
  for (const { note, from } of notesOf(track)) {
    const place = Math.round(from / sixteenth) % size;
    highest[place] = Math.max(highest[place]!, note);
  }
  const played = highest.filter((note) => note > 0).length;
  const comesAgain = (shift: number) => highest.filter((note, i) => note > 0 && note === highest[(i + shift) % size]).length > 0.9 * played;
  for (let shift = 4; shift < size; shift += 4) if (comesAgain(shift)) return shift * sixteenth;
  return seconds;
}

/** How much is played on each sixteenth. After three bars of four beats, or four of three, it begins again. */
export function rhythmOf({ beat = 0.5, tones }: Track): number[] {
  const rhythm = Array<number>(48).fill(0);
  for (const { at = 0, level = 1 } of tones) rhythm[Math.round((at * 4) / beat) % 48]! += level;
  return rhythm;
}

/** 1 for the same rhythm, 0 for two that have nothing to do with each other. */
export function likeness(one: readonly number[], other: readonly number[]): number {
  const fromMean = (values: readonly number[]) => {
    const mean = values.reduce((sum, value) => sum + value, 0) / values.length;
    return values.map((value) => value - mean);
  };
  const [a, b] = [fromMean(one), fromMean(other)];
  const product = (x: readonly number[], y: readonly number[]) => x.reduce((sum, value, i) => sum + value * y[i]!, 0);
  return product(a, b) / Math.sqrt(product(a, a) * product(b, b));
}
