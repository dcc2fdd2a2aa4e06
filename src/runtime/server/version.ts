/** Versions are texts such as "6.156.0"; parts that are missing count as 0. */
const parts = (version: string) => version.split('.').map(Number);

/** Negative when `a` is older, 0 when they are the same. */
export function compareVersions(a: string, b: string): number {
  const [left, right] = [parts(a), parts(b)];
  for (let i = 0; i < 4; i++) {
    const difference = (left[i] ?? 0) - (right[i] ?? 0);
    if (difference) return difference;
  }
  return 0;
}
