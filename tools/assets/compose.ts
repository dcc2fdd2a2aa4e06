import { writeFileSync } from 'node:fs';
import { createMp3Encoder, createOggEncoder } from 'wasm-media-encoders';
import { rate } from '../../assets/sounds/samples.ts';
import { synthesise } from '../../assets/sounds/synthesiser.ts';
import type { Track } from '../../assets/sounds/track.ts';

export interface Compose {
  readonly track: Track;
  readonly format: 'ogg' | 'mp3';
  readonly file: string;
}
// Each stream gets a number by chance; the same sound must give the same file.
Math.random = () => 0.5;

/** Samples a second: of what lies above half of that, music has 30 dB less than of all the rest. */
const musicRate = 24_000;
const softRate = 22_050;

/** Makes a sound and compresses it. */
export async function compose({ track, format, file }: Compose): Promise<void> {
  const { left, right } = synthesise(track);
  const whole = track.isMono ? [left.map((value, i) => (value + right[i]!) / 2)] : [left, right];
  const encoder = await (format === 'ogg' ? createOggEncoder() : createMp3Encoder());
  const isMusic = track.beat !== undefined; // it is long, and plays softly under everything else
  const sampleRate = track.isSoft ? softRate : isMusic ? musicRate : rate;
  const channels = sampleRate < rate ? whole.map((channel) => resampled(channel, sampleRate)) : whole;
  const vbrQuality = format === 'ogg' ? (isMusic ? -1 : track.isMono ? -0.5 : 0) : isMusic ? 9.4 : 8;
  // Left alone, MP3 would keep no hats and shakers.
  encoder.configure({ channels: channels.length as 1 | 2, sampleRate, outputSampleRate: sampleRate, vbrQuality });
  const start = encoder.encode(channels.map((channel) => Float32Array.from(channel))).slice();
  writeFileSync(file, Buffer.concat([start, encoder.finalize()]));
}

const reach = 24; // samples
/** A low-pass below half of so many samples a second, for what lies at `part` of the way from one sample to the next. */
const weightsAt = (part: number, sampleRate: number) =>
  Array.from({ length: 2 * reach + 1 }, (_, i) => {
    const x = i - reach - part;
    const window = 0.5 + 0.5 * Math.cos((Math.PI * x) / (reach + 1));
    const cut = (0.92 * sampleRate) / rate;
    return x === 0 ? cut : (window * Math.sin(cut * Math.PI * x)) / (Math.PI * x);
  });
/** A loop with fewer samples. */
function resampled(channel: Float64Array, sampleRate: number): Float64Array {
  const size = channel.length;
  const weights = new Map<number, readonly number[]>();
  return Float64Array.from({ length: Math.floor((size * sampleRate) / rate) }, (_, i) => {
    const past = (i * rate) % sampleRate; // of the last sample before it
    const first = (i * rate - past) / sampleRate - reach + size;
    if (!weights.has(past)) weights.set(past, weightsAt(past / sampleRate, sampleRate));
    return weights.get(past)!.reduce((sum, weight, k) => sum + weight * channel[(first + k) % size]!, 0);
  });
}
