import { noto } from '../../../assets/draw/noto.ts';
import { at } from '../../../assets/draw/svg.ts';
import { coin } from '../../../assets/draw/treasure.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { icon } from '../../../assets/package.ts';

/** A coin with the sky's sign on it. */
const jackpot = (sign: string) => () => coin(128, 128, 116) + at(52, 50, 0.6, noto(sign));

export default [
  {
    machine: 375,
    name: 'Wide Awake Sky',
    level: 6,
    scenery: 'clouds',
    light: 'yellow sunrise',
    frame: 'bulbs',
    symbols: ['sun-with-face', 'bird', 'alarm-clock', 'rainbow', 'cloud'],
    tune: { beatsAMinute: 109, root: 58, scale: 'lydian', lead: 'reed', beat: 'hand', seed: 1375 },
    moreSymbols: { jackpot: jackpot('high-voltage'), visitor: 'first-quarter-moon-face' },
    pictures: { riser: icon('sun-with-face') },
  },
  {
    machine: 642,
    name: 'Drowsy Moon',
    level: 19,
    scenery: 'clouds',
    light: 'navy starlight',
    frame: 'crystal',
    symbols: ['first-quarter-moon-face', 'ewe', 'owl', 'glowing-star', 'candle'],
    tune: { beatsAMinute: 98, root: 61, scale: 'dorian', lead: 'pluck', beat: 'hand', seed: 1644 },
    moreSymbols: { jackpot: jackpot('zzz'), visitor: 'sun-with-face' },
    pictures: { riser: icon('first-quarter-moon-face') },
  },
] satisfies Face[];
