/** The whole numbers from 0 that are below `count`. */
export const range = (count: number): number[] => [...Array(count).keys()];
/** The same without those that are taken: `rangeWithout(boxes.length, opened)`. */
export const rangeWithout = (count: number, taken: readonly number[]): number[] => range(count).filter((one) => !taken.includes(one));

export const sum = (numbers: readonly number[]): number => numbers.reduce((all, number) => all + number, 0);

/** For sums of money: 6 less 4.99 is 1.01, though computers come to a hair below. */
export const inCents = (amount: number): number => Math.round(amount * 100) / 100;

/** Nothing is lost: 7 in three whole parts is 2, 2 and 3. */
export const inWholeParts = (whole: number, parts: number): number[] => range(parts).map((i) => Math.floor((whole + i) / parts));

/** The nearest number from `least` to `most`. */
export const clamp = (value: number, least: number, most: number): number => Math.max(least, Math.min(most, value));

/** How much of the whole the part is, from 0 to 1. For a whole of nothing it is 0, or what you say: `shareOf(points, goal, 1)`. */
export const shareOf = (part: number, whole: number, ofNothing = 0): number => (whole > 0 ? clamp(part / whole, 0, 1) : ofNothing);

/** The whole percents of a share: 0.29 is 29, though its hundredfold lies a hair below. */
export const wholePercent = (share: number): number => Math.floor(100 * share + 1e-6);

/** How far a number has come on the way from one goal to the next, from 0 to 1. */
export const wayBetween = (now: number, from: number, to: number): number => shareOf(now - from, to - from, Number(now >= to));

/** The same along all goals, which stand at even distances whatever lies between them: `wayAlong(points, milestones, ({ from }) => from)`. */
export function wayAlong<T>(now: number, goals: readonly T[], numberOf: (goal: T) => number): number {
  const marks = goals.map(numberOf);
  const reached = marks.filter((mark) => mark <= now).length;
  const onTheWay = reached < marks.length ? wayBetween(now, marks[reached - 1] ?? 0, marks[reached]!) : 0;
  return shareOf(reached + onTheWay, marks.length);
}
