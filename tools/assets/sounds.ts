/** Sounds are the same in all texture sets, so they lie once beside these: `assets/sounds/<file>`. Packages share those that are alike. */

import { basename } from 'node:path/posix';
import type { Track } from '../../assets/sounds/track.ts';
import type { SoundEntry } from '../../src/engine/content/package.ts';
import type { Compose } from './compose.ts';
import { elsewhere } from './cores.ts';
import { naming } from './errors.ts';
import { hash, kept } from './kept.ts';
import { Sources } from './sources.ts';
import { isRough } from './textures.ts';

const tools = new URL('compose.ts', import.meta.url);
const version = new Sources().hashOf(['tools/assets/compose.ts']);
const keyOf = (track: Track) => hash(version, JSON.stringify(track));

/** Without an ending. The name changes with the sound, and carries its length in microseconds. */
export const soundPath = (name: string, track: Track) =>
  `sounds/${basename(name)}-${keyOf(track).slice(0, 10)}.d${Math.round(track.seconds * 1e6)}`;

/** For the manifest, which lies in `<set>W/<type>/<id>/<version>/<language>`. */
export function soundEntry(id: string, name: string, track: Track): SoundEntry {
  const path = '../'.repeat(4 + id.split('/').length) + soundPath(name, track);
  return { name, type: 'sound', urls: { 'audio/ogg': `${path}.ogg`, 'audio/mpeg': `${path}.mp3` } };
}

/** Tests get it in place of every sound. */
const beep: Track = { seconds: 0.3, loop: false, loudness: -30, room: [0, 0], tones: [{ note: 84 }] };

/** Gives the path of the compressed sound. */
export async function soundFile(name: string, written: Track, format: Compose['format']): Promise<string> {
  const track = isRough ? beep : written;
  const folder = await kept(`sound-${keyOf(track)}-${format}`, (folder) => {
    const task: Compose = { track, format, file: `${folder}/sound.${format}` };
    return naming(`The sound "${name}" can't be used`, () => elsewhere(tools, 'compose', task));
  });
  return `${folder}/sound.${format}`;
}
