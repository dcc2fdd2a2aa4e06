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
  const channels = track.isMono ? [left.map((value, i) => (value + right[i]!) / 2)] : [left, right];
  const encoder = await (format === 'ogg' ? createOggEncoder() : createMp3Encoder());
  const isMusic = track.beat !== undefined; // it is long, and plays softly under everything else
  const vbrQuality = format === 'ogg' ? (isMusic ? -1 : 0) : isMusic ? 9.4 : 8;
  encoder.configure({ channels: channels.length as 1 | 2, sampleRate: rate, vbrQuality });
  const start = encoder.encode(channels.map((channel) => Float32Array.from(channel))).slice();
  writeFileSync(file, Buffer.concat([start, encoder.finalize()]));
}
