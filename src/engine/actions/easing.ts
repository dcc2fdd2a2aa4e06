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
  // Half of what an animation costs is here, so the curves stand as (a * at + b) * at + c, times at.
  const [xa, xb, xc] = [1 + 3 * x1 - 3 * x2, 3 * x2 - 6 * x1, 3 * x1];
  const [ya, yb, yc] = [1 + 3 * y1 - 3 * y2, 3 * y2 - 6 * y1, 3 * y1];
  return (part) => {
    if (part <= 0) return 0;
    if (part >= 1) return 1;
    let at = 0.5;
    for (let step = 0.25; step > 1e-4; step /= 2) at += ((xa * at + xb) * at + xc) * at < part ? step : -step;
    return ((ya * at + yb) * at + yc) * at;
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
