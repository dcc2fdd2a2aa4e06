/**
 * A sound is written down as tones, and `synthesiser.ts` turns these into samples. Times are seconds, notes are MIDI numbers
 * (60 = middle C, 12 = one octave), levels are relative within a sound.
 */

/** The tones of a sound. A loop is a ring: what rings on past its end is heard at its start. */
export interface Track {
  readonly seconds: number;
  readonly loop: boolean;
  /** As ears weigh it, in decibels. */
  readonly loudness: number;
  /** The echo behind everything. */
  readonly room: readonly [wet: number, seconds: number];
  /** One channel, which is a third less to download. */
  readonly isMono?: boolean;
  /** It plays beneath everything else, and nobody misses its highest treble: half the samples are enough. */
  readonly isSoft?: boolean;
  /** Of music: seconds from one beat to the next. */
  readonly beat?: number;
  readonly tones: Tone[];
}
/** Writes its track when somebody needs it. */
export type Sound = () => Track;
export type Sounds = Readonly<Record<string, Sound>>;

export interface Tone {
  readonly at?: number;
  readonly note?: number;
  /** The pitch slides there. */
  readonly to?: number;
  readonly length?: number;
  readonly wave?: 'sine' | 'triangle' | 'saw' | 'square' | 'noise';
  readonly attack?: number;
  /** How fast it dies away: 0 holds, 5 is plucked, 9 dry. */
  readonly fall?: number;
  readonly level?: number;
  /** From -1, left, to 1. */
  readonly pan?: number;
  /** Low-pass in hertz. */
  readonly cut?: number;
  /** Band-pass in hertz. */
  readonly band?: number;
  /** Where low-pass or band-pass move to. */
  readonly cutTo?: number;
  readonly sharpness?: number;
  /** Bends the tone with a second one, which makes bells. */
  readonly bend?: readonly [ratio: number, depth: number];
  readonly tremolo?: readonly [perSecond: number, depth: number];
}

export const play = (into: Track, tone: Tone): void => void into.tones.push(tone);

const written =
  (loop: boolean) =>
  (seconds: number, loudness: number, write: (into: Track) => void): Sound =>
  () => {
    const into: Track = { seconds, loop, loudness, room: [0.1, 0.5], tones: [] };
    write(into);
    return into;
  };
/** `loudness`: -26 for a click, -20 for a win, -15 for a fanfare. */
export const effect = written(false);
/** An effect that goes on until somebody stops it. */
export const loop = written(true);
