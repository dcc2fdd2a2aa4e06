import { readdirSync, readFileSync } from 'node:fs';
import { songs } from '../../assets/sounds/songs.ts';
import type { SoundEntry } from '../../src/engine/content/package.ts';
import type { Compose } from './compose.ts';
import { elsewhere } from './cores.ts';
import { hash, kept } from './kept.ts';

const tools = new URL('compose.ts', import.meta.url);
const voices = readdirSync('assets/sounds')
  .filter((file) => file !== 'songs.ts')
  .map((file) => readFileSync(`assets/sounds/${file}`));
const version = hash(readFileSync(tools), ...voices);

/** A song is made anew when its own line has changed, all sounds when the voices have. */
export function keyOfSound(name: string): string {
  const song = songs[name.slice('music-'.length)];
  return `sound-${hash(version, name, JSON.stringify({ ...song, lead: song?.lead.name }))}`;
}

export async function soundOf(name: string): Promise<{ readonly entry: SoundEntry; readonly folder: string }> {
  const folder = await kept(keyOfSound(name), (folder) => elsewhere(tools, 'compose', { name, folder } satisfies Compose));
  return { entry: JSON.parse(readFileSync(`${folder}/sound.json`, 'utf8')) as SoundEntry, folder };
}
