import { keyOf, own, type Sent, type Spin } from '../../machine/answer.ts';
import type { Recipe } from '../../machine/machine.ts';
import type { Marker, StripRule } from '../../machine/presentation.ts';
import { Random } from '../../runtime/random.ts';
import { byKey, int } from '../../runtime/record.ts';

/** Snow lies on these, and the answer says what is beneath it. */
export const placeholderIcons: readonly number[] = [80, 81];
/** One of these, where it doesn't say so. */
export const mysteryIcons: readonly number[] = [2, 3, 4, 5, 6];

const mysteryReplacements = own('mysteryReplacements', byKey(int));
const random = new Random(); // only for looks: the server has paid already

/** Where it lay, by the answer that told it. */
const snowed = new WeakMap<Sent, ReadonlySet<string>>();
const snowMarks: Marker = (_icon, cell, { spin }) =>
  cell && snowed.get(spin.raw)?.has(keyOf(cell)) ? { picture: '675/snow', size: { width: 150, height: 138 } } : undefined;

/** A converter: all of a kind that the answer forgets are the same. */
export const uncover = (spin: Spin, chance = random): Partial<Spin> => {
  const told = mysteryReplacements(spin);
  const fallback = chance.pick(mysteryIcons)!;
  const covered = spin.fields.flatMap((grid, field) =>
    grid.flatMap((lines, reel) => lines.flatMap((icon, line) => (placeholderIcons.includes(icon) ? keyOf({ field, reel, line }) : []))),
  );
  snowed.set(spin.raw, new Set(covered));
  const fields = spin.fields.map((grid) =>
    grid.map((lines) => lines.map((icon) => (placeholderIcons.includes(icon) ? (told[icon] ?? fallback) : icon))),
  );
  return { fields, reels: fields[spin.playing[0]!]! };
};

/** What runs past is beneath the snow as well: the same as what will stand there. */
const uncovered: StripRule = (strips, spin) => {
  const into = Object.values(mysteryReplacements(spin));
  return into.length ? strips.map((strip) => strip.map((icon, i) => (i % 4 === 1 ? into[i % into.length]! : icon))) : strips;
};

export const snowedIn: Recipe = { converters: [(spin) => uncover(spin)], stripsOnAnswer: [uncovered], marks: { snow: snowMarks } };
