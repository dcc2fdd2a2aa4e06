import { type Ease, linear } from '../../runtime/steps.ts';

interface Family {
  /** Starts slowly. */
  readonly in: Ease;
  /** Ends slowly. */
  readonly out: Ease;
  /** Fastest in the middle. */
  readonly inOut: Ease;
  /** Slowest in the middle. */
  readonly outIn: Ease;
}

const family = (power: number): Family => {
  const easeIn: Ease = (part) => part ** power;
  const easeOut: Ease = (part) => 1 - (1 - part) ** power;
  const halves =
    (first: Ease, second: Ease): Ease =>
    (part) =>
      part < 0.5 ? first(2 * part) / 2 : second(2 * part - 1) / 2 + 0.5;
  return { in: easeIn, out: easeOut, inOut: halves(easeIn, easeOut), outIn: halves(easeOut, easeIn) };
};
export const quadratic = family(2);
export const cubic = family(3);
export const quartic = family(4);
export const quintic = family(5);

/** Between steady motion (0) and the full ease (1). */
export const weighted =
  (weight: number, ease: Ease): Ease =>
  (part) =>
    weight * ease(part) + (1 - weight) * part;

/** The curve from 0, 0 to 1, 1 that two points pull on, as in style sheets. */
export function bezier(x1: number, y1: number, x2: number, y2: number): Ease {
  const along = (a: number, b: number, at: number) => 3 * (1 - at) ** 2 * at * a + 3 * (1 - at) * at ** 2 * b + at ** 3;
  return (part) => {
    let [from, to] = [0, 1];
    for (let i = 0; i < 12; i++) {
      const middle = (from + to) / 2;
      if (along(x1, x2, middle) < part) from = middle;
      else to = middle;
    }
    return part <= 0 ? 0 : part >= 1 ? 1 : along(y1, y2, (from + to) / 2);
  };
}

/** The game's own motion: `out` for what arrives, `in` for what leaves, `spring` overshoots by a tenth. */
export const curvePoints = {
  out: [0.2, 0.8, 0.3, 1],
  in: [0.6, 0, 0.9, 0.4],
  spring: [0.3, 1.6, 0.5, 1],
} as const;
export const curves = {
  linear,
  out: bezier(...curvePoints.out),
  in: bezier(...curvePoints.in),
  spring: bezier(...curvePoints.spring),
} satisfies Record<string, Ease>;
