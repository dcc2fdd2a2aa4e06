import { art, drawEach, drawing, symbolDrawing } from '../../../assets/package.ts';
import { bell, brass, clink, crash, hat, keys, mallet, run, sparkle, thump } from '../../../assets/sounds/instruments.ts';
import { effect, play } from '../../../assets/sounds/track.ts';
import { range } from '../../runtime/numbers.ts';
import { rankNames, suitNames } from './cards.ts';
import { arm, body, head, tail } from './dealer.art.ts';
import * as table from './table.art.ts';

const large = { over: 0, maxScale: 1, detail: 0.8 };
const stretches = { over: 2, slice: [18, 18, 18, 18] } as const;
const tones = {
  red: ['#ff6478', '#c4142c'],
  black: ['#54486c', '#1c1028'],
  green: ['#3cdc98', '#067a50'],
  plain: ['#1c9c78', '#086048'],
  violet: ['#8a54d8', '#4a1c94'],
} as const;
const felts = {
  green: ['#1cb488', '#0a7c60', '#044438'],
  violet: ['#8c3cc8', '#5c1c98', '#300c5c'],
  blue: ['#2c74d4', '#124898', '#08245c'],
} as const;
const chipTones = ['#ff8a9c', '#e8284c', '#8c0828'] as const;
const wedgeTones = {
  red: ['#ff7a8c', '#d81c3c', '#7c0620'],
  white: ['#ffffff', '#f4e4d0', '#c8a888'],
  black: ['#6c5c84', '#2c1c40', '#12081c'],
} as const;
const each = <T extends string>(names: readonly T[]) => Object.fromEntries(names.map((name) => [name, name])) as Record<T, T>;

/** A word in her own tongue: three short notes that rise, fall or ask. */
const voice = (notes: readonly number[]) =>
  effect(0.25 + 0.11 * notes.length, -22, (into) => {
    for (const [i, note] of notes.entries())
      play(into, {
        at: i * 0.11,
        note,
        to: note + (i % 2 ? -2 : 3),
        length: 0.13,
        wave: 'triangle',
        attack: 0.02,
        fall: 2,
        cut: 1900,
        cutTo: 900,
        tremolo: [18, 0.25],
      });
  });

export default [
  art('Casino', {
    pictures: {
      hall: drawing(1600, 1600, table.hall, large),
      ...drawEach(felts, 'felt-', (colours) => drawing(240, 240, table.felt(colours), { over: 4, slice: [62, 62, 62, 62] })),
      front: drawing(1130, 300, () => table.front(1130), { over: 0 }),
      'front-upright': drawing(620, 300, () => table.front(620), { over: 0 }),
      ...drawEach(tones, 'place-', (colours) => drawing(64, 64, table.place(colours), stretches)),
      lit: drawing(64, 64, table.lit, stretches),
      'chip-red': drawing(100, 100, table.chip(chipTones), { over: 10 }),
      chips: drawing(190, 130, table.chips, { over: 10 }),
      bowl: drawing(680, 680, table.bowl, { over: 14, maxScale: 1.4 }),
      disc: drawing(560, 560, table.disc, { over: 4, maxScale: 1.6 }),
      ball: drawing(42, 42, table.ball, { over: 2 }),
      pointer: drawing(70, 66, table.pointer, { over: 8 }),
      ...drawEach(each(['1', '2', '3', '4', '5', '6']), 'die-', (face) => drawing(128, 128, table.dieFace(Number(face)), { over: 12 })),
      ...drawEach(each(range(6).map(String)), 'tumbling-', (i) => drawing(128, 128, table.dieTumbling(Number(i)), { over: 12 })),
      plate: drawing(420, 300, table.plate, { over: 12 }),
      dome: drawing(420, 300, table.dome, { over: 12 }),
      card: drawing(120, 168, table.card, { over: 4 }),
      'card-back': drawing(120, 168, table.cardBack, { over: 4 }),
      ...drawEach(each(suitNames), 'suit-', (name) => drawing(64, 64, table.suit(name), { over: 2 })),
      ...drawEach(each(rankNames), 'rank-', (name) => drawing(60, 60, table.rank(name), { over: 2 })),
      ...drawEach(wedgeTones, 'wedge-', (colours) => drawing(200, 260, table.wedge(colours), { over: 4, maxScale: 1.6 })),
      bubble: drawing(160, 100, table.bubble, { over: 8, slice: [62, 40, 40, 24] }),
      'dealer-head': symbolDrawing(230, head),
      'dealer-body': drawing(320, 250, body, { over: 12 }),
      'dealer-arm': drawing(120, 150, arm, { over: 10 }),
      'dealer-tail': drawing(130, 200, tail, { over: 12 }),
    },
    songs: { music: { beatsAMinute: 96, root: 57, scale: 'minor', lead: 'mallet', beat: 'club', seed: 36, busy: 0.4 } },
    sounds: {
      'voice-tells': voice([74, 77, 75, 72]),
      'voice-asks': voice([72, 74, 79]),
      'voice-cheers': voice([74, 79, 81, 84, 86]),
      chip: effect(
        0.3,
        -24,
        (into) => (clink(into, { note: 84, length: 0.12 }), clink(into, { at: 0.05, note: 91, length: 0.08, level: 0.5 })),
      ),
      card: effect(0.25, -25, (into) => hat(into, { band: 3200, length: 0.12, level: 0.8 })),
      'ball-rolls': effect(9, -26, (into) =>
        play(into, { length: 8.6, wave: 'noise', band: 1500, cutTo: 500, sharpness: 3, fall: 0.4, tremolo: [9, 0.5], level: 0.7 }),
      ),
      'ball-hits': effect(0.2, -22, (into) => (mallet(into, { note: 96, length: 0.06 }), hat(into, { band: 3000, length: 0.03 }))),
      dice: effect(0.9, -20, (into) => {
        for (const [i, at] of [0, 0.07, 0.15, 0.26, 0.31, 0.44, 0.6, 0.72].entries())
          thump(into, { at, note: 70 - 3 * (i % 3), to: 52, length: 0.05, level: 1 - i * 0.09 });
      }),
      win: effect(1.3, -17, (into) => (run(into, [72, 76, 79, 84], 0.09, bell), sparkle(into, 0.3, 0.8, 16))),
      lose: effect(0.7, -23, (into) => run(into, [67, 64, 60], 0.14, keys, { length: 0.2 })),
      ends: effect(2.4, -15, (into) => {
        run(into, [67, 72, 76, 79], 0.12, brass, { length: 0.25 });
        for (const note of [72, 76, 79, 84]) brass(into, { at: 0.5, note, length: 1.4 });
        crash(into, { at: 0.5 });
        sparkle(into, 0.6, 1.5, 24);
      }),
    },
  }),
  art('CasinoTray', {
    pictures: { chip: drawing(100, 100, table.chip(chipTones), { over: 10 }), chips: drawing(190, 130, table.chips, { over: 10 }) },
  }),
];
