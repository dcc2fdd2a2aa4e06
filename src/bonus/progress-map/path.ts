/** The way of the path map: its steps from left to right, and which of them are seen. */
export const stepCount = 21;
/** The window on the road shows seven whole steps, and upright five. */
const stepWidth = (isUpright: boolean) => (isUpright ? 130 : 161);
export const windowWidth = (isUpright: boolean): number => (isUpright ? 5 : 7) * stepWidth(isUpright);
export const roadWidth = (isUpright: boolean): number => stepCount * stepWidth(isUpright);

/** A bonus game waits at each of these. */
const gamePositions = new Set([4, 8, 12, 16, 20]);
export const hasGame = (step: number): boolean => gamePositions.has(step);

/** Its figure has so many jumps, and the last one brings it to a game. */
export const jumps = 4;
export const jumpMs = 700;

/** The middle of a step, from the beginning of the road. */
export const xOf = (step: number, isUpright: boolean): number => stepWidth(isUpright) * (step + 0.5);

interface Margins {
  readonly left: number;
  readonly right: number;
}
/** How far the middle of a step may lie outside, or must lie inside, while something of it is seen. */
const gameMargins: Margins = { left: 110, right: -110 };
const stepMargins: Margins = { left: 85, right: -85 };

export function isStepVisible(step: number, scroll: number, width: number, isUpright: boolean): boolean {
  const { left, right } = hasGame(step) ? gameMargins : stepMargins;
  const x = xOf(step, isUpright);
  return x >= scroll - left && x <= scroll + width - right;
}
