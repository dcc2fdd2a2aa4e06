/** Changes colours. What is left out stays as it is. */
export interface Effect {
  /** 0 is black, 1 leaves it, more is brighter. */
  readonly brightness?: number;
  /** 0 is grey, 1 leaves it. */
  readonly contrast?: number;
  /** 0 takes all colour away, 1 leaves it. */
  readonly saturation?: number;
  /** Turns colours round the rainbow, in degrees. */
  readonly hue?: number;
  /** Added to red, green and blue; 1 is as much as there can be. */
  readonly add?: readonly [red: number, green: number, blue: number];
}

/** What the new red, green and blue are made of: a row for each, with its shares of the old ones and what is added. */
export type ColorMatrix = readonly number[];

const matrix = (share: (to: number, from: number) => number, added: readonly number[] = [0, 0, 0]): ColorMatrix =>
  [0, 1, 2].flatMap((to) => [share(to, 0), share(to, 1), share(to, 2), added[to]!]);

/** First `inner`, then `outer`. */
export const compose = (outer: ColorMatrix, inner: ColorMatrix): ColorMatrix =>
  matrix(
    (to, from) => [0, 1, 2].reduce((sum, k) => sum + outer[to * 4 + k]! * inner[k * 4 + from]!, 0),
    [0, 1, 2].map((to) => [0, 1, 2].reduce((sum, k) => sum + outer[to * 4 + k]! * inner[k * 4 + 3]!, outer[to * 4 + 3]!)),
  );

const own = (to: number, from: number) => Number(to === from);
/** How bright red, green and blue are to the eye. */
const grey = [0.213, 0.715, 0.072];
/** A quarter turn round the greys, which leaves everything as bright as it was. */
const quarter = [-0.213, -0.715, 0.928, 0.143, 0.14, -0.283, -0.787, 0.715, 0.072];

/** All of an effect in one step. */
export function matrixOf({ brightness = 1, contrast = 1, saturation = 1, hue = 0, add }: Effect): ColorMatrix {
  const [cos, sin] = [Math.cos((hue * Math.PI) / 180), Math.sin((hue * Math.PI) / 180)];
  const middle = (1 - contrast) / 2;
  return [
    matrix((to, from) => own(to, from) * brightness),
    matrix((to, from) => own(to, from) * contrast, [middle, middle, middle]),
    matrix((to, from) => own(to, from) * saturation + grey[from]! * (1 - saturation)),
    matrix((to, from) => grey[from]! + cos * (own(to, from) - grey[from]!) + sin * quarter[to * 3 + from]!),
    matrix(own, add),
  ].reduce((inner, outer) => compose(outer, inner));
}
