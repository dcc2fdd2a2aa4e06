import { effects } from './effects.ts';
import { faultsOf, master } from './loudness.ts';
import { perform } from './music.ts';
import { songs } from './songs.ts';
import { room, track, type Track } from './track.ts';

const musicLoudness = -28;
const music = 'music-';

/** Every sound of the game; music is called `music-` and the name of its song. */
export const soundNames: readonly string[] = [...Object.keys(effects), ...Object.keys(songs).map((name) => music + name)];

/** The finished sound. One that would disturb is an error. */
export function makeSound(name: string): Track {
  const song = songs[name.slice(music.length)];
  const effect = effects[name];
  if (!effect && !song) throw new Error(`There is no sound "${name}". There are: ${soundNames.join(', ')}.`);

  const sound = effect ? track(effect.seconds, name.endsWith('-loop')) : perform(song!);
  if (effect) {
    effect.recipe(sound);
    room(sound, 0.1, 0.5);
  }
  const loudness = effect?.loudness ?? musicLoudness;
  master(sound, loudness);
  const faults = faultsOf(sound, loudness);
  if (faults.length) throw new Error(`The sound "${name}" ${faults.join(' and ')}.`);
  return sound;
}
