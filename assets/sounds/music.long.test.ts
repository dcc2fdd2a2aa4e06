/*
 * Holds the music and effects of the machines to limits that can be measured: clashes, repeats,
 * likeness, size, loudness and peaks. The songs of all faces and their main music are made once,
 * as the tests are collected, and several tests read them. The first tests judge tracks as lists
 * of tones; the later ones synthesise or mix them and measure the samples. A song gives a function
 * that writes its track, hence the second pair of brackets in many calls.
 */
import { expect, test } from 'vitest';
import { isRecorded } from '../../src/engine/media/sounds.ts';
import { faces, registry } from '../../src/machines/registry.ts';
import { range, sum } from '../../src/runtime/numbers.ts';
import { type Played, playMinute } from '../../tools/sounds/minute.ts';
import { mix } from '../../tools/sounds/mix.ts';
import { worldPackage } from '../faces/packages.ts';
import { songOf } from '../faces/song.ts';
import { type BandName, bands } from './bands.ts';
import { effects } from './effects.ts';
import { integratedLoudness, truePeak } from './loudness.ts';
import { likeness, repeatsAfter, rhythmOf, rubbingBeats } from './measure.ts';
import { calmMusic, effectsOf, freeSpinsOf, inHouseKey, music, respinsOf, type Song } from './music.ts';
import { rate, type Samples } from './samples.ts';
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
  const faulty = all.flatMap(({ machine, track }) => {
    // repeatsAfter gives the whole length when nothing comes again, so a track shorter than 30
    // seconds fails too. Of 120 beats five may rub, which is 4.2 %; six are 5 % and fail.
    const [rubbing, seconds] = [rubbingBeats(track), repeatsAfter(track)];
    return rubbing >= 0.05 || seconds < 30
      ? [`${machine}: ${(100 * rubbing).toFixed(1)} % of its beats rub, repeats after ${seconds} s`]
      : [];
  });
  expect(faulty).toEqual([]);
});

test('machines have rhythms of their own', () => {
  const rhythms = pieces.map(({ track }) => rhythmOf(track));
  // The slice takes each pair once and no rhythm with itself, which would add a 1. Only the mean
  // is held below 0.7, so a single pair may be more alike.
  const alike = rhythms.flatMap((one, i) => rhythms.slice(i + 1).map((other) => likeness(one, other)));
  expect(sum(alike) / alike.length).toBeLessThan(0.7);
});

test('what a browser keeps of the music and effects of a machine stays small', () => {
  // Counts four bytes for each sample of a channel. A minute in stereo is 21.2 MB, over the limit
  // by itself; mono makes it 10.6, and isSoft halves either.
  const megabytesOf = ({ seconds, isMono, isSoft }: Track) => (seconds * 44_100 * 4 * (isMono ? 1 : 2)) / (isSoft ? 2 : 1) / 1e6;
  const isKept = (name: string) => /\/music(-calm)?$/.test(name) || isRecorded(name.replace(/^.*\/key-?\d+\//, ''));
  const most = faces.map((face) => {
    const kept = Object.entries(worldPackage(face).sounds!).filter(([name]) => isKept(name));
    return sum(kept.map(([, write]) => megabytesOf(write())));
  });
  expect(Math.max(...most)).toBeLessThan(20.5);
});

test.each(['major', 'minor', 'dorian', 'lydian', 'desert'] as const)(
  'wins, which are in C, fit the music of a game in whatever key its tune of the scale "%s" was written',
  (scale) => {
    const win = effects['win-1']!;
    const fits = range(12).map((up) => inHouseKey({ music: { beatsAMinute: 100, root: 55 + up, seed: 1, scale } }, { win })['win']!());
    for (const moved of fits) expect(moved).toEqual(win());
  },
);

/** Each band, and wins in the highest and the lowest key. */
function sorts() {
  // Hides the songs of the faces: these are made up, so a band is tried even when no machine plays
  // it.
  const songs = (Object.keys(bands) as BandName[]).map((band, seed) => ({ band, beatsAMinute: 110, root: 60, seed }));
  return [
    ...songs.flatMap((song) => [
      { name: song.band, write: calmMusic(song) },
      { name: `${song.band} win`, write: effectsOf(song)['win-2']! },
    ]),
    ...[54, 55].flatMap((root) =>
      Object.entries(effectsOf({ ...songs[0]!, root })).map(([name, write]) => ({ name: `${name} in ${root}`, write })),
    ),
  ];
}
test.each(sorts())('"$name" can be recorded', ({ write }) => expect(synthesise(write()).left.length).toBeGreaterThan(0));

/** One for each rhythm of the band. */
function songsOf(band: BandName): Song[] {
  const own = songs.filter(({ song }) => song.band === band).map(({ song }) => ({ song, rhythm: rhythmOf(calmMusic(song)()) }));
  // The first song stays, as none comes before it. A later one must be below 0.95 against every
  // earlier one, also against those that were dropped.
  return own.filter(({ rhythm }, i) => own.slice(0, i).every((other) => likeness(other.rhythm, rhythm) < 0.95)).map(({ song }) => song);
}
/** Four seconds of each, one after the other: as loud as all of them, and made in a tenth of the time. */
function medley(tracks: readonly Track[]): Track {
  // Tones move by the place of their track: one at 1.5 in the third track lands at 9.5. One that
  // begins just before 4 may ring on into the next part.
  const part = ({ tones }: Track, i: number) => tones.flatMap(({ at = 0, ...tone }) => (at < 4 ? [{ ...tone, at: at + 4 * i }] : []));
  return { ...tracks[0]!, seconds: 4 * tracks.length, tones: tracks.flatMap(part) };
}

/**
 * The promise itself is kept, so the first band starts the minute that all of them share, and if
 * it fails, it fails for every band.
 */
let minute: Promise<Played[]> | undefined;
const recorded = new Map<string, Samples>();
test.each(Object.keys(bands) as BandName[])(
  'with the band "%s" a minute of play is neither too soft nor too loud, also where wins are great and reels are hurried',
  async (band) => {
    const played = await (minute ??= playMinute(1, { ...effects, ...worldPackage(registry[1]!).sounds }));
    const all = songsOf(band);
    const own = {
      ...effectsOf(all[0]!),
      music: () => medley(all.map((song) => music(song)())),
      'music-calm': () => medley(all.map((song) => calmMusic(song)())),
    };
    const tracks = { ...effects, ...Object.fromEntries(Object.entries(own).map(([name, write]) => [`${band}/${name}`, write])) };
    // '1/key-3/win-2' becomes 'club/win-2', the name that tracks has for it. With the band in
    // front, a name stands for the same sound in all the tests that share recorded.
    const inBand = played.map((sound) => ({ ...sound, name: sound.name.replace(/^1\/(key-?\d+\/)?/, `${band}/`) }));
    const heard = mix(inBand, tracks, 60, recorded);
    const loudness = integratedLoudness(heard);
    expect({ loudness, peak: truePeak(heard) }).toSatisfy(({ peak }) => loudness > -20 && loudness < -16 && peak < -1);
  },
);

test('the sounds that machines have for themselves leave room for music', () => {
  const own = faces.flatMap(({ machine, sounds = {} }) =>
    Object.entries(sounds).flatMap(([name, write]) => (write().beat ? [] : [[`${machine}/${name}`, write] as const])),
  );
  let end = 0;
  const play = (name: string, seconds: number, loop = false): Played => {
    const at = loop ? 0 : end;
    end = at + seconds;
    return { name, at, end, loop, first: 0, volumes: [{ at, to: 1, within: 0 }], speeds: [{ at, to: 1, within: 0 }] };
  };
  // Must run before the music is added, for only then is end the length of all sounds together.
  // Sounds of 1.5 and 2 seconds lie at 0 and 1.5, and the music runs beneath them from 0 to 3.5.
  const played = own.map(([name, write]) => play(name, write().seconds));
  const tracks = { ...Object.fromEntries(own), music: () => medley(songsOf('club').map((song) => music(song)())) };
  const { left, right, loop } = mix([...played, play('music', end, true)], tracks, end);
  const peakOf = ({ at, end }: Played) => {
    // Cuts a sound's stretch out of the finished mix, so the peak is that of the sound and the
    // music together.
    const [from, to] = [at * rate, end * rate];
    return truePeak({ left: left.subarray(from, to), right: right.subarray(from, to), loop });
  };
  expect(played.filter((sound) => peakOf(sound) > -1).map(({ name }) => name)).toEqual([]);
});
