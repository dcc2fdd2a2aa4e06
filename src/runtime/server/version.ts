/** Versions are texts such as "6.156.0"; a part counts as the number with which it begins, else as 0. */
const parts = (version: string) => version.split('.').map((part) => Number.parseInt(part, 10) || 0);

/** Negative when `a` is older, 0 when they are the same. */
export function compareVersions(a: string, b: string): number {
  const [left, right] = [parts(a), parts(b)];
  for (let i = 0; i < Math.max(left.length, right.length); i++) {
    const difference = (left[i] ?? 0) - (right[i] ?? 0);
    if (difference) return difference;
  }
  return 0;
}

const isVersion = (text: string) => /^\d+(\.\d+){1,3}$/.test(text);

/** Whether the installed app can play a version of the game. A minimum that nobody can read is one that no app has. */
export function runsOn({ version, minRuntimeVersion: least = '' }: { version: string; minRuntimeVersion?: string }, app = ''): boolean {
  if (!isVersion(version)) return false;
  return least === '' || !isVersion(app) || compareVersions(app, isVersion(least) ? least : '99.99.99') >= 0;
}
