/**
 * `npm run sound 585` plays a minute of a machine in simulated time, writes down how that sounds, and measures it.
 * `npm run sound` reads the music of all machines.
 */

import { mkdirSync, writeFileSync } from 'node:fs';
import { worldPackage } from '../assets/faces/packages.ts';
import { songOf } from '../assets/faces/song.ts';
import { effects } from '../assets/sounds/effects.ts';
import { integratedLoudness, truePeak } from '../assets/sounds/loudness.ts';
import { likeness, repeatsAfter, rhythmOf, rubbingBeats } from '../assets/sounds/measure.ts';
import { music } from '../assets/sounds/music.ts';
import { faces } from '../src/machines/registry.ts';
import { playMinute } from './sounds/minute.ts';
import { mix, wave } from './sounds/mix.ts';

const wanted = process.argv.slice(2).map(Number);
const folder = '.cache/sound';
const percent = (part: number) => `${(100 * part).toFixed(1)} %`;

const pieces = faces.map((face) => {
  const track = music(songOf(face))();
  return { face, track, rhythm: rhythmOf(track) };
});
/** How much the rhythm of a machine is like that of the others, on average. */
const likeOthers = (machine: number) => {
  const { rhythm } = pieces.find(({ face }) => face.machine === machine)!;
  const others = pieces.filter(({ face }) => face.machine !== machine);
  return others.reduce((sum, other) => sum + likeness(rhythm, other.rhythm), 0) / others.length;
};

for (const { face, track } of pieces.filter(({ face }) => wanted.length === 0 || wanted.includes(face.machine))) {
  const { machine, name } = face;
  console.log(`\n${machine} "${name}", played by the band "${songOf(face).band}"`);
  console.log(`  notes rub on ${percent(rubbingBeats(track))} of the beats`);
  console.log(`  rhythm like that of other machines: ${likeOthers(machine).toFixed(2)}`);
  console.log(`  music repeats after ${repeatsAfter(track).toFixed(1)} s`);
  if (wanted.length === 0) continue;

  const { sounds = {} } = worldPackage(face);
  const tracks = { ...effects, ...sounds };
  const played = await playMinute(machine, tracks);
  const heard = mix(played, tracks, 60);
  mkdirSync(folder, { recursive: true });
  writeFileSync(`${folder}/${machine}.wav`, wave(heard));
  console.log(`  loudness ${integratedLoudness(heard).toFixed(1)} LUFS, true peak ${truePeak(heard).toFixed(1)} dB`);
  console.log(`  ${played.length} sounds in a minute of play: ${folder}/${machine}.wav`);
}
process.exit();
