import { writeFileSync } from 'node:fs';
import { createMp3Encoder, createOggEncoder, type WasmMediaEncoder } from 'wasm-media-encoders';
import { makeSound } from '../../assets/sounds/sounds.ts';
import { rate } from '../../assets/sounds/track.ts';
import type { SoundEntry } from '../../src/engine/content/package.ts';

export interface Compose {
  readonly name: string;
  /** Gets a file for each format. */
  readonly folder: string;
}
// Each stream gets a number by chance; the same sound must give the same file.
Math.random = () => 0.5;
let encoders: Promise<readonly [WasmMediaEncoder<'audio/ogg'>, WasmMediaEncoder<'audio/mpeg'>]> | undefined;

/** Makes a sound and compresses it. Its length in microseconds is in the files' names. */
export async function compose({ name, folder }: Compose): Promise<void> {
  encoders ??= Promise.all([createOggEncoder(), createMp3Encoder()]);
  const [ogg, mp3] = await encoders;
  const { left, right } = makeSound(name);
  const channels = [Float32Array.from(left), Float32Array.from(right)];
  const file = `${name}.d${Math.round((left.length / rate) * 1e6)}`;
  ogg.configure({ channels: 2, sampleRate: rate, vbrQuality: 1 });
  mp3.configure({ channels: 2, sampleRate: rate, vbrQuality: 6 });
  const encode = (encoder: typeof ogg | typeof mp3) => Buffer.concat([encoder.encode(channels).slice(), encoder.finalize().slice()]);
  writeFileSync(`${folder}/${file}.ogg`, encode(ogg));
  writeFileSync(`${folder}/${file}.mp3`, encode(mp3));
  const entry: SoundEntry = { name, type: 'sound', urls: { 'audio/ogg': `${file}.ogg`, 'audio/mpeg': `${file}.mp3` } };
  writeFileSync(`${folder}/sound.json`, JSON.stringify(entry));
}
