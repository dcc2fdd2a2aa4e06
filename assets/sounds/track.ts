/**
 * Sounds are synthesised. Times are seconds, notes are MIDI numbers (60 = middle C, 12 = one octave), levels are
 * relative within a sound.
 */
import { random } from '../draw/random.ts';

export const rate = 44_100;

/** A piece of sound. A loop is a ring: what rings on past its end is heard at its start. */
export interface Track {
  readonly left: Float64Array;
  readonly right: Float64Array;
  readonly loop: boolean;
  /** Each noise hisses differently, and the same way every time. */
  seed: number;
}
export const track = (seconds: number, loop = false): Track => ({
  left: new Float64Array(Math.round(seconds * rate)),
  right: new Float64Array(Math.round(seconds * rate)),
  loop,
  seed: 1,
});

export interface Tone {
  readonly at?: number;
  readonly note?: number;
  /** The pitch slides there. */
  readonly to?: number;
  readonly length?: number;
  readonly wave?: keyof typeof waves | 'noise';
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

const hertz = (note: number) => 440 * 2 ** ((note - 69) / 12);
/** As `% 1`, which takes many times as long. */
const wrapped = (phase: number) => phase - Math.floor(phase);
/** Rounds the jump of a saw, which would whistle. */
const step = (phase: number, d: number) => (phase < d ? -((1 - phase / d) ** 2) : phase > 1 - d ? (1 - (1 - phase) / d) ** 2 : 0);
const waves = {
  sine: (phase: number) => Math.sin(2 * Math.PI * phase),
  triangle: (phase: number) => 1 - 4 * Math.abs(phase - 0.5),
  saw: (phase: number, d: number) => 2 * phase - 1 - step(phase, d),
  square: (phase: number, d: number) => (phase < 0.5 ? 1 : -1) + step(phase, d) - step(wrapped(phase + 0.5), d),
};

/** Adds one tone to the track. */
export function play(into: Track, tone: Tone): void {
  const { at = 0, note = 60, to = note, length = 0.3, wave = 'sine', attack = 0.003, fall = 5, level = 1, pan = 0 } = tone;
  const { cut, band, cutTo = cut ?? band ?? 0, sharpness = band ? 2 : 0.7, bend, tremolo } = tone;
  const [count, size, start] = [Math.round(length * rate), into.left.length, Math.round(at * rate)];
  const hiss = random(into.seed++);
  const [toLeft, toRight] = [level * Math.cos(((pan + 1) * Math.PI) / 4), level * Math.sin(((pan + 1) * Math.PI) / 4)];
  const dying = Math.exp(-fall / count);
  const dulling = Math.exp((-1.6 * fall) / count);
  const fadeOut = Math.min(0.03, length / 4) * rate;
  const filtered = cut ?? band;
  let [phase, second, low, mid, g, d, loud, bright] = [0, 0, 0, 0, 0, 0, 1, bend?.[1] ?? 0];
  for (let i = 0; i < count; i++) {
    if (i % 16 === 0) {
      d = hertz(note + ((to - note) * i) / count) / rate;
      if (filtered) g = Math.tan((Math.PI * Math.min(filtered * (cutTo / filtered) ** (i / count), 18_000)) / rate);
    }
    phase = wrapped(phase + d);
    let value: number;
    if (wave === 'noise') value = hiss() * 2 - 1;
    else if (bend) {
      second = wrapped(second + d * bend[0]);
      value = Math.sin(2 * Math.PI * phase + bright * Math.sin(2 * Math.PI * second));
      bright *= dulling;
    } else value = waves[wave](phase, d);
    if (filtered) {
      const high = (value - (1 / sharpness + g) * mid - low) / (1 + g / sharpness + g * g);
      const middle = g * high + mid;
      const lower = g * middle + low;
      [mid, low] = [g * high + middle, g * middle + lower];
      value = band ? middle / sharpness : lower;
    }
    value *= loud * Math.min(1, i / rate / attack) * Math.min(1, (count - i) / fadeOut);
    loud *= dying;
    if (tremolo) value *= 1 - tremolo[1] * (0.5 + 0.5 * Math.cos((2 * Math.PI * tremolo[0] * i) / rate));
    const place = into.loop ? (start + i) % size : start + i;
    if (place >= size) break;
    into.left[place]! += value * toLeft;
    into.right[place]! += value * toRight;
  }
}

/** A short room behind everything, so that dry voices sit together. A loop first hears its own end. */
export function room(into: Track, wet: number, seconds: number): void {
  const echoes = [1116, 1277, 1422, 1617];
  for (const [channel, spread] of [
    [into.left, 0],
    [into.right, 23],
  ] as const) {
    const dry = channel.slice();
    for (const echo of echoes) {
      const size = echo + spread;
      const line = new Float64Array(size);
      const keep = 10 ** ((-3 * size) / rate / seconds);
      let soft = 0;
      for (let i = into.loop ? -Math.min(channel.length, 2 * rate) : 0, at = 0; i < channel.length; i++, at = (at + 1) % size) {
        const heard = line[at]!;
        soft = heard * 0.65 + soft * 0.35;
        line[at] = dry[i < 0 ? i + channel.length : i]! + soft * keep;
        if (i >= 0) channel[i]! += heard * wet * 0.5;
      }
    }
  }
}
