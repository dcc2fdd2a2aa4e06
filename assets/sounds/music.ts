import { random } from '../draw/random.ts';
import { bell, hat, keys, mallet, pluck, reed, thump } from './instruments.ts';
import { play, type Sound, type Track } from './track.ts';

const scales = {
  major: [0, 2, 4, 5, 7, 9, 11],
  minor: [0, 2, 3, 5, 7, 8, 10],
  dorian: [0, 2, 3, 5, 7, 9, 10],
  lydian: [0, 2, 4, 6, 7, 9, 11],
  desert: [0, 1, 4, 5, 7, 8, 10],
};
/** Steps of the scale, one a bar. The last leads back to the first. */
const progressions = [
  [0, 5, 2, 6, 0, 5, 3, 4],
  [0, 1, 5, 4, 0, 1, 2, 4],
  [0, 3, 4, 0, 5, 3, 1, 4],
  [0, 3, 0, 6, 0, 3, 2, 4],
  [0, 2, 5, 6, 0, 2, 3, 6],
  [0, 5, 1, 4, 0, 5, 3, 4],
  [0, 2, 3, 4, 5, 2, 3, 4],
  [0, 4, 5, 2, 3, 0, 1, 4],
  [0, 3, 0, 4, 0, 5, 3, 4],
];
const leads = { bell, mallet, pluck, reed };
const drums = {
  soft: { thump: 'x.....x.x.......', hat: '..x...x...x...x.' },
  club: { thump: 'x...x...x...x...', hat: '..x...x...x...xx' },
  hand: { thump: 'x..x..x...x.x...', hat: 'x.xxx.xxx.xxx.xx' },
  none: { thump: '', hat: '....x.......x...' },
};

export interface Song {
  readonly beatsAMinute: number;
  readonly root: number;
  readonly scale: keyof typeof scales;
  /** Steps of the scale, one a bar. Unless it says, the seed picks them. */
  readonly chords?: readonly number[];
  readonly lead: keyof typeof leads;
  readonly beat?: keyof typeof drums;
  /** Picks the tune: try a few. */
  readonly seed: number;
  /** How many notes the tune has, from 0 to 1. */
  readonly busy?: number;
}

export const music =
  (song: Song): Sound =>
  () =>
    perform(song);

/** The same voice in four bright, quick bars. */
export const freeSpinsOf = (song: Song): Song => ({
  ...song,
  beatsAMinute: Math.max(126, song.beatsAMinute + 14),
  scale: song.scale === 'desert' ? 'desert' : 'major',
  chords: [0, 5, 3, 4],
  beat: 'club',
  seed: song.seed + 1,
  busy: 0.75,
});
/** Four bars that climb and never arrive. */
export const respinsOf = (song: Song): Song => ({
  ...song,
  beatsAMinute: Math.max(132, song.beatsAMinute + 20),
  scale: 'minor',
  chords: [0, 0, 5, 6],
  lead: 'pluck',
  beat: 'hand',
  seed: song.seed + 2,
  busy: 0.9,
});

/** Bass, chords and a tune that comes back every second bar. It ends where it begins. */
function perform(song: Song): Track {
  const { beatsAMinute, root, scale, beat = 'soft', seed, busy = 0.5, chords = progressions[seed % progressions.length]! } = song;
  const lead = leads[song.lead];
  const sixteenth = 15 / beatsAMinute;
  const into: Track = { seconds: chords.length * 16 * sixteenth, loop: true, loudness: -28, room: [0.2, 1.4], tones: [] };
  const chance = random(seed);
  const pitch = (degree: number) => root + 12 * Math.floor(degree / 7) + scales[scale][((degree % 7) + 7) % 7]!;
  const near = (note: number, lowest: number) => lowest + ((((note - lowest) % 12) + 12) % 12);
  const sounds = (i: number) => chance() < (i % 4 === 0 ? 0.85 : i % 2 === 0 ? busy : busy * 0.25);
  const tune = Array.from({ length: 32 }, (_, i) =>
    sounds(i) ? [0, 2, 4, 7][Math.floor(chance() * 4)]! + (i % 4 ? Math.floor(chance() * 2) : 0) : undefined,
  );
  const bassLine =
    beat === 'club'
      ? [
          [0, 0],
          [4, 0],
          [6, 12],
          [8, 0],
          [12, 0],
          [14, 7],
        ]
      : [
          [0, 0],
          [6, 7],
          [8, 0],
          [14, 12],
        ];

  chords.forEach((degree, bar) => {
    const at = (step: number) => (bar * 16 + step) * sixteenth;
    const tones = [0, 2, 4, 6].map((up) => near(pitch(degree + up), 55));
    for (const [step, length] of [
      [0, 5],
      [6, 6],
      [13, 3],
    ] as const)
      tones.forEach((note, i) =>
        keys(into, { at: at(step) + i * 0.008, note, length: length * sixteenth * 1.6, level: step ? 0.17 : 0.22, pan: i * 0.3 - 0.45 }),
      );
    const bass = near(pitch(degree), 34);
    for (const [step, up] of bassLine)
      play(into, {
        at: at(step!),
        note: bass + up!,
        wave: 'triangle',
        length: 3.4 * sixteenth,
        fall: 2.5,
        cut: 900,
        cutTo: 300,
        level: 0.26,
      });
    for (let step = 0; step < 16; step++) {
      const up = tune[(bar % 2) * 16 + step];
      const rests = bar % 4 === 3 && beat !== 'club';
      if (up !== undefined && !rests)
        lead(into, {
          at: at(step),
          note: near(pitch(degree + up), up > 4 ? 74 : 67),
          level: step % 4 ? 0.36 : 0.44,
          pan: step % 8 < 4 ? 0.25 : -0.25,
        });
      if (drums[beat].thump[step] === 'x') thump(into, { at: at(step), level: 0.26 });
      if (drums[beat].hat[step] === 'x') hat(into, { at: at(step), level: step % 4 === 2 ? 0.5 : 0.3, pan: 0.3 });
    }
  });
  return into;
}
