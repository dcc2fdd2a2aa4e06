/** How far a mission of a story is. What has no goal is reached. */

export const getActualProgress = (goal: number, progress: number): number => Math.min(progress, goal);

/** The last of the rising steps that the value has reached, or -1. */
export const calculateProgressStep = (steps: readonly number[] | undefined, value: number): number =>
  steps?.findLast((step) => step <= value) ?? -1;

/** What is a whole step but for the last digits of a fraction counts as one. */
const rounding = 1e-9;
export const getStepFromPercentage = (fraction: number, count: number): number => Math.ceil(fraction * count - rounding);

export const getProgressValueInternal = (progress: number, goal: number): number => (goal > 0 ? progress / goal : 1);

const leastSeen = 0.01;
/** A share of the goal. The first step of a long way is seen, too. */
export function getRelativeProgressValue(progress: number, goal: number): number {
  const value = getProgressValueInternal(progress, goal);
  return value > 0 && value < leastSeen ? leastSeen : value;
}
export function getRelativeProgressPercentage(progress: number, goal: number): number {
  const percent = goal > 0 ? Math.floor((100 * progress) / goal) : 100;
  return percent === 0 && progress > 0 ? 1 : percent;
}
