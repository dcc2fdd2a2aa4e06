/** Whether two values say the same, down to the last field. Only plain records and lists are looked into. */
export function isSameData(one: unknown, other: unknown): boolean {
  if (Object.is(one, other)) return true;
  if (!isPlain(one) || !isPlain(other) || Array.isArray(one) !== Array.isArray(other)) return false;
  const keys = Object.keys(one);
  return keys.length === Object.keys(other).length && keys.every((key) => Object.hasOwn(other, key) && isSameData(one[key], other[key]));
}

const isPlain = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && (Array.isArray(value) || Object.getPrototypeOf(value) === Object.prototype);

/** Milliseconds. Each answer is a little longer on its way than the last. */
const sameMoment = 2000;
/** Some three years; a larger number is a sum of coins. */
const farthest = 1e11;

/**
 * The newer value, with the older one's ends where they lie ahead and differ by a moment: most servers tell the time that is left, and
 * whatever follows such an end would begin anew with each answer.
 */
export function withSteadyEnds<T>(newer: T, older: unknown, now: number): T {
  if (Object.is(newer, older)) return newer;
  if (typeof newer === 'number' && typeof older === 'number')
    return (older > now && older < now + farthest && Math.abs(newer - older) < sameMoment ? older : newer) as T;
  if (!isPlain(newer) || !isPlain(older)) return newer;
  const keys = Object.keys(newer);
  const parts = keys.map((key) => withSteadyEnds(newer[key], older[key], now));
  if (keys.every((key, i) => Object.is(parts[i], newer[key]))) return newer;
  return (Array.isArray(newer) ? parts : Object.fromEntries(keys.map((key, i) => [key, parts[i]]))) as T;
}
