import { at } from '../../../assets/draw/svg.ts';
import { art, drawEach, drawing, type Drawing } from '../../../assets/package.ts';
import { bell, brass, clink, crash, hat, mallet, pluck, run, sparkle, thump } from '../../../assets/sounds/instruments.ts';
import { effect, play } from '../../../assets/sounds/track.ts';
import { range } from '../../runtime/numbers.ts';
import * as board from './board.art.ts';
import { ground } from './scenery.art.ts';
import { backgrounds } from './theme.ts';

const tiles = ['#6ae0d0', '#1c8c94', '#0a3c58'] as const;
const gold = ['#fff08a', '#f0a81c', '#94500c'] as const;
const wood = ['#e08a50', '#9c4c20', '#4c1c0c'] as const;
const coal = ['#8c5c5c', '#4c2430', '#1c0a14'] as const;
const jade = ['#b8ffcc', '#1cb46c', '#04502c'] as const;
const vermilion = ['#ffb4a0', '#e4341c', '#70080c'] as const;
const paper = ['#fff2c0', '#ff9c4c', '#cc3c1c'] as const;

/** Five notes, as drums and flutes play them at summer festivals: pins sound like a tune, whatever the ball hits. */
const pinNotes = [72, 74, 77, 79, 82, 84, 86, 89];
const beat = (into: Parameters<typeof thump>[0], at: number, level = 1) => {
  thump(into, { at, note: 48, to: 30, length: 0.32, level: 0.6 * level });
  thump(into, { at, note: 70, to: 58, length: 0.16, level });
  hat(into, { at, band: 1800, length: 0.08, level: 0.9 * level });
};

const onBoard = {
  drum: drawing(92, 92, board.drum, { over: 10 }),
  'ball-red': drawing(44, 44, board.ball(vermilion), { over: 4 }),
  'ball-green': drawing(44, 44, board.ball(jade), { over: 4 }),
  peg: drawing(44, 44, board.peg, { over: 6 }),
};

/** A whole board, small: its pins and cups tell at a glance what is played. */
const smallBoard = () =>
  at(40, 66, 1, board.leftHalf(board.cabinets.RegularBoard)()) +
  range(23)
    .map((i) => at(((i % 5) - 2) * 108 + 324 + (Math.floor(i / 5) % 2 ? 54 : 0) - 20, 190 + Math.floor(i / 5) * 76, 2.4, board.pin()))
    .join('') +
  [vermilion, jade, gold, jade, vermilion].map((tones, i) => at(68 + i * 113, 566, 1.4, board.cup(tones)())).join('') +
  at(0, 0, 1, board.roof(tiles)());

/** Popups show what is small on the board several times as large: drawn for them, it stays sharp. */
const large = ({ size: [width, height], draw, over = 0 }: Drawing, side = 200): Drawing => {
  const times = side / Math.max(width, height);
  return drawing(Math.round(width * times), Math.round(height * times), () => at(0, 0, times, draw()), { over: Math.ceil(over * times) });
};
const popupPictures = {
  drum: large(onBoard.drum),
  blossom: drawing(64, 64, board.blossom, { over: 6 }),
  sticks: large(drawing(200, 120, board.sticks, { over: 12 }), 310),
  'ball-red': large(onBoard['ball-red']),
  'ball-green': large(onBoard['ball-green'], 100),
  peg: large(onBoard.peg),
};

export default [
  art('Pachinko', {
    pictures: {
      ...drawEach(board.cabinets, 'left-', (look) => drawing(310, 620, board.leftHalf(look), { over: 0, maxScale: 1.6 })),
      ...drawEach(board.cabinets, 'right-', (look) => drawing(310, 620, board.rightHalf(look), { over: 0, maxScale: 1.6 })),
      ...drawEach({ roof: tiles, 'roof-deluxe': gold }, '', (tones) => drawing(700, 132, board.roof(tones), { over: 16, maxScale: 1.6 })),
      ...drawEach({ base: wood, 'base-deluxe': gold }, '', (tones) => drawing(640, 66, board.base(tones), { over: 12, maxScale: 1.6 })),
      ...drawEach({ beam: wood, 'beam-deluxe': gold, 'beam-hot': coal }, '', (tones) =>
        drawing(596, 84, board.beam(tones), { over: 12, maxScale: 1.6 }),
      ),
      post: drawing(20, 66, board.post('#b03ce8'), { over: 4 }),
      'post-hot': drawing(20, 66, board.post('#ff5a1c'), { over: 4 }),
      ...drawEach({ basket: vermilion, 'basket-deluxe': ['#f0b0ff', '#9c3cd8', '#4c0c80'], 'basket-hot': gold } as const, '', (tones) =>
        drawing(78, 52, board.basket(tones), { over: 8 }),
      ),
      arrow: drawing(40, 34, board.arrow, { over: 8 }),
      pin: drawing(18, 20, board.pin, { over: 2 }),
      ...onBoard,
      lantern: drawing(58, 66, board.lantern, { over: 8 }),
      ...drawEach(board.cupColours, 'cup-', (tones) => drawing(80, 78, board.cup(tones), { over: 8, slice: [20, 30, 20, 16] })),
      net: drawing(90, 26, board.net, { over: 6 }),
      'net-sign': drawing(150, 108, board.netSign, { over: 12 }),
      tablet: drawing(120, 120, board.tablet, { over: 12, slice: [56, 46, 56, 30] }),
      'field-deluxe': drawing(60, 50, board.field, { slice: [24, 24, 24, 24] }),
      ...drawEach(
        { letter: paper, 'letter-deluxe': ['#fffbe0', '#ffc42e', '#c4680c'], 'letter-hot': ['#ffe08a', '#f0481c', '#7c0814'] } as const,
        '',
        (tones) => drawing(40, 58, board.letter(tones), { over: 12, maxScale: 3 }),
      ),
    },
    songs: {
      music: { beatsAMinute: 104, root: 62, scale: 'dorian', lead: 'pluck', beat: 'hand', seed: 11, busy: 0.55 },
      'music-hot': { beatsAMinute: 128, root: 57, scale: 'minor', lead: 'pluck', beat: 'hand', seed: 29, busy: 0.8 },
    },
    sounds: {
      ...Object.fromEntries(
        range(pinNotes.length).map((i) => [
          `pin-${i}`,
          effect(
            0.35,
            -27,
            (into) => (
              mallet(into, { note: pinNotes[i]!, length: 0.22 }),
              clink(into, { note: pinNotes[i]! + 24, length: 0.05, level: 0.25 })
            ),
          ),
        ]),
      ),
      socket: effect(
        0.25,
        -24,
        (into) => (pluck(into, { note: 60, length: 0.12 }), thump(into, { note: 62, at: 0.02, length: 0.08, level: 0.6 })),
      ),
      drop: effect(0.4, -27, (into) => play(into, { note: 96, to: 76, length: 0.32, wave: 'sine', fall: 3, level: 0.5 })),
      cup: effect(
        0.8,
        -20,
        (into) => (thump(into, { note: 58 }), run(into, [79, 84, 91], 0.055, bell, { at: 0.03 }), sparkle(into, 0.08, 0.5, 8)),
      ),
      net: effect(0.4, -23, (into) => (pluck(into, { note: 67, to: 74, length: 0.2 }), pluck(into, { note: 74, at: 0.09, length: 0.2 }))),
      peg: effect(0.9, -20, (into) => (run(into, [74, 79, 84, 89], 0.05, bell), brass(into, { note: 62, length: 0.4, level: 0.6 }))),
      drum: effect(0.6, -18, (into) => (beat(into, 0), beat(into, 0.14, 0.5))),
      jackpot: effect(1.6, -15, (into) => {
        for (const [i, at] of [0, 0.16, 0.3, 0.42, 0.52, 0.6, 0.67, 0.74, 0.8].entries()) beat(into, at, 0.5 + i * 0.06);
        run(into, [67, 72, 74, 79, 84], 0.07, brass, { at: 0.82, length: 0.4 });
        crash(into, { at: 0.86 });
      }),
      fanfare: effect(2.8, -14, (into) => {
        for (const at of [0, 0.2, 0.4, 0.5, 0.6]) beat(into, at);
        run(into, [62, 67, 69, 74], 0.15, brass, { length: 0.24 });
        for (const note of [62, 67, 74, 79]) brass(into, { at: 0.62, note, length: 1.6 });
        crash(into, { at: 0.62 });
        sparkle(into, 0.8, 1.7, 26);
      }),
    },
  }),
  ...backgrounds.map((name) =>
    art(`PachinkoGameBg${name}`, { pictures: { ground: drawing(1600, 1600, ground(name), { over: 0, maxScale: 1, detail: 0.8 }) } }),
  ),
  art('PachinkoWinPopups', { pictures: popupPictures }),
  art('PachinkoGameInfoPages', {
    pictures: {
      basket: large(drawing(78, 52, board.basket(vermilion), { over: 8 })),
      // With room round it: the step's number stands in the corner.
      cup: large(drawing(104, 96, () => at(12, 16, 1, board.cup(board.cupColours['PURPLE']!)()))),
      'ball-red': popupPictures['ball-red'],
      drum: popupPictures.drum,
      lantern: large(drawing(58, 66, board.lantern, { over: 8 })),
      peg: popupPictures.peg,
      net: large(drawing(150, 108, board.netSign, { over: 12 })),
    },
  }),
  art('PachinkoPlayOrPostpone', { pictures: { drum: popupPictures.drum, board: large(drawing(700, 700, smallBoard, { over: 20 }), 300) } }),
];
