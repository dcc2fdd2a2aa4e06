import type { Grid, Sent, Spin } from '../../machine/answer.ts';
import type { StripRule } from '../../machine/presentation.ts';
import type { Random } from '../../runtime/random.ts';
import { ladle } from './pots-meter.ts';

/** How often each icon runs past. */
const fakeReelsWeightedTable: Readonly<Record<number, number>> = {
  0: 3,
  1: 3,
  2: 5,
  3: 5,
  4: 6,
  5: 6,
  6: 7,
  7: 8,
  8: 8,
  9: 9,
  10: 9,
  11: 9,
  [ladle]: 4,
};
const [columns, iconsPerReel] = [5, 55];
const weights = Object.entries(fakeReelsWeightedTable).map(([icon, weight]) => [Number(icon), weight] as const);

export const generate = (random: Random): Grid =>
  Array.from({ length: columns }, () => Array.from({ length: iconsPerReel }, () => random.weighted(weights)));

/** One set for each visit, by the answer with which it began. */
const generated = new WeakMap<Sent, Grid>();
const ofVisit = (spin: Spin, random: Random): Grid => {
  const { raw } = spin.opening ?? spin;
  const known = generated.get(raw) ?? generate(random);
  generated.set(raw, known);
  return known;
};

export const weightedReels: StripRule = (strips, spin, random, field) => (field === 0 ? ofVisit(spin, random) : strips);
