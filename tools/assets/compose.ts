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

/** Makes a sound and compresses it. */
export async function compose({ track, format, file }: Compose): Promise<void> {
  const { left, right } = synthesise(track);
  const whole = track.isMono ? [left.map((value, i) => (value + right[i]!) / 2)] : [left, right];
  const channels = track.isSoft ? whole.map(halved) : whole;
  const encoder = await (format === 'ogg' ? createOggEncoder() : createMp3Encoder());
  const isMusic = track.beat !== undefined; // it is long, and plays softly under everything else
  const vbrQuality = format === 'ogg' ? (isMusic ? -1 : track.isMono ? -0.5 : 0) : isMusic ? 9.4 : 8;
  encoder.configure({ channels: channels.length as 1 | 2, sampleRate: track.isSoft ? rate / 2 : rate, vbrQuality });
  const start = encoder.encode(channels.map((channel) => Float32Array.from(channel))).slice();
  writeFileSync(file, Buffer.concat([start, encoder.finalize()]));
}

const reach = 24; // samples
/** A low-pass below half of what so many samples can carry. */
const weights = Array.from({ length: 2 * reach + 1 }, (_, i) => {
  const x = i - reach;
  const window = 0.5 + 0.5 * Math.cos((Math.PI * x) / (reach + 1));
  return x === 0 ? 0.46 : (window * Math.sin(0.46 * Math.PI * x)) / (Math.PI * x);
});
/** Every second sample of a loop. */
function halved(channel: Float64Array): Float64Array {
  const size = channel.length;
  return Float64Array.from({ length: Math.floor(size / 2) }, (_, i) =>
    weights.reduce((sum, weight, k) => sum + weight * channel[(2 * i + k - reach + size) % size]!, 0),
  );
}
