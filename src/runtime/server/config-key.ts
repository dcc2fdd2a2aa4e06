import { compareVersions } from './version.ts';

/** Which of several values for the same key counts for this client. */
export interface Edition {
  /** Names of shop, platform, language …, the most important first. */
  readonly tags?: readonly string[];
  readonly version?: string;
}

/**
 * For whom a key of the remote configuration is meant: `-Google-(6.150.0-)-coins` for that shop, and from that version of
 * the app on. `(-6.150.0)` is up to it, `(6.150.0)` that one. The conditions stand in any order, and all of them must hold.
 */
export function conditionsOf(key: string) {
  const tags = key
    .split('-')
    .slice(1, -1)
    .filter((part) => /^[0-z]+$/.test(part));
  const ranges: readonly string[] = key.match(/\(.*?\)/g) ?? [];
  return {
    tags,
    ranges,
    holdFor: ({ tags: known = [], version }: Edition) =>
      tags.every((tag) => known.includes(tag)) && ranges.every((range) => isIn(range, version)),
  };
}

function isIn(range: string, version: string | undefined): boolean {
  const bound = range.match(/\d+/g)?.slice(0, 3);
  if (!version || bound?.length !== 3) return false;
  const difference = compareVersions(version, bound.join('.'));
  if (range.startsWith('(-')) return difference <= 0;
  return range.endsWith('-)') ? difference >= 0 : difference === 0;
}
