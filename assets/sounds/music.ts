import { random } from '../draw/random.ts';
import { type Band, type BandName, bands, scales } from './bands.ts';
import { pitchedEffects } from './effects.ts';
import { drums, held, voices } from './instruments.ts';
import { hasPitch } from './measure.ts';
import { play, type Sound, type Sounds, type Tone, type Track } from './track.ts';

export interface Song {
  readonly beatsAMinute: number;
  /** The lowest note of its key. */
  readonly root: number;
  /** Picks rhythm, chords and tune: try a few. */
  readonly seed: number;
  readonly band?: BandName;
  /** Without a band, a few players of the house make their own. */
  readonly scale?: keyof typeof houseChords;
  readonly lead?: keyof typeof voices;
  readonly beat?: keyof typeof houseRhythms;
  /** How many notes their tune has, from 0 to 1. */
  readonly busy?: number;
  /** One layer more: somebody doubles the tune, and the drums are joined by others. */
  readonly isFull?: boolean;
  /** How long it is, in bars: a multiple of four. Unless said, it lasts for half a minute. */
  readonly bars?: number;
  /** Its chords never come home, and its tune climbs. */
  readonly isTense?: boolean;
}

const quicker = (song: Song, times: number): Song => ({ ...song, beatsAMinute: Math.round(song.beatsAMinute * times), isFull: true });
/** The same band, faster and fuller. */
export const freeSpinsOf = (song: Song): Song => quicker(song, 1.16);
export const respinsOf = (song: Song): Song => ({ ...quicker(song, 1.24), isTense: true });

/** Bass, chords, drums and a tune. It is at least half a minute long, and ends where it begins. */
export const music =
  (song: Song, loudness = -25): Sound =>
  () =>
    perform(song, loudness);
/** For music to which reels turn: there nobody misses its highest treble, nor where each player stands, and it is half as large. */
export const beneathReels =
  (write: Sound): Sound =>
  () => ({ ...write(), isMono: true, isSoft: true });
/** The same as `music`, bar for bar, without its tune: it goes on beneath anything. */
export const calmMusic = (song: Song): Sound => beneathReels(() => perform(song, -25.5, true));

const houseChords = {
  major: [
    [0, 5, 3, 4],
    [0, 3, 0, 4],
    [0, 4, 5, 3],
  ],
  minor: [
    [0, 5, 2, 6],
    [0, 3, 6, 4],
    [0, 6, 3, 4],
  ],
  dorian: [
    [0, 3, 0, 4],
    [0, 6, 3, 4],
    [0, 2, 3, 6],
  ],
  lydian: [
    [0, 1, 4, 0],
    [0, 1, 5, 4],
    [0, 4, 1, 4],
  ],
  desert: [
    [0, 1, 0, 6],
    [0, 3, 1, 0],
    [0, 1, 6, 0],
  ],
} as const;
const houseRhythms = {
  soft: { bass: '1.....5.1.....8.', strum: '5.....4.....4...', drums: { thump: '5.....4.5.......', hat: '..3...5...3...5.' } },
  club: {
    bass: '1...1.8.1...1.5.',
    strum: '..5...5...5..5..',
    drums: { thump: '6...6...6...6...', hat: '..5...5...5...53', snare: '....5.......5...' },
  },
  hand: { bass: '1..5..1...8.....', strum: '5.....4..4......', drums: { conga: '6..4..4...5.3.4.', shaker: '3.333.333.333.33' } },
  none: { bass: '1.......5.......', strum: '4.....3.....3...', drums: { hat: '....3.......3...' } },
} as const;
/** From few notes to many. */
const houseCells = [
  'x.......x.......',
  'x.....x.x.......',
  'x...x...x...x...',
  'x...x.x.x.......',
  'x...x.x.x...x...',
  'x.x.x...x.x.x...',
  'x.xxx...x.x.x.x.',
  'x.x.x.xxx.x.x...',
];

function bandOf({ band, scale = 'major', lead = 'mallet', beat = 'soft', busy = 0.5 }: Song): Band {
  if (band) return bands[band];
  const first = Math.round(busy * (houseCells.length - 4));
  return {
    scale: scales[scale],
    chords: houseChords[scale],
    leads: [lead],
    comp: 'keys',
    sparkle: 'bell',
    tempo: [84, 152],
    rhythms: [houseRhythms[beat]],
    cells: houseCells.slice(first, first + 4),
  };
}

/** So many semitones above C lies the major chord that its scale holds: on its root, or where its relative has it. */
export function pitchOf(song: Song): number {
  const { scale } = bandOf(song);
  const home = [0, 3, 8].find((up) => [0, 4, 7].every((step) => scale.includes((up + step) % 12))) ?? 0;
  const aboveC = (song.root + home) % 12;
  return aboveC > 6 ? aboveC - 12 : aboveC;
}
/** Wins sound in the key of the music, on the instrument that leads it. */
export function effectsOf(song: Song): Sounds {
  const { leads } = bandOf(song);
  const lead = leads[Math.floor(random(song.seed)() * leads.length)]!;
  const effects = pitchedEffects(pitchOf(song), voices[lead]);
  return Object.fromEntries(Object.entries(effects).map(([name, write]) => [name, () => ({ ...write(), isMono: true })]));
}

/** Moves the notes of a machine's own sound into the scale of its music, a semitone at most where that has no gap. */
export const tuned =
  (song: Song, write: Sound): Sound =>
  () => {
    const track = write();
    const { scale } = bandOf(song);
    const isIn = (note: number) => scale.includes((((Math.round(note) - song.root) % 12) + 12) % 12);
    const move = (tone: Tone): Tone => {
      const { note = 60, to } = tone;
      const by = [0, -1, 1, -2, 2].find((step) => isIn(note + step)) ?? 0;
      return hasPitch(tone) ? { ...tone, note: note + by, ...(to !== undefined && { to: to + by }) } : tone;
    };
    return track.beat === undefined ? { ...track, tones: track.tones.map(move) } : track;
  };

/**
 * The sounds of a place that has music, but not the common effects in its key, as machines have. These are in C, so its songs move
 * there, and its own effects into their scale.
 */
export function inHouseKey(songs: Readonly<Record<string, Song>>, effects: Sounds): Sounds {
  const moved = Object.entries(songs).map(([name, song]) => [name, { ...song, root: song.root - pitchOf(song) }] as const);
  const main = moved[0]?.[1];
  return {
    ...Object.fromEntries(Object.entries(effects).map(([name, write]) => [name, main ? tuned(main, write) : write])),
    ...Object.fromEntries(moved.map(([name, song]) => [name, music(song)])),
  };
}

const shortest = 30; // seconds until anything comes back
/** If so few seconds are missing, the band plays a little slower: four bars more would only be more to download. */
const patience = 1.4;
/** Of a tune's bar, in steps of the scale. */
const contours = [
  [0, 1, 2, 1, 0, 1],
  [0, 2, 1, 0, -1, 0],
  [2, 1, 0, 1, 2, 0],
  [0, -1, 0, 1, 2, 1],
  [0, 0, 1, 2, 1, 0],
  [1, 2, 0, 1, -1, 0],
];
/** How high each bar of a section stands, in semitones. The refrain has the first. */
const arcs = [
  [0, 2, 4, 0],
  [5, 3, 0, 2],
  [0, 5, 2, -2],
];
const climb = [0, 2, 5, 7];
/** Which of three rows of chords each section of four bars has, so that none comes twice in a row. */
const turns = { short: [0, 1, 2], usual: [0, 1, 0, 2, 1, 2] };
/** How a phrase comes to rest. */
const landing = [
  { step: 0, up: 2 },
  { step: 2, up: 1 },
  { step: 4, up: 0 },
];
/** What each section of four bars makes of the ideas: the refrain returns, and a verse is never the same. */
const form = ['aab', 'ccd', 'aab', 'eef', 'aab', 'ccf'];

const nearest = (notes: readonly number[], to: number) =>
  notes.reduce((best, note) => (Math.abs(note - to) < Math.abs(best - to) ? note : best));
/** All notes with these distances from a root, from 24 to 108. */
const notesOn = (root: number, steps: readonly number[]) =>
  Array.from({ length: 85 }, (_, i) => i + 24).filter((note) => steps.some((step) => (note - root - step) % 12 === 0));
/** A semitone apart, in any octave. */
const rubs = (note: number, others: readonly number[]) => others.some((other) => [1, 11].includes(Math.abs(note - other) % 12));
const strokes = (cell: string) => [...cell].flatMap((sign, step) => (sign === 'x' ? [step] : []));
const digits = (line: string) => [...line].flatMap((sign, step) => (sign === '.' ? [] : [{ step, value: Number(sign) }]));

function perform(song: Song, loudness: number, isCalm = false): Track {
  const { root, seed, beatsAMinute, isFull = false, isTense = false } = song;
  const band = bandOf(song);
  const chance = random(seed);
  const pick = <T>(list: readonly T[]): T => list[Math.floor(chance() * list.length)]!;
  const [lead, answer] = [pick(band.leads), pick(band.leads)];
  const rhythm = pick(band.rhythms);
  const [one, apart] = [Math.floor(chance() * band.chords.length), 1 + Math.floor(chance() * (band.chords.length - 1))];
  const chords = [0, 1, 2].map((i) => {
    const four = band.chords[(one + i * apart) % band.chords.length]!;
    return isTense ? restless(four) : four;
  });

  const size = rhythm.bass.length; // of a bar, in sixteenths
  const usualBar = (size * 15) / beatsAMinute;
  const bars = song.bars ?? 4 * Math.ceil((shortest - patience) / (4 * usualBar));
  const bar = Math.max(usualBar, shortest / bars);
  const sixteenth = bar / size;
  const seconds = bars * bar;
  const beat = 4 * sixteenth;
  const into: Track = { seconds, loop: true, loudness, room: [0.2, 1.2], beat, tones: [] };
  const order = bars === 12 ? turns.short : turns.usual;

  // Nobody plays exactly on the beat, nor any two notes as loud.
  const feel = random(seed + 1);
  const [of, late] = band.swing ?? [1, 0];
  const at = (number: number, step: number) =>
    number * bar + (step + (step % of === 0 && (step / of) % 2 === 1 ? of * late : 0)) * sixteenth + feel() * 0.008;
  const human = (level: number) => level * (0.88 + 0.24 * feel());

  const semitones = (degree: number) => band.scale[degree % 7]! + 12 * Math.floor(degree / 7);
  const triadOf = (number: number) =>
    [0, 2, 4].map((up) => semitones(chords[order[(number >> 2) % order.length]!]![number % 4]! + up)) as [number, number, number];

  for (let number = 0; number < bars; number++) playBed(number);
  if (!isCalm) playTune();
  return into;

  function playBed(number: number): void {
    const [one, three, fifth] = triadOf(number);
    const low = 36 + ((root + one) % 12);
    const above: Readonly<Record<number, number>> = { 1: 0, 3: three - one, 5: fifth - one, 8: 12 };
    for (const { step, value } of digits(rhythm.bass)) {
      const note = low + above[value]!;
      // A round tone, and one above it that a phone can play.
      play(into, { at: at(number, step), note, wave: 'triangle', length: 0.42, fall: 3, cut: 1200, cutTo: 300, level: human(0.13) });
      play(into, { at: at(number, step), note: note + 12, wave: 'saw', length: 0.3, fall: 4, cut: 2200, cutTo: 700, level: human(0.22) });
    }
    const triad = notesOn(root, [one, three, fifth]);
    // Rows of chords have much in common; a higher hand tells the second half from the first.
    const hand = number % 16 < 8 ? [60, 64, 67] : [64, 67, 72];
    const chord = [...new Set(hand.map((near) => nearest(triad, near)))];
    for (const { step, value } of digits(rhythm.strum)) {
      const left = size - step; // a late one must not ring into the next chord
      const length = left <= 3 ? { length: (held.has(band.comp) ? 0.95 : 2.4) * left * sixteenth } : {};
      chord.forEach((note, i) =>
        voices[band.comp](into, { at: at(number, step) + i * 0.007, note, ...length, level: human(value * 0.042), pan: i * 0.4 - 0.4 }),
      );
    }
    for (const [name, line] of Object.entries(rhythm.drums) as [keyof typeof drums, string][]) {
      const isFill = number % 4 === 3 && name !== 'thump';
      for (const { step, value } of digits(
        isFill ? [...line].map((sign, i) => (sign === '.' && i >= size / 2 && i % 2 === 0 ? '2' : sign)).join('') : line,
      ))
        drums[name](into, {
          at: at(number, step),
          level: human(value * (name === 'thump' ? 0.038 : 0.05)),
          pan: name === 'thump' ? 0 : 0.3,
        });
    }
    if (isFull) playMore(number, triad);
  }

  function playMore(number: number, triad: readonly number[]): void {
    for (let step = 0; step < size; step += 2) {
      drums.shaker(into, { at: at(number, step), level: human(step % 4 ? 0.3 : 0.18), pan: -0.4 });
      const note = nearest(triad, 67 + [0, 4, 7, 12][(step / 2) % 4]!);
      voices[band.sparkle](into, { at: at(number, step), note, length: 0.22, level: human(0.1), pan: step % 4 ? 0.5 : -0.5 });
    }
    for (let step = 4; step < size; step += 8) drums.snare(into, { at: at(number, step), level: human(0.22), pan: 0.1 });
  }

  function playTune(): void {
    // Two rhythms are enough for a tune that one remembers.
    const cells = [pick(band.cells), pick(band.cells)].map(strokes);
    const first = Math.floor(chance() * contours.length);
    const idea = (name: string, i: number) => {
      const contour = contours[(first + i) % contours.length]!;
      return [name, cells[i % 2]!.map((step, note) => ({ step, up: contour[note % contour.length]! }))] as const;
    };
    const ideas = Object.fromEntries([...'abcdef'].map(idea));
    const steps = notesOn(root, band.tune ?? band.scale);
    for (let number = 0; number < bars; number++) {
      const [section, place] = [number >> 2, number % 4];
      const isVerse = section % 2 === 1;
      const lands = place === 3 && !isTense;
      const triad = notesOn(root, triadOf(number));
      const stable = steps.filter((note) => triad.includes(note));
      const centre = (isVerse ? 77 : 73) + ((root % 12) - 6) / 3;
      const arc = isTense ? climb : isVerse ? arcs[(section >> 1) % arcs.length]! : arcs[0]!;
      const from = steps.indexOf(nearest(stable, centre + arc[place]!));
      const notes = lands ? landing : ideas[form[section % form.length]![place] ?? 'f']!;
      const voice = isVerse ? answer : lead;
      notes.forEach(({ step, up }, i) => {
        const until = notes[i + 1]?.step ?? (lands ? size * 0.75 : size);
        const wish = steps[from + up]!;
        const isLong = until - step > 2 || step % 8 === 0;
        const note = isLong || rubs(wish, triad) ? nearest(stable, wish) : wish;
        const lasting = { length: Math.max(0.16, (until - step) * sixteenth * 0.92) };
        const tone: Tone = {
          at: at(number, step),
          note,
          level: human(step % 8 === 0 ? 0.5 : step % 4 === 0 ? 0.42 : 0.33),
          pan: isVerse ? 0.2 : -0.1,
        };
        voices[voice](into, { ...tone, ...(held.has(voice) && lasting) });
        const second = isVerse ? lead : answer;
        if (isFull)
          voices[second](into, { ...tone, ...(held.has(second) && lasting), note: note - 12, level: tone.level! * 0.45, pan: 0.4 });
      });
      // Between two phrases, and from the second verse on also above them.
      const isJoined = isVerse && section > 1;
      for (let step = lands ? size / 2 : 2; step < size; step += lands ? 2 : 4)
        if (lands || isJoined)
          voices[band.sparkle](into, {
            at: at(number, step),
            note: nearest(triad, 84 + ((step * 5) % 9)),
            length: 0.25,
            level: human(lands ? 0.13 : 0.1),
            pan: Math.sin(step) * 0.7,
          });
    }
  }
}

/** The same chords without the one at home. */
function restless(chords: readonly number[]): readonly number[] {
  const [first = 3, second = first] = new Set(chords.filter((degree) => degree !== 0));
  return [first, first, second, second];
}
