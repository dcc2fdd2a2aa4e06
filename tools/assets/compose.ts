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
  const encoder = await (format === 'ogg' ? createOggEncoder() : createMp3Encoder());
  encoder.configure({ channels: 2, sampleRate: rate, vbrQuality: format === 'ogg' ? 0 : 8 });
  const start = encoder.encode([Float32Array.from(left), Float32Array.from(right)]).slice();
  writeFileSync(file, Buffer.concat([start, encoder.finalize()]));
}
