/*
 * Builds the tone lists of each machine's songs and effects and holds what it measures in them
 * against fixed limits. `songs` and `pieces` are made once and shared by the tests, which only
 * read them. Most checks stop at the tone lists; the band test goes on to samples through
 * `synthesise`, which throws on a faulty sound, and the last test mixes a minute of play.
 */
import { expect, test } from 'vitest';
import { isRecorded } from '../../src/engine/media/sounds.ts';
import { faces } from '../../src/machines/registry.ts';
import { sum } from '../../src/runtime/numbers.ts';
import { playMinute } from '../../tools/sounds/minute.ts';
import { mix } from '../../tools/sounds/mix.ts';
import { worldPackage } from '../faces/packages.ts';
import { songOf } from '../faces/song.ts';
import { bands } from './bands.ts';
import { effects } from './effects.ts';
import { integratedLoudness, truePeak } from './loudness.ts';
import { likeness, repeatsAfter, rhythmOf, rubbingBeats } from './measure.ts';
import { calmMusic, effectsOf, freeSpinsOf, music, respinsOf } from './music.ts';
import { synthesise } from './synthesiser.ts';
import type { Track } from './track.ts';

const songs = faces.map((face) => ({ machine: face.machine, song: songOf(face) }));
const pieces = songs.map(({ machine, song }) => ({ machine, track: music(song)() }));

test('no music rubs or comes back too soon', () => {
  const all = [
    ...pieces,
    ...songs.flatMap(({ machine, song }) => [freeSpinsOf(song), respinsOf(song)].map((other) => ({ machine, track: music(other)() }))),
    ...songs.map(({ machine, song }) => ({ machine, track: calmMusic(song)() })),
  ];
  // Messages are collected rather than asserted one by one, so a failure shows each faulty track
  // with its figures.
  const faulty = all.flatMap(({ machine, track }) => {
    const [rubbing, seconds] = [rubbingBeats(track), repeatsAfter(track)];
    return rubbing >= 0.05 || seconds < 30
      ? [`${machine}: ${(100 * rubbing).toFixed(1)} % of its beats rub, repeats after ${seconds} s`]
      : [];
  });
  expect(faulty).toEqual([]);
});

test('machines have rhythms of their own', () => {
  const rhythms = pieces.map(({ track }) => rhythmOf(track));
  // Slicing from `i + 1` compares each pair once and no rhythm with itself: four machines give 6
  // values to average.
  const alike = rhythms.flatMap((one, i) => rhythms.slice(i + 1).map((other) => likeness(one, other)));
  expect(sum(alike) / alike.length).toBeLessThan(0.7);
});

test('what a browser keeps of the music and effects of a machine stays small', () => {
  // Counts four bytes a sample and channel: 30 s in stereo take 10.6 MB, while mono and soft halve
  // that twice, to 2.6 MB.
  const megabytesOf = ({ seconds, isMono, isSoft }: Track) => (seconds * 44_100 * 4 * (isMono ? 1 : 2)) / (isSoft ? 2 : 1) / 1e6;
  const isKept = (name: string) => /\/music(-calm)?$/.test(name) || isRecorded(name.replace(/^.*\/key-?\d+\//, ''));
  const most = faces.map((face) => {
    const kept = Object.entries(worldPackage(face).sounds!).filter(([name]) => isKept(name));
    return sum(kept.map(([, write]) => megabytesOf(write())));
  });
  expect(Math.max(...most)).toBeLessThan(20.5);
});

test('every band can be recorded, and wins in the highest and the lowest key', () => {
  const names = Object.keys(bands) as (keyof typeof bands)[];
  const songs = names.map((band, seed) => ({ band, beatsAMinute: 110, root: 60, seed }));
  // Where a scale has the major chord on its root, `pitchOf` turns root 54 into 6 and root 55 into
  // -5, the two ends of its range.
  const sounds = Object.fromEntries([
    ...songs.map((song) => [song.band, calmMusic(song)] as const),
    ...songs.map((song) => [`${song.band} win`, effectsOf(song)['win-2']!] as const),
    ...[54, 55].flatMap((root) =>
      Object.entries(effectsOf({ ...songs[0]!, root })).map(([name, write]) => [`${name} ${root}`, write] as const),
    ),
  ]);
  const faulty = Object.entries(sounds).flatMap(([name, write]) => {
    try {
      synthesise(write());
      return [];
    } catch (error) {
      return [`${name}: ${(error as Error).message}`];
    }
  });
  expect(faulty).toEqual([]);
});

test('a minute of play is neither too soft nor too loud, also where the player stops the reels', async () => {
  const face = faces.find(({ machine }) => machine === 1)!;
  // The machine's own sounds are spread last, so they replace common effects of the same name.
  const tracks = { ...effects, ...worldPackage(face).sounds };
  const heard = mix(await playMinute(face.machine, tracks), tracks, 60);
  const loudness = integratedLoudness(heard);
  // Both figures go into the object so that a failure prints them together.
  expect({ loudness, peak: truePeak(heard) }).toSatisfy(({ peak }) => loudness > -20 && loudness < -16 && peak < -1);
});
