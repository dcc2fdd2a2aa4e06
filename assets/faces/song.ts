import { clamp } from '../../src/runtime/numbers.ts';
import type { SceneryName } from '../draw/background.ts';
import { bandIn, bands } from '../sounds/bands.ts';
import type { Song } from '../sounds/music.ts';
import type { Face } from './face.ts';

/** The slowest and the fastest tune of a face, in beats a minute. */
const [slowest, fastest] = [84, 126];

/** What a machine plays: its tune, on the band of its scenery and as fast as that band likes it. */
export function songOf({ scenery, tune }: Pick<Face, 'scenery' | 'tune'>): Song {
  const { beatsAMinute, root, seed, band = bandIn(scenery) } = tune;
  const [from, to] = bands[band].tempo;
  const haste = clamp((beatsAMinute - slowest) / (fastest - slowest), 0, 1);
  return { band, root, seed, beatsAMinute: Math.round(from + haste * (to - from)) };
}

/** A tune for a game that is played in this scenery, on the band of its machines. */
export const songIn = (scenery: SceneryName, seed: number, beatsAMinute = 108): Song =>
  songOf({ scenery, tune: { beatsAMinute, root: 60, seed } });
