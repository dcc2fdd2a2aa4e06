import type { SceneryName } from '../draw/background.ts';
import type { drums, voices } from './instruments.ts';

type Voice = keyof typeof voices;

/**
 * What accompanies the tune. Each line is a bar in sixteenths, and a digit is a loudness, so that a bar has accents. In the bass a
 * digit is a step of the chord instead: 1, 3, 5 or 8.
 */
interface Rhythm {
  readonly bass: string;
  readonly strum: string;
  readonly drums: Partial<Record<keyof typeof drums, string>>;
}
/** Four steps of the scale, one a bar. */
type Chords = readonly [number, number, number, number];

export interface Band {
  /** Semitones above the root. */
  readonly scale: readonly number[];
  /** Which of its notes a tune uses: all, if left out. */
  readonly tune?: readonly number[];
  readonly chords: readonly Chords[];
  readonly leads: readonly Voice[];
  readonly comp: Voice;
  /** Fills the gaps of the tune. */
  readonly sparkle: Voice;
  /** The slowest and the fastest machine, in beats a minute. */
  readonly tempo: readonly [number, number];
  /** Machines of one band differ by these. */
  readonly rhythms: readonly Rhythm[];
  /** Rhythms of a bar of the tune. */
  readonly cells: readonly string[];
  /** How late every second sixteenth (1) or eighth (2) comes, as a part of it. */
  readonly swing?: readonly [of: 1 | 2, late: number];
}

export const scales = {
  major: [0, 2, 4, 5, 7, 9, 11],
  minor: [0, 2, 3, 5, 7, 8, 10],
  dorian: [0, 2, 3, 5, 7, 9, 10],
  lydian: [0, 2, 4, 6, 7, 9, 11],
  desert: [0, 1, 4, 5, 7, 8, 10],
  harmonic: [0, 2, 3, 5, 7, 8, 11],
} as const;
const five = [0, 2, 4, 7, 9];

export const bands = {
  swing: {
    scale: scales.dorian,
    chords: [
      [0, 3, 0, 4],
      [0, 6, 3, 4],
      [2, 6, 3, 4],
    ],
    leads: ['horn', 'reed'],
    comp: 'keys',
    sparkle: 'bell',
    tempo: [96, 124],
    swing: [2, 0.33],
    rhythms: [
      {
        bass: '1...3...5...3...',
        strum: '......6.....5...',
        drums: { hat: '7...6.4.7...6.4.', snare: '....3.......3..1', thump: '3.......3.......' },
      },
      {
        bass: '1.......5...3...',
        strum: '6.....6.........',
        drums: { hat: '....7.......7...', snare: '5.2.4.2.5.2.4.2.', thump: '6.....4.........' },
      },
      {
        bass: '1.1.5.5.8.8.5.5.',
        strum: '..6...6...6...6.',
        drums: { hat: '4.6.4.6.4.6.4.6.', snare: '....5.......5...', thump: '6...6...6...6...' },
      },
    ],
    cells: ['x...x.x...x.x...', '..x.x...x.x.....', 'x.....x.x...x.x.', '....x.x.x.....x.', 'x.x...x.......x.', '..x...x...x.x.x.'],
  },
  island: {
    scale: scales.major,
    chords: [
      [0, 3, 4, 0],
      [0, 5, 3, 4],
      [3, 4, 0, 5],
    ],
    leads: ['steel', 'flute'],
    comp: 'pluck',
    sparkle: 'steel',
    tempo: [94, 118],
    rhythms: [
      {
        bass: '1.....5...8.....',
        strum: '....6.......6..4',
        drums: { shaker: '5262526252625263', conga: '..4...6...4..67.', thump: '7.....5...6.....' },
      },
      {
        bass: '..1..1..5.....3.',
        strum: '....7.......7...',
        drums: { hat: '5...5...5...5...', block: '......4......4..', thump: '........8.......' },
      },
      {
        bass: '1..5..8.1..5..8.',
        strum: '..5..5....5..5..',
        drums: { thump: '7...7...7...7...', snare: '...5..4....5..4.', shaker: '..6...6...6...6.' },
      },
    ],
    cells: ['x..x..x...x.x...', '..x..x..x..x....', 'x..x..x..x..x.x.', 'x.....x..x..x...', '...x..x....x..x.', 'x..x....x.x..x..'],
  },
  country: {
    scale: scales.major,
    tune: five,
    chords: [
      [0, 3, 0, 4],
      [0, 0, 3, 4],
      [0, 4, 3, 0],
    ],
    leads: ['banjo', 'flute'],
    comp: 'pluck',
    sparkle: 'banjo',
    tempo: [100, 126],
    swing: [1, 0.2],
    rhythms: [
      {
        bass: '1.......5.......',
        strum: '....6.......6.4.',
        drums: { thump: '6.......6.......', snare: '....5.2.....5.22', block: '4.2.4.2.4.2.4.2.' },
      },
      {
        bass: '1..5....1..5....',
        strum: '..6..6....6..6..',
        drums: { thump: '6.....6.........', snare: '........6......3', shaker: '3.3.3.3.3.3.3.3.' },
      },
      { bass: '1.......5...3...', strum: '....6.......6...', drums: { snare: '3343334333433364', thump: '..6.......6.....' } },
    ],
    cells: ['x.xxx.x.x.x.x...', 'x...x.xxx.x.....', 'x.x.x...x.xxx.x.', '..x.x.x...x.xxx.', 'x.....xxx.....x.', '....x.x.x.x.....'],
  },
  east: {
    scale: scales.major,
    tune: five,
    chords: [
      [0, 5, 3, 4],
      [5, 3, 0, 4],
      [0, 3, 5, 4],
    ],
    leads: ['koto', 'flute'],
    comp: 'koto',
    sparkle: 'bell',
    tempo: [92, 106],
    rhythms: [
      { bass: '1...............', strum: '4.........3.....', drums: { block: '5.....3.......32', conga: '6..........4....' } },
      { bass: '1.......5.......', strum: '..3...4...3...4.', drums: { block: '....5.......5...', thump: '6.........4.....' } },
      {
        bass: '1.....5.....8...',
        strum: '......4.....4...',
        drums: { thump: '7.....5.....4...', conga: '...3.....3.3....', hat: '....2.......2...' },
      },
    ],
    cells: ['x.....x.x.......', 'x...x...x.xx....', 'x.x.....x...x...', '....x.x.....x...', 'x..x..x.........', '..x...x...x.....'],
  },
  desert: {
    scale: scales.desert,
    chords: [
      [0, 0, 1, 0],
      [0, 1, 6, 0],
      [0, 3, 1, 0],
    ],
    leads: ['reed', 'koto'],
    comp: 'pluck',
    sparkle: 'pluck',
    tempo: [92, 116],
    rhythms: [
      {
        bass: '1.....1.5...1...',
        strum: '......5.......5.',
        drums: { conga: '8..36..28.3.6.33', shaker: '..4...4...4...4.', thump: '7.......5.......' },
      },
      {
        bass: '1...1...5.......',
        strum: '....5.......5...',
        drums: { thump: '8...8.....8.....', conga: '..6...3.3...6.36' },
      },
      {
        bass: '1..1..5.1..1..5.',
        strum: '...4..4....4..4.',
        drums: { thump: '8.......8.......', conga: '...6..6....6..6.', hat: '3.3.3.3.3.3.3.3.' },
      },
    ],
    cells: ['x.xxx...x.x.....', 'x...xxx.x...x...', 'x.x.x.xxx.......', '..xxx.x...xxx...', 'x..x..x.x..x....', '....x.xxx.....x.'],
  },
  spooky: {
    scale: scales.harmonic,
    chords: [
      [0, 3, 0, 4],
      [0, 5, 3, 4],
      [0, 0, 5, 4],
    ],
    leads: ['celesta', 'reed'],
    comp: 'pluck',
    sparkle: 'celesta',
    tempo: [92, 116],
    swing: [1, 0.12],
    rhythms: [
      { bass: '1...5...1...5...', strum: '..5...5...5...5.', drums: { block: '....3.......3.2.', thump: '4...............' } },
      { bass: '1..5..1...5.3...', strum: '...5..5....5....', drums: { thump: '6.....6.........', snare: '....3..3....3..3' } },
      {
        bass: '....1.......5...',
        strum: '5.......5.......',
        drums: { hat: '..5...5...5...5.', block: '...3.....3...3..', thump: '......5.......5.' },
      },
    ],
    cells: ['x.x.x...x.x.....', 'x...x.x.x...x...', '..x.x.x...x.x...', '....x.x.x.x.....', 'x..x..x.......x.', '..x...x...x.x.x.'],
  },
  club: {
    scale: scales.minor,
    chords: [
      [0, 5, 2, 6],
      [5, 6, 0, 0],
      [0, 2, 5, 6],
    ],
    leads: ['synth', 'bell'],
    comp: 'synth',
    sparkle: 'synth',
    tempo: [104, 126],
    rhythms: [
      {
        bass: '..1...1...1...8.',
        strum: '9..8..9..8..9...',
        drums: { thump: '6...6...6...6...', snare: '....8.......8...', hat: '4.9.4.9.4.9.4.95' },
      },
      {
        bass: '1..1..8...1...5.',
        strum: '....7.......7...',
        drums: { thump: '8.....5...8.....', snare: '....8.......8..3', hat: '5.5.5.5.5.5.5.5.' },
      },
      {
        bass: '1.......8..1....',
        strum: '..7.....7..7....',
        drums: { thump: '8......6..8.....', snare: '........9.......', hat: '6.36.36.6.36.363' },
      },
    ],
    cells: ['x..x..x.x..x..x.', 'x.x...x.x.x.....', 'x..x..x...x.x...', '...x..x..x..x...', '..x.x...x..x..x.', 'x......x..x.....'],
  },
  tribal: {
    scale: scales.dorian,
    tune: [0, 3, 5, 7, 10],
    chords: [
      [0, 6, 3, 0],
      [0, 3, 6, 0],
      [0, 2, 6, 0],
    ],
    leads: ['mallet', 'flute'],
    comp: 'mallet',
    sparkle: 'mallet',
    tempo: [96, 122],
    rhythms: [
      {
        bass: '1..1....1..5....',
        strum: '6..5..6...5.5...',
        drums: { conga: '7.3.5.337.3.5.66', thump: '8.....6...6.....', shaker: '6.3.6.3.6.3.6.3.' },
      },
      {
        bass: '1..1..5.........',
        strum: '........5..5..5.',
        drums: { thump: '8.....8.....5...', conga: '...5..6..5.5..66', shaker: '..5...5...5...5.' },
      },
      {
        bass: '1.......1.5.....',
        strum: '....6.......6...',
        drums: { thump: '8...5...8...5...', block: '4.4..4.4.4..4...', conga: '......6.....6.66' },
      },
    ],
    cells: ['x.x.x..x..x.x...', 'x..x..x.x.......', 'x.xx..x.x.xx....', '..x..x..x.x..x..', '....x..x..x..x..', 'x.....x.xx..x...'],
  },
  // Bars of twelve sixteenths: three beats.
  winter: {
    scale: scales.major,
    chords: [
      [0, 5, 3, 4],
      [0, 2, 3, 4],
      [3, 4, 2, 5],
    ],
    leads: ['celesta', 'bell'],
    comp: 'keys',
    sparkle: 'celesta',
    tempo: [104, 130],
    rhythms: [
      { bass: '1...........', strum: '....5...4...', drums: { sleigh: '6...3...3.2.' } },
      { bass: '1.......5...', strum: '..5...5...5.', drums: { sleigh: '5.3.5.3.5.3.', thump: '....4.......' } },
      { bass: '1.....5.....', strum: '...4..4..4..', drums: { sleigh: '..4.....4...', block: '4.....3.....' } },
    ],
    cells: ['x...x.x.x...', 'x.......x...', 'x.x.x...x...', '....x...x.x.', 'x.....x.....', '..x.x...x.x.'],
  },
  fair: {
    scale: scales.major,
    chords: [
      [0, 4, 4, 0],
      [0, 3, 4, 0],
      [0, 5, 1, 4],
    ],
    leads: ['accordion', 'celesta'],
    comp: 'accordion',
    sparkle: 'bell',
    tempo: [100, 126],
    rhythms: [
      {
        bass: '1...5...1...5...',
        strum: '..6...6...6...6.',
        drums: { thump: '6.......6.......', snare: '..3...3...3...34', hat: '....5.......5...' },
      },
      { bass: '1.....5.1.....5.', strum: '...5..5....5..5.', drums: { snare: '3..3..5.3..3..55', thump: '6.......6.......' } },
      { bass: '1..1..1.5..5..5.', strum: '6...........6...', drums: { snare: '..33..6...33..66', thump: '....6.......6...' } },
    ],
    cells: ['x.x.x.xxx.x.x...', 'x...x...x.x.x.x.', 'xxx.x.x.x...x...', '..x.xxx...x.xxx.', '....x.x.x.....x.', 'x..x..x.x..x..x.'],
  },
  court: {
    scale: scales.dorian,
    chords: [
      [0, 6, 0, 4],
      [0, 2, 6, 0],
      [0, 3, 6, 0],
    ],
    leads: ['flute', 'pluck'],
    comp: 'banjo',
    sparkle: 'pluck',
    tempo: [104, 130],
    rhythms: [
      { bass: '1.....5.....', strum: '5.3.4.5.3.4.', drums: { conga: '6.....4...3.', shaker: '5..25.5..25.' } },
      { bass: '1.......5...', strum: '....5...4...', drums: { thump: '6...........', conga: '....5.3.5...', hat: '3...3...3.3.' } },
      { bass: '..1...5...8.', strum: '6.....5.....', drums: { thump: '5...........', block: '...4.4...4.4', shaker: '4..4..4..4..' } },
    ],
    cells: ['x...x.x...x.', 'x.x.x.x.....', 'x.....x.x.x.', '....x.x...x.', 'x..x..x..x..', '..x.x...x...'],
  },
} as const satisfies Record<string, Band>;
export type BandName = keyof typeof bands;

const places: Readonly<Record<BandName, readonly SceneryName[]>> = {
  swing: ['avenue', 'boulevard', 'city', 'diner', 'hotel', 'rooftops', 'stage', 'vault'],
  island: ['beach', 'harbour', 'ocean', 'wreck'],
  country: ['barn', 'canyon', 'farm', 'harvest', 'meadow', 'outback', 'riverside'],
  east: ['pagoda', 'pond'],
  desert: ['desert', 'ruins'],
  spooky: ['attic', 'cave', 'manor'],
  club: ['bowling', 'circuit', 'disco', 'ring', 'space', 'stadium'],
  tribal: ['jungle', 'savanna', 'volcano'],
  winter: ['alps', 'clouds', 'ice', 'village'],
  fair: ['candy', 'fair', 'kitchen', 'larder', 'mousehole'],
  court: ['castle', 'courtyard', 'forest', 'rampart', 'tavern', 'tourney', 'workshop'],
};
/** The band that plays in a scenery. */
export const bandIn = (scenery: SceneryName): BandName =>
  (Object.keys(places) as BandName[]).find((band) => places[band].includes(scenery)) ?? 'swing';
