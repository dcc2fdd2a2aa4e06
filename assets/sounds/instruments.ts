import { random } from '../draw/random.ts';
import { play, type Tone, type Track } from './track.ts';

export type Instrument = (into: Track, tone: Tone) => void;
const quieter = ({ level = 1 }: Tone, part: number) => ({ level: level * part });

export const bell: Instrument = (into, tone) => {
  play(into, { length: 0.9, fall: 6, bend: [3.5, 1.4], ...tone });
  play(into, { length: 0.5, fall: 7, ...tone, note: (tone.note ?? 60) + 12, ...quieter(tone, 0.25) });
};
export const mallet: Instrument = (into, tone) => {
  play(into, { length: 0.5, fall: 7, ...tone });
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
export const thump: Instrument = (into, tone) => play(into, { note: 50, to: 28, length: 0.16, ...tone });
export const hat: Instrument = (into, tone) => play(into, { wave: 'noise', length: 0.05, band: 8000, sharpness: 1.2, level: 0.4, ...tone });
export const crash: Instrument = (into, tone) =>
  play(into, { wave: 'noise', length: 1.6, band: 6500, cutTo: 4200, sharpness: 0.8, level: 0.5, ...tone });

/** One coin. */
export const clink: Instrument = (into, tone) => {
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
