import { leadsTo } from '../../machine/answer.ts';
import { mixed, rotated } from '../../machine/kit/strips.ts';
import type { StripRule } from '../../machine/presentation.ts';
import { blueFlash, jackpotPhoto, photo } from './special-icons.ts';

/** On every strip, each of its places shows something else. */
const mysteryIcon = 20;
const [nothing, cells] = [-1, 15];

/** What runs past where photos are taken: it is dark in most places. */
const grabReel = [nothing, nothing, mysteryIcon, nothing, nothing, nothing, photo, nothing, nothing, mysteryIcon, nothing, nothing];
const reels = [
  [2, 7, 10, mysteryIcon, 4, 9, 6, 3, mysteryIcon, 8, 11, 5],
  [3, 10, 8, 5, mysteryIcon, 11, 6, 0, 9, 2, mysteryIcon, 7, 4],
  [4, 9, mysteryIcon, 11, 2, 6, 0, 10, 8, mysteryIcon, 5, 7, 3],
  [5, 8, 10, 3, mysteryIcon, 7, 11, 0, 9, 4, 6, mysteryIcon, 2],
  [6, 11, 3, mysteryIcon, 8, 10, 5, 9, 0, 7, 2, mysteryIcon, 4],
] as const;

const grabGoesOn = leadsTo('coinGrab');
const perReel: StripRule = (strips, _spin, random) => strips.map((strip, reel) => (reels[reel] ? rotated(reels[reel], random) : strip));
/** Each cell is a reel of its own. */
const ofGrab: StripRule = (strips, spin, random) =>
  grabGoesOn(spin) ? Array.from({ length: cells }, () => rotated(grabReel, random)) : strips;

export const fakeReels: readonly StripRule[] = [
  perReel,
  mixed([mysteryIcon], [1, photo, photo, 2, 3]),
  ofGrab,
  mixed([mysteryIcon], [photo, jackpotPhoto, blueFlash]),
];
