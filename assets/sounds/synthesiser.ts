/*
 * Turns a track's tones into stereo samples. `synthesise` adds each tone to two empty channels,
 * lays the room over them, and only then sets the loudness and looks for faults, so the echo
 * counts in both. Waves are made once per distinct tone and kept for the length of one call. In a
 * loop, tones and echo run around the end into the start.
 */
import { random } from '../draw/random.ts';
import { faultsOf, master } from './loudness.ts';
import { rate, type Samples } from './samples.ts';
import type { Tone, Track } from './track.ts';

/** The finished sound. One that would disturb is an error. */
export function synthesise({ seconds, loop, loudness, room, tones }: Track): Samples {
  const channel = () => new Float64Array(Math.round(seconds * rate));
  const samples = { left: channel(), right: channel(), loop };
  const made = new Map<string, Float32Array>();
  tones.forEach((tone, i) => addTone(samples, tone, i, made));
  addRoom(samples, ...room);
  master(samples, loudness);
  const faults = faultsOf(samples, loudness);
  if (faults.length) throw new Error(`It ${faults.join(' and ')}.`);
  return samples;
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

/** Each noise hisses differently, and the same way every time. After so many it may begin again. */
const hisses = 6;

/** Music repeats most of its tones, and a wave that has been made is only added again. */
function addTone(into: Samples, { at = 0, level = 1, pan = 0, ...sound }: Tone, index: number, made: Map<string, Float32Array>): void {
  const seed = sound.wave === 'noise' ? 1 + (index % hisses) : 0;
  // Time, level and pan are left out of the key, so tones that differ only in these share one
  // wave. The seed is part of it, or all noises with equal settings would hiss alike.
  const key = `${seed}${JSON.stringify(sound)}`;
  let wave = made.get(key);
  if (!wave) made.set(key, (wave = waveOf(sound, seed)));

  const [size, start] = [into.left.length, Math.round(at * rate)];
  // The squares of both gains add up to `level` squared, so a tone keeps its power wherever it
  // stands: pan 0 gives 0.707 to each side, pan -1 gives 1 and 0.
  const [toLeft, toRight] = [level * Math.cos(((pan + 1) * Math.PI) / 4), level * Math.sin(((pan + 1) * Math.PI) / 4)];
  // A loop takes the whole wave, which wraps around; any other sound cuts it off at its end.
  const count = into.loop ? wave.length : Math.min(wave.length, size - start);
  for (let i = 0, place = start % size; i < count; i++, place++) {
    if (place === size) place = 0;
    into.left[place]! += wave[i]! * toLeft;
    into.right[place]! += wave[i]! * toRight;
  }
}

function waveOf(tone: Omit<Tone, 'at' | 'level' | 'pan'>, seed: number): Float32Array {
  const { note = 60, to = note, length = 0.3, wave = 'sine', attack = 0.003, fall = 5 } = tone;
  const { cut, band, cutTo = cut ?? band ?? 0, sharpness = band ? 2 : 0.7, bend, tremolo } = tone;
  const count = Math.round(length * rate);
  const made = new Float32Array(count);
  const hiss = random(seed);
  // Multiplied in once a sample, this leaves `exp(-fall)` at the end: a fall of 5 dies to 0.7 %,
  // and 0 holds.
  const dying = Math.exp(-fall / count);
  const dulling = Math.exp((-1.6 * fall) / count);
  // In samples: a tone of 0.3 s fades over its last 0.03 s, one of 0.08 s over its last quarter,
  // so none ends in a click.
  const fadeOut = Math.min(0.03, length / 4) * rate;
  const filtered = cut ?? band;
  let [phase, second, low, mid, g, d, loud, bright] = [0, 0, 0, 0, 0, 0, 1, bend?.[1] ?? 0];
  for (let i = 0; i < count; i++) {
    // Powers and tangents are slow, so pitch and filter move only every 16 samples.
    if (i % 16 === 0) {
      d = hertz(note + ((to - note) * i) / count) / rate;
      // The filter glides by equal ratios. The cap stays below half the sample rate, where the
      // tangent would run off to infinity.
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
      // `low` and `mid` carry the filter's state from sample to sample, so the three results must
      // be worked out in this order before both are updated.
      const high = (value - (1 / sharpness + g) * mid - low) / (1 + g / sharpness + g * g);
      const middle = g * high + mid;
      const lower = g * middle + low;
      [mid, low] = [g * high + middle, g * middle + lower];
      value = band ? middle / sharpness : lower;
    }
    // `attack` must be above 0: the first sample would otherwise be 0 / 0, and NaN.
    value *= loud * Math.min(1, i / rate / attack) * Math.min(1, (count - i) / fadeOut);
    loud *= dying;
    if (tremolo) value *= 1 - tremolo[1] * (0.5 + 0.5 * Math.cos((2 * Math.PI * tremolo[0] * i) / rate));
    made[i] = value;
  }
  return made;
}

/** A short room behind everything, so that dry voices sit together. A loop first hears its own end. */
function addRoom(into: Samples, wet: number, seconds: number): void {
  const echoes = [1116, 1277, 1422, 1617];
  for (const [channel, spread] of [
    [into.left, 0],
    [into.right, 23],
  ] as const) {
    // Each echo line reads this copy, as the channel already holds the echoes of the lines before.
    const dry = channel.slice();
    for (const echo of echoes) {
      const size = echo + spread;
      const line = new Float64Array(size);
      // Chosen so that an echo falls by 60 decibels in `seconds`: 1116 samples at 0.5 s keep 0.705
      // each time round.
      const keep = 10 ** ((-3 * size) / rate / seconds);
      let soft = 0;
      // A loop starts up to two seconds early on its own end, only to fill the line; nothing is
      // added to the channel until `i` reaches 0.
      for (let i = into.loop ? -Math.min(channel.length, 2 * rate) : 0, at = 0; i < channel.length; i++, at = (at + 1) % size) {
        const heard = line[at]!;
        soft = heard * 0.65 + soft * 0.35;
        line[at] = dry[i < 0 ? i + channel.length : i]! + soft * keep;
        if (i >= 0) channel[i]! += heard * wet * 0.5;
      }
    }
  }
}
